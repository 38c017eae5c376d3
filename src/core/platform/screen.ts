import { Dimensions } from "react-native";

/** What the phone's own bars cover, updated when it changes. Works only inside the provider. */
export {
  SafeAreaProvider as ScreenInsetsProvider,
  useSafeAreaInsets as useScreenInsets,
} from "react-native-safe-area-context";

/** Reports each rotation of the phone. */
export function onOrientationChange(listener: (isLandscape: boolean) => void): () => void {
  const subscription = Dimensions.addEventListener("change", ({ screen }) =>
    listener(screen.width > screen.height),
  );
  return () => subscription.remove();
}
