import { deviceInfo } from "@/core/platform/device";
import { screenInsets, statusBarHeight } from "@/core/platform/screen";

const CONTENT_HEIGHT = 44;

export type PhoneShape = "android" | "island" | "notch" | "plain";

/** An iPhone's kind shows in what its screen leaves free at the top. */
export function phoneShape(): PhoneShape {
  if (deviceInfo().os === "android") return "android";
  const { top } = screenInsets();
  if (top >= 54) return "island";
  return top >= 44 ? "notch" : "plain";
}

/** Height of a screen's header with the area behind the status bar. */
export function headerHeight(isLandscape: boolean): number {
  if (isLandscape) return CONTENT_HEIGHT;
  switch (phoneShape()) {
    case "island":
      return 100;
    case "notch":
      return 88;
    case "plain":
      return 64;
    case "android":
      return CONTENT_HEIGHT + (statusBarHeight() || 20);
  }
}
