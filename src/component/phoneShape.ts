import { deviceInfo } from "@/core/platform/device";

const CONTENT_HEIGHT = 44;

export type PhoneShape = "android" | "island" | "notch" | "plain";

/** The kind of iPhone can be told from the safe area at its top. */
export function phoneShape(top: number): PhoneShape {
  if (deviceInfo().os === "android") return "android";
  if (top >= 54) return "island";
  return top >= 44 ? "notch" : "plain";
}

/** Height of a screen's header with the area behind a status bar of the height `top`. */
export function headerHeight(top: number, isLandscape: boolean): number {
  if (isLandscape) return CONTENT_HEIGHT + top;
  switch (phoneShape(top)) {
    case "island":
      return 100;
    case "notch":
      return 88;
    case "plain":
      return 64;
    case "android":
      return CONTENT_HEIGHT + (top || 20);
  }
}
