import { type Any, INSETS, SIZE, type View } from "./bridge";
import { isField, isText, type Layout } from "./layout";

type Span = [from: number, to: number];
/** What can be scrolled into view. Without `x`, that is everything from side to side. */
type Room = { x: Span | undefined; y: Span };

const DRAWN_WEIGHTS = ["normal", "400", "bold", "700"];
/** A row that can be swiped parks its buttons far outside. */
const PARKED = -5000;
/** The room above and below the texts of a table's row, together. */
const ROOM_IN_ROW = 40;

/** Complaints about what nobody can read or press, however far they scroll. */
export function unseenParts(views: View[], { frameOf }: Layout): string[] {
  const complaints: string[] = [];

  /** Where the texts in a view begin and end, from top to bottom. */
  function textEdges(view: View, outer = 0): number[] {
    const { y, height } = frameOf(view);
    if (isText(view)) return [outer + y, outer + y + height];
    return view.children.flatMap((child) => textEdges(child, outer + y));
  }

  /** The engine may have measured a table's row with narrower cells than it has drawn. */
  function isInflated(row: View): boolean {
    const edges = textEdges(row);
    const needed = Math.max(...edges) - Math.min(...edges) + ROOM_IN_ROW;
    return frameOf(row).height > Math.max(row.props.minHeight, needed);
  }

  function look(view: View, outer: { x: number; y: number }, room: Room): void {
    const { props, children } = view;
    const { width, height, ...place } = frameOf(view);
    const x = outer.x + place.x + moved(props, "translateX");
    const y = outer.y + place.y + moved(props, "translateY");
    const isHidden = props.importantForAccessibility === "no-hide-descendants";
    const isCovered = isHidden && height > SIZE.height / 3;
    if (isCovered || props.opacity === 0 || props.display === "none" || x < PARKED) return;

    const across = room.x && overlap([x, x + width], room.x);
    const down = overlap([y, y + height], room.y);
    const isSeen = (!across || lengthOf(across) > width / 1.5) && lengthOf(down) > height / 1.5;
    const matters = isControl(view) || (isText(view) && labelOf(view).trim() !== "");
    const weight = String(props.fontWeight ?? "normal");
    const faults: [boolean, string][] = [
      [(matters || isList(view)) && Math.min(width, height) < 1, "has no size"],
      [matters && !isSeen, "is cut off or under a system bar"],
      [!DRAWN_WEIGHTS.includes(weight), `is drawn in another weight than ${weight}`],
      [props.role === "row" && isInflated(view), "is higher than its texts"],
    ];
    const [, fault] = faults.find(([is]) => is) ?? [];
    if (fault) {
      const frame = [x, y, width, height].map(Math.round);
      complaints.push(`"${labelOf(view).slice(0, 20)}" ${fault} (${frame}) in ${ownersOf(view)}`);
      return;
    }

    const isWide = view.name === "AndroidHorizontalScrollView";
    const clips = isWide || isList(view) || props.overflow === "hidden";
    const inner = clips ? { x: across, y: down } : room;
    if (isWide) inner.x = undefined;
    if (isList(view) && children[0]) {
      inner.y[1] += Math.max(0, frameOf(children[0]).height - height);
    }
    for (const child of children) look(child, { x, y }, inner);
  }

  const free: Room = { x: [0, SIZE.width], y: [INSETS.top, SIZE.height - INSETS.bottom] };
  for (const view of views) look(view, { x: 0, y: 0 }, free);
  return complaints;
}

const isList = ({ name }: View): boolean => name === "RCTScrollView";
const isControl = (view: View): boolean =>
  isField(view) || (view.props.focusable && view.props.accessible);

const overlap = (a: Span, b: Span): Span => [Math.max(a[0], b[0]), Math.min(a[1], b[1])];
const lengthOf = ([from, to]: Span): number => to - from;

const moved = ({ transform }: Any, way: string): number =>
  (transform ?? []).reduce((sum: number, move: Any) => sum + (move[way] ?? 0), 0);

function labelOf({ props, children }: View): string {
  return (
    props.accessibilityLabel ?? props.placeholder ?? props.text ?? children.map(labelOf).join("")
  );
}

const FRAMEWORK = /^(View|Text|Pressable|Animated|ScrollView|Touchable)|Context/;

/** The nearest components that drew a view. */
function ownersOf({ handle }: View): string {
  const names: string[] = [];
  for (let fiber = handle as Any; fiber && names.length < 3; fiber = fiber.return) {
    const name = fiber.type?.displayName ?? fiber.type?.name;
    if (name && !FRAMEWORK.test(name)) names.push(name);
  }
  return names.join(" < ");
}
