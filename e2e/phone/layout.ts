/*
 * Mirrors React's views in a tree of Yoga nodes and computes where each one lies. `layOut` must
 * come first: it updates the nodes of changed views and calculates, and `frameOf` and `placeOf`
 * then read the results by tag. Nodes are kept between calls, so unchanged parts are neither
 * styled nor measured again. Text has no real font here, and its size is estimated from its
 * characters.
 */
import type { Node, Yoga } from "yoga-layout/load";
import { type Any, type Module, SIZE, type View } from "./bridge";

export type Layout = ReturnType<typeof layoutWith>;

export const isField = ({ name }: View): boolean => name === "AndroidTextInput";
export const isText = ({ name }: View): boolean => name === "RCTText";

/** Lays views out with React Native's own engine, set up as on the phone. */
export function layoutWith(yoga: Yoga) {
  const config = yoga.Config.create();
  config.setErrata(yoga.ERRATA_ALL);
  // Positions and sizes are rounded to whole pixels, which are thirds of a unit at this scale.
  config.setPointScaleFactor(SIZE.scale);
  const setters = styleSetters(yoga);
  // Never styled itself: it serves as the source of default styles when a view's props change.
  const plain = yoga.Node.create(config);
  const root = yoga.Node.create(config);
  const known = new Map<number, { node: Node; view: View }>();

  /** React passes a new object for each view that has changed, and for its ancestors. */
  function nodeOf(view: View): Node {
    const old = known.get(view.tag);
    // The same object means that nothing below it has changed either, so the whole branch can be
    // skipped.
    if (old?.view === view) return old.node;
    const node = old?.node ?? yoga.Node.create(config);
    known.set(view.tag, { node, view });
    if (old?.view.props !== view.props) {
      // Setters only add, so a style that is missing from the new props would otherwise keep its
      // old value.
      node.copyStyle(plain);
      for (const [style, value] of Object.entries(view.props)) {
        if (value != null) setters.get(style)?.(node, value);
      }
    }
    if (isText(view) || isField(view)) {
      // The function holds on to this view, so it is set again for each new one, or the old text
      // would be measured.
      node.setMeasureFunc((room) => textSize(view, room));
      // Yoga keeps earlier measurements and can't see that a text has changed. It allows this call
      // only on nodes with a measure function, which in turn can't have children.
      node.markDirty();
    } else if (!view.name.startsWith("RNSVG")) {
      adopt(node, view.children, old?.view.children);
    }
    return node;
  }

  function adopt(parent: Node, views: View[], before: View[] = []): void {
    // The children are updated even if the list turns out to be the same, because their props or
    // descendants may have changed.
    const nodes = views.map(nodeOf);
    const isSame = ({ tag }: View, at: number) => tag === before[at]?.tag;
    // With the same tags in the same order, the nodes are already in place. Otherwise all are
    // taken out and put back in the new order.
    if (views.length === before.length && views.every(isSame)) return;
    while (parent.getChildCount() > 0) parent.removeChild(parent.getChild(0));
    for (const [at, node] of nodes.entries()) parent.insertChild(node, at);
  }

  return {
    layOut(views: View[]): void {
      adopt(root, views);
      root.calculateLayout(SIZE.width, SIZE.height);
    },
    /** Its place in its parent, and its size. */
    frameOf({ tag }: View) {
      const layout = known.get(tag)?.node.getComputedLayout();
      // Views without a node, such as the children of an SVG, get a frame of zeros.
      const { left: x = 0, top: y = 0, width = 0, height = 0 } = layout ?? {};
      return { x, y, width, height };
    },
    /** Its place on the screen, as long as nothing is scrolled. */
    placeOf({ tag }: View): [x: number, y: number] {
      let [x, y] = [0, 0];
      // Each node knows only its place in its parent, so the offsets are added up to the root: 10
      // within a parent at 20 gives 30.
      for (let node = known.get(tag)?.node ?? null; node; node = node.getParent()) {
        x += node.getComputedLeft();
        y += node.getComputedTop();
      }
      return [x, y];
    },
  };
}

const NUMBERS =
  "flex flexGrow flexShrink flexBasis width height minWidth minHeight maxWidth maxHeight aspectRatio";
const WORDS = {
  alignContent: "ALIGN",
  alignItems: "ALIGN",
  alignSelf: "ALIGN",
  display: "DISPLAY",
  flexDirection: "FLEX_DIRECTION",
  flexWrap: "WRAP",
  justifyContent: "JUSTIFY",
  overflow: "OVERFLOW",
};
const EDGES = ["Left", "Top", "Right", "Bottom", "Start", "End"];

/** The engine's setter for each style that affects the layout. */
function styleSetters(yoga: Any): Map<string, (node: Any, value: Any) => void> {
  // Builds the name of Yoga's constant: "space-between" with JUSTIFY becomes
  // JUSTIFY_SPACE_BETWEEN, and "nowrap" with WRAP becomes WRAP_NO_WRAP.
  const constant = (kind: string, value: string) =>
    yoga[`${kind}_${value.replace("nowrap", "no-wrap").replaceAll("-", "_").toUpperCase()}`];
  // flexGrow becomes setFlexGrow. The tables above may therefore hold only styles whose setter
  // follows this pattern.
  const methodOf = (style: string) => `set${style.charAt(0).toUpperCase()}${style.slice(1)}`;

  const setters: ReturnType<typeof styleSetters> = new Map([
    ["position", (node, value) => node.setPositionType(constant("POSITION_TYPE", value))],
    ["inset", (node, value) => node.setPosition(yoga.EDGE_ALL, value)],
    ["gap", (node, value) => node.setGap(yoga.GUTTER_ALL, value)],
    ["rowGap", (node, value) => node.setGap(yoga.GUTTER_ROW, value)],
    ["columnGap", (node, value) => node.setGap(yoga.GUTTER_COLUMN, value)],
  ]);
  for (const style of NUMBERS.split(" ")) {
    setters.set(style, (node, value) => node[methodOf(style)](value));
  }
  for (const [style, kind] of Object.entries(WORDS)) {
    setters.set(style, (node, value) => node[methodOf(style)](constant(kind, value)));
  }
  // The empty name stands for all edges, which gives margin, padding and borderWidth. Left gives
  // marginLeft, paddingLeft and borderLeftWidth.
  for (const name of ["", ...EDGES, "Horizontal", "Vertical"]) {
    const edge = constant("EDGE", name || "all");
    setters.set(`margin${name}`, (node, value) => node.setMargin(edge, value));
    setters.set(`padding${name}`, (node, value) => node.setPadding(edge, value));
    setters.set(`border${name}Width`, (node, value) => node.setBorder(edge, value));
  }
  for (const name of EDGES) {
    const edge = constant("EDGE", name);
    setters.set(name.toLowerCase(), (node, value) => node.setPosition(edge, value));
  }
  return setters;
}

/** Roughly: a Chinese character is as wide as its font size, any other about half as wide. */
function textSize(block: View, room: number): { width: number; height: number } {
  // The count of lines, the width of the current line, the widest line so far and the greatest
  // line height.
  let [lines, end, width, lineHeight] = [1, 0, 0, 0];
  function write(view: View, outer: Module): void {
    const { text, placeholder } = view.props;
    const fontSize = view.props.fontSize ?? outer.fontSize;
    const given = view.props.lineHeight ?? outer.lineHeight;
    // An empty field is measured as its placeholder or a single space, so that it still gets the
    // height of a line.
    for (const sign of (isField(view) ? text || placeholder || " " : text) ?? "") {
      // At size 14, two Chinese characters and "ab" take 2 × 14 + 2 × 7.84 = 43.68.
      const size = sign > "\u00ff" ? fontSize : fontSize * 0.56;
      // Half a unit of tolerance keeps a text from wrapping when its own width comes back slightly
      // rounded. Without a limit Yoga passes NaN, the comparison is false, and nothing wraps.
      const isFull = end + size > room + 0.5;
      lineHeight = Math.max(lineHeight, given ?? fontSize * 1.45);
      if (isFull || sign === "\n") [lines, end] = [lines + 1, 0];
      if (sign !== "\n") end += size;
      width = Math.max(width, end);
    }
    // Nested text continues on the same line and inherits the size and line height that it doesn't
    // set itself.
    for (const child of view.children) write(child, { fontSize, lineHeight: given });
  }
  write(block, { fontSize: 14 });
  const { numberOfLines, multiline = false } = block.props;
  // A field for one line stays at one, and a `numberOfLines` of 0 means no limit. Five lines at
  // size 14 with a limit of 2 are 2 × 20.3 = 40.6 high.
  const most = (isField(block) && !multiline && 1) || numberOfLines || lines;
  return { width, height: Math.min(lines, most) * lineHeight };
}
