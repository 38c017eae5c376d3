import { Dimensions, StatusBar } from "react-native";
import { initialWindowMetrics } from "react-native-safe-area-context";
import type { ScreenInsets } from "./types";

/** What the phone itself covers at the edges of the screen, in portrait. */
export const screenInsets = (): ScreenInsets => ({
  top: initialWindowMetrics?.insets.top ?? 0,
  bottom: initialWindowMetrics?.insets.bottom ?? 0,
});

/** Height of the Android status bar; 0 when the phone doesn't say. */
export const statusBarHeight = (): number => StatusBar.currentHeight ?? 0;

/** Reports each turn of the phone. */
export function onOrientationChange(listener: (isLandscape: boolean) => void): () => void {
  const subscription = Dimensions.addEventListener("change", ({ screen }) =>
    listener(screen.width > screen.height),
  );
  return () => subscription.remove();
}
