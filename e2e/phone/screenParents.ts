import type { View } from "./bridge";

/** Whether Android has a native view for this one: views that only lay out others get none. */
function isNative({ name, props }: View): boolean {
  return (
    name !== "RCTView" ||
    props.collapsable === false ||
    props.display === "none" ||
    props.overflow === "hidden" ||
    props.accessibilityElementsHidden === true ||
    (props.importantForAccessibility ?? "auto") !== "auto" ||
    (props.opacity ?? 1) !== 1
  );
}

/** The native ancestors of each stack of screens: if they change, its screens lose the focus. */
export function screenParents(views: View[], parents: number[] = []): [stack: number, string][] {
  return views.flatMap((view) => {
    const inner = isNative(view) ? [...parents, view.tag] : parents;
    const below = screenParents(view.children, inner);
    return view.name === "RNSScreenStack" ? [[view.tag, String(parents)], ...below] : below;
  });
}
