/*
 * Imitates the phone's back button in a browser: presses from the simulated phone and from the
 * keyboard go through one shared list of listeners.
 */
import { workPhone } from "./workPhone.web";

const listeners: (() => boolean)[] = [];

export function onBackButton(listener: () => boolean): () => void {
  listeners.push(listener);
  return () => {
    const index = listeners.lastIndexOf(listener);
    if (index >= 0) listeners.splice(index, 1);
  };
}

function press(): void {
  // The copy lets a listener unsubscribe during the press without upsetting the loop.
  for (const listener of [...listeners].reverse()) if (listener()) return;
}

workPhone.on("hardwareBackPress", press);
// Escape stands for the phone's back button.
globalThis.addEventListener?.("keydown", (event) => {
  if (event.key === "Escape") press();
});
