/*
 * Takes the place of React Native's native renderer: React builds trees of plain objects through
 * `manager` and hands over a finished one in `completeRoot`. That lays the tree out, sends layout,
 * inset and focus events back through `dispatch`, checks the result and passes its texts to
 * `onDrawn`. Between commits, `control`, `texts` and `unseen` read the same `roots`, narrowed to
 * what is in front. Tags identify a view across commits, since its object is replaced by a copy
 * whenever it changes.
 */
import { type Any, type Bridge, FRAME, INSETS, type Module, type View } from "./bridge";
import { isText, type Layout } from "./layout";
import { screenParents } from "./screenParents";
import { unseenParts } from "./unseenParts";

const FAILED_SCREEN = /页面加载失败|Cannot read propert|is not a function|is not defined/;

/**
 * A view comes before its children, which decides what `control` finds first.
 */
const all = (views: View[]): View[] => views.flatMap((view) => [view, ...all(view.children)]);

/** Without the screens under the top one, and without the tabs that aren't chosen. */
const inFront = (views: View[]): View[] =>
  views
    .filter(({ props }) => props.activityState !== 0)
    .map((view) => {
      const isStack = view.name === "RNSScreenStack";
      // A copy, because the stored tree must keep the covered screens: later commits clone from
      // it.
      return { ...view, children: inFront(isStack ? view.children.slice(-1) : view.children) };
    });

const textOf = (view: View): string =>
  view.name === "RCTRawText" ? String(view.props.text) : view.children.map(textOf).join("");

const textsOf = (views: View[]) => all(views).filter(isText).map(textOf);

/**
 * The list of children is copied too: `appendChild` pushes into it, and a shared list would change
 * the tree that is already shown. Props that `changes` doesn't name keep their values.
 */
const copy = (view: View, changes: Module | null, children: View[]): View => ({
  ...view,
  props: changes ? { ...view.props, ...changes } : view.props,
  children: [...children],
});

/** Stores the views instead of drawing them, and reports to each its size. */
export function viewManager(
  { own, later, complain }: Bridge,
  layout: Layout,
  onDrawn: (texts: string[]) => void,
) {
  let roots: View[] = [];
  let dispatch: Any;
  // The frame last reported for a tag, as text such as "0,24,360,56". An entry for a safe area
  // provider also marks its insets as sent.
  const told = new Map<number, string>();
  const parents = new Map<number, string>();
  /** Fields that were autofocused, and the field that has the focus now. */
  const opened = new Set<number>();
  let focused: number | undefined;
  const fire = (view: View, type: string, event: object) =>
    later(() => dispatch(view.handle, type, own({ ...event, target: view.tag })));

  function tell(view: View): void {
    if (view.name === "RNCSafeAreaProvider" && !told.has(view.tag)) {
      told.set(view.tag, "");
      fire(view, "topInsetsChange", { insets: INSETS, frame: FRAME });
    }
    // Without `opened`, every commit would give the focus back to a field that the user has left.
    if (view.props.autoFocus && !opened.has(view.tag)) {
      opened.add(view.tag);
      focused = view.tag;
      fire(view, "topFocus", {});
    }
    if (view.props.removeClippedSubviews) complain("A list takes its rows out of view");
    if (!view.props.onLayout) return;
    const frame = layout.frameOf(view);
    // Ends the circle of a layout handler that sets state, which commits again and leads back
    // here.
    if (told.get(view.tag) === String(Object.values(frame))) return;
    told.set(view.tag, String(Object.values(frame)));
    fire(view, "topLayout", { layout: frame });
  }

  const sizeOf = (view: View) => {
    const { width, height } = layout.frameOf(view);
    return [width, height];
  };
  const measuring = {
    // The callbacks differ in order: `measure` takes the size before the place on the page,
    // `measureInWindow` the place before the size.
    measure: (view: View, done: Any) => done(0, 0, ...sizeOf(view), ...layout.placeOf(view)),
    measureInWindow: (view: View, done: Any) => done(...layout.placeOf(view), ...sizeOf(view)),
    measureLayout(view: View, outer: View, _fail: Any, done: Any) {
      // Both places have the same origin, so their difference is the place within `outer`: (16,
      // 120) in (0, 100) gives (16, 20).
      const [[x, y], [left, top]] = [layout.placeOf(view), layout.placeOf(outer)];
      done(x - left, y - top, ...sizeOf(view));
    },
    getBoundingClientRect: (view: View) => own([...layout.placeOf(view), ...sizeOf(view)]),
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
    // Starts without children; `appendChild` adds them afterwards.
    cloneNodeWithNewChildrenAndProps: (view: View, props: Module) => copy(view, props, []),
    createChildSet: () => [],
    appendChild(parent: View, child: View) {
      parent.children.push(child);
      return parent;
    },
    appendChildToSet: (set: View[], child: View) => void set.push(child),
    completeRoot(_root: number, set: View[]) {
      roots = [...set];
      // Forgetting the tag keeps the next commits from repeating the complaint.
      if (focused && !all(roots).some(({ tag }) => tag === focused)) {
        complain("The keyboard stays open for a field that has gone");
        focused = undefined;
      }
      // Has to come before `tell`, which reads the new frames.
      layout.layOut(roots);
      all(roots).forEach(tell);
      for (const [stack, now] of screenParents(roots)) {
        // A stack seen for the first time has nothing to compare with and passes. If a wrapper
        // with tag 6 gets an opacity of 0.5, it becomes native, and the ancestors go from "4" to
        // "4,6".
        if ((parents.get(stack) ?? now) !== now) complain("The screens have moved to another view");
        parents.set(stack, now);
      }
      // Covered screens are included here, so one that fails in the background is noticed too.
      const texts = textsOf(roots);
      for (const text of texts) if (FAILED_SCREEN.test(text)) complain(`Shown: ${text}`);
      onDrawn(texts);
    },
    registerEventHandler(handler: Any) {
      dispatch = handler;
    },
    ...measuring,
    findShadowNodeByTag_DEPRECATED: () => null,
    setNativeProps() {},
    dispatchCommand({ tag }: View, command: string) {
      if (command === "focus") focused = tag;
      // A blur that arrives after another field took the focus must not clear that one.
      if (command === "blur" && focused === tag) focused = undefined;
    },
    sendAccessibilityEvent() {},
    setIsJSResponder() {},
    unstable_DefaultEventPriority: 32,
    unstable_DiscreteEventPriority: 2,
    unstable_getCurrentEventPriority: () => 32,
  };

  /** The first control with this label, to be used as a screen reader or a keyboard would. */
  function control(label: string) {
    // The placeholder counts only for a view without an accessibility label.
    const isMeant = ({ props }: View) => (props.accessibilityLabel ?? props.placeholder) === label;
    const view = all(inFront(roots)).find(isMeant);
    if (!view) throw new Error(`No control says ${label}`);
    return {
      press: () => fire(view, "topClick", {}),
      type: (text: string) => fire(view, "topChange", { text, eventCount: 1 }),
      submit: () => fire(view, "topSubmitEditing", {}),
    };
  }

  const texts = () => textsOf(inFront(roots));
  const unseen = () => unseenParts(inFront(roots), layout);
  return { manager, measuring, control, texts, unseen };
}
