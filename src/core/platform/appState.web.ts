/*
 * Keeps the latest state from the `appState` events of `workPhone`. The browser tab's visibility
 * is fed into the same events, so `currentAppState` and the listeners follow both sources.
 */
import type { AppStateName } from "./types";
import { workPhone } from "./workPhone.web";

let current: AppStateName = "active";
workPhone.on("appState", (state) => {
  current = state as AppStateName;
});

export const currentAppState = (): AppStateName => current;

export function onAppStateChange(listener: (state: AppStateName) => void): () => void {
  return workPhone.on("appState", (state) => listener(state as AppStateName));
}

// A hidden browser tab is an app in the background.
globalThis.document?.addEventListener("visibilitychange", () => {
  // Emitting, instead of setting `current`, lets the listeners hear of the change too.
  workPhone.emit("appState", document.hidden ? "background" : "active");
});
