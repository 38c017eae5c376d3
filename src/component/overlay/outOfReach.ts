import type { ViewProps } from "react-native";

/**
 * Props of a view that is covered or hidden for a while: it can neither be pressed nor read out.
 * `inert` is the browser's word for it; the phone knows only the other. React Native would leave a
 * view like this out until then, and move all that it holds when it is first covered: screens would
 * lose their focus, and web pages flicker.
 */
export const outOfReach = (isCovered: boolean) =>
  ({ collapsable: false, "aria-hidden": isCovered, inert: isCovered }) as ViewProps;
