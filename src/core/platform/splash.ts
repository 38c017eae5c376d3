import * as SplashScreen from "expo-splash-screen";

/** Takes the launch picture away, if the first screen hasn't done so yet. */
export const hideSplash = (): void => void SplashScreen.hideAsync().catch(() => {});
