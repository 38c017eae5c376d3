import { Dimensions, StyleSheet } from "react-native";

export const ANSWER_COLOR = "#1B2B50";

export function scaleFor(shorterSide: number): number {
  if (shorterSide <= 768) return 1;
  if (shorterSide <= 1200) return 1.5;
  return shorterSide <= 1920 ? 1.8 : 2.5;
}

const screen = Dimensions.get("screen");
const scale = scaleFor(Math.min(screen.width, screen.height));

const window = Dimensions.get("window");

/** The length of the panel that shows a table full screen, along the phone's longer side. */
export const fullScreenWidth = Math.max(window.width, window.height) - 102;

const UNSCALED = ["zIndex", "flex", "flexGrow", "flexShrink", "borderRadius"];

/** A style sheet whose sizes grow on large screens. */
export function createStyleWithScale<T extends StyleSheet.NamedStyles<T>>(
  styles: T & StyleSheet.NamedStyles<Record<string, unknown>>,
  factor = scale,
): T {
  const scaled = (style: object) =>
    Object.fromEntries(
      Object.entries(style).map(([name, value]) => [
        name,
        typeof value === "number" && !UNSCALED.includes(name) ? value * factor : value,
      ]),
    );
  const entries = Object.entries<object>(styles).map(([name, style]) => [name, scaled(style)]);
  return StyleSheet.create(Object.fromEntries(entries)) as T;
}
