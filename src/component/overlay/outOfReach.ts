import type { ViewProps } from "react-native";

/**
 * Props of a view that is covered or hidden for a while: it can neither be pressed nor read out.
 * `inert` is for the browser; the phone knows only `aria-hidden`. Without `collapsable: false`,
 * React Native would flatten this view until it is first covered, and then re-parent its children:
 * screens would lose their focus, and web pages flicker.
 */
export const outOfReach = (isCovered: boolean) =>
  ({ collapsable: false, "aria-hidden": isCovered, inert: isCovered }) as ViewProps;
