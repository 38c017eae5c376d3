import type { ScreenInsets } from "./types";
import { workPhone } from "./workPhone.web";

export const screenInsets = (): ScreenInsets =>
  workPhone.call("Device", "screenInsets", []) as ScreenInsets;

export const statusBarHeight = (): number =>
  workPhone.call("Device", "statusBarHeight", []) as number;

export function onOrientationChange(listener: (isLandscape: boolean) => void): () => void {
  return workPhone.on("namedOrientationDidChange", (payload) =>
    listener((payload as { isLandscape?: boolean } | undefined)?.isLandscape === true),
  );
}

// A wide browser window is a phone on its side.
globalThis.matchMedia?.("(orientation: landscape)").addEventListener("change", (query) => {
  workPhone.emit("namedOrientationDidChange", { isLandscape: query.matches });
});
