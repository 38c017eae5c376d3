import type { View } from "./bridge";

/** Whether Android gets a view of its own for this one. It leaves out those that only place others. */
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

/** The native parents of each stack of screens, which loses its focus when it gets others. */
export function screenParents(views: View[], parents: number[] = []): [stack: number, string][] {
  return views.flatMap((view) => {
    const inner = isNative(view) ? [...parents, view.tag] : parents;
    const below = screenParents(view.children, inner);
    return view.name === "RNSScreenStack" ? [[view.tag, String(parents)], ...below] : below;
  });
}
