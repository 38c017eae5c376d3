import { AppState } from "react-native";
import type { AppStateName } from "./types";

const named = (state: string): AppStateName =>
  state === "active" || state === "inactive" ? state : "background";

export const currentAppState = (): AppStateName => named(AppState.currentState);

export function onAppStateChange(listener: (state: AppStateName) => void): () => void {
  const subscription = AppState.addEventListener("change", (state) => listener(named(state)));
  return () => subscription.remove();
}
