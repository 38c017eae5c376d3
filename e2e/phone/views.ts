import { type Any, type Bridge, FRAME, INSETS, type Module, SIZE } from "./bridge";

/** One view as React Native hands it to the phone. */
interface View {
  tag: number;
  name: string;
  props: Module;
  children: View[];
  handle: unknown;
}

const LINE_HEIGHT = 20;
const FAILED_SCREEN = /页面加载失败|Cannot read propert|is not a function|is not defined/;

/** Roughly what a view needs for its content: enough for a list to fill the screen with rows. */
function contentHeight({ name, props, children }: View): number {
  if (typeof props.height === "number") return props.height;
  if (name === "RCTText") return LINE_HEIGHT;
  const heights = children.filter((one) => one.props.position !== "absolute").map(contentHeight);
  const stacked = heights.reduce((sum, height) => sum + height, 0);
  const inner = props.flexDirection === "row" ? Math.max(0, ...heights) : stacked;
  return Math.max(inner, typeof props.minHeight === "number" ? props.minHeight : 0);
}

function sizeOf(view: View): [width: number, height: number] {
  const { width, height, flex, flexGrow, top, bottom } = view.props;
  const fills = flex > 0 || flexGrow > 0 || height === "100%" || (top === 0 && bottom === 0);
  const isScrolling = view.name.endsWith("ScrollView");
  const least = fills ? SIZE.height : 0;
  return [
    typeof width === "number" ? width : SIZE.width,
    isScrolling || flex > 0 ? SIZE.height : Math.max(least, contentHeight(view)),
  ];
}

const all = (views: View[]): View[] => views.flatMap((view) => [view, ...all(view.children)]);

/** Without the screens under the top one, and without the tabs that aren't chosen. */
const inFront = (views: View[]): View[] =>
  views
    .filter(({ props }) => props.activityState !== 0)
    .flatMap((view) => {
      const isStack = view.name === "RNSScreenStack";
      return [view, ...inFront(isStack ? view.children.slice(-1) : view.children)];
    });

const textOf = (view: View): string =>
  view.name === "RCTRawText" ? String(view.props.text) : view.children.map(textOf).join("");

const textsOf = (views: View[]) => views.filter(({ name }) => name === "RCTText").map(textOf);

const copy = (view: View, changes: Module | null, children: View[]): View => ({
  ...view,
  props: { ...view.props, ...changes },
  children: [...children],
});

/** Keeps the views in place of drawing them, and tells each its size. */
export function viewManager({ own, later, complain }: Bridge, onDrawn: (texts: string[]) => void) {
  let roots: View[] = [];
  let dispatch: Any;
  const told = new Map<number, string>();
  const fire = (view: View, type: string, event: object) =>
    later(() => dispatch(view.handle, type, own({ ...event, target: view.tag })));

  function layOut(view: View): void {
    if (view.name === "RNCSafeAreaProvider" && !told.has(view.tag)) {
      told.set(view.tag, "");
      fire(view, "topInsetsChange", { insets: INSETS, frame: FRAME });
    }
    if (!view.props.onLayout) return;
    const [width, height] = sizeOf(view);
    if (told.get(view.tag) === `${width} ${height}`) return;
    told.set(view.tag, `${width} ${height}`);
    fire(view, "topLayout", { layout: { x: 0, y: 0, width, height } });
  }

  /** Without it every row measures nothing, and a list draws and loads all that it has. */
  const measuring = {
    measure: (view: View, done: Any) => done(0, 0, ...sizeOf(view), 0, 0),
    measureInWindow: (view: View, done: Any) => done(0, 0, ...sizeOf(view)),
    measureLayout: (view: View, _outer: View, _fail: Any, done: Any) => done(0, 0, ...sizeOf(view)),
    getBoundingClientRect: (view: View) => own([0, 0, ...sizeOf(view)]),
  };

  const manager = {
    createNode: (tag: number, name: string, _root: number, props: Module, handle: unknown) => ({
      tag,
      name,
      props: { ...props },
      children: [],
      handle,
    }),
    cloneNode: (view: View) => copy(view, null, view.children),
    cloneNodeWithNewChildren: (view: View, children: View[] = []) => copy(view, null, children),
    cloneNodeWithNewProps: (view: View, props: Module) => copy(view, props, view.children),
    cloneNodeWithNewChildrenAndProps: (view: View, props: Module) => copy(view, props, []),
    createChildSet: () => [],
    appendChild(parent: View, child: View) {
      parent.children.push(child);
      return parent;
    },
    appendChildToSet: (set: View[], child: View) => void set.push(child),
    completeRoot(_root: number, set: View[]) {
      roots = [...set];
      const views = all(roots);
      views.forEach(layOut);
      const texts = textsOf(views);
      for (const text of texts) if (FAILED_SCREEN.test(text)) complain(`Shown: ${text}`);
      onDrawn(texts);
    },
    registerEventHandler(handler: Any) {
      dispatch = handler;
    },
    ...measuring,
    findShadowNodeByTag_DEPRECATED: () => null,
    setNativeProps() {},
    dispatchCommand() {},
    sendAccessibilityEvent() {},
    setIsJSResponder() {},
    unstable_DefaultEventPriority: 32,
    unstable_DiscreteEventPriority: 2,
    unstable_getCurrentEventPriority: () => 32,
  };

  function input(placeholder: string) {
    const view = inFront(roots).find(({ props }) => props.placeholder === placeholder);
    if (!view) throw new Error(`No input says ${placeholder}`);
    return {
      type: (text: string) => fire(view, "topChange", { text, eventCount: 1 }),
      submit: () => fire(view, "topSubmitEditing", {}),
    };
  }

  return { manager, measuring, input, texts: () => textsOf(inFront(roots)) };
}
