import { Dimensions } from "react-native";

/** What the phone itself covers at the edges of the screen, as it changes; inside the provider. */
export {
  SafeAreaProvider as ScreenInsetsProvider,
  useSafeAreaInsets as useScreenInsets,
} from "react-native-safe-area-context";

/** Reports each turn of the phone. */
export function onOrientationChange(listener: (isLandscape: boolean) => void): () => void {
  const subscription = Dimensions.addEventListener("change", ({ screen }) =>
    listener(screen.width > screen.height),
  );
  return () => subscription.remove();
}
