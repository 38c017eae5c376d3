import { BackHandler } from "react-native";

/** Listens to the hardware back button; the newest listener is asked first, true uses the press up. */
export function onBackButton(listener: () => boolean): () => void {
  const subscription = BackHandler.addEventListener("hardwareBackPress", listener);
  return () => subscription.remove();
}
