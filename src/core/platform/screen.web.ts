/*
 * Simulates the screen's insets and rotation. A change of the window's orientation is emitted as
 * the phone's own event, which both the hook and onOrientationChange listen to.
 */
import { type ReactNode, useEffect, useState } from "react";
import type { ScreenInsets } from "./types";
import { workPhone } from "./workPhone.web";

const TURNED = "namedOrientationDidChange";

const ask = () => workPhone.call("Device", "screenInsets", []) as ScreenInsets;

export const ScreenInsetsProvider = ({ children }: { children: ReactNode }) => children;

export function useScreenInsets(): ScreenInsets {
  const [insets, setInsets] = useState(ask);
  // The insets are asked for anew after each turn; the effect returns the function that
  // unsubscribes.
  useEffect(() => workPhone.on(TURNED, () => setInsets(ask())), []);
  return insets;
}

export function onOrientationChange(listener: (isLandscape: boolean) => void): () => void {
  // An event without a payload counts as portrait.
  return workPhone.on(TURNED, (payload) =>
    listener((payload as { isLandscape?: boolean } | undefined)?.isLandscape === true),
  );
}

// A wide browser window is a phone in landscape.
globalThis.matchMedia?.("(orientation: landscape)").addEventListener("change", (query) => {
  workPhone.emit(TURNED, { isLandscape: query.matches });
});
