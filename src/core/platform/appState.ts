import { AppState } from "react-native";
import type { AppStateName } from "./types";

/** A phone that hasn't reported a state yet is just opening the app. */
const named = (state: string | null): AppStateName =>
  state === "background" || state === "inactive" ? state : "active";

export const currentAppState = (): AppStateName => named(AppState.currentState);

export function onAppStateChange(listener: (state: AppStateName) => void): () => void {
  const subscription = AppState.addEventListener("change", (state) => listener(named(state)));
  return () => subscription.remove();
}
