import { BackHandler } from "react-native";

/** Listens to the hardware back button: the newest listener first, until one returns true. */
export function onBackButton(listener: () => boolean): () => void {
  const subscription = BackHandler.addEventListener("hardwareBackPress", listener);
  return () => subscription.remove();
}
