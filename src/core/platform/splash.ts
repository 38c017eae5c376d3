import * as SplashScreen from "expo-splash-screen";

/** Keeps the launch picture until `hideSplash`. */
export const keepSplash = (): void => void SplashScreen.preventAutoHideAsync().catch(() => {});
export const hideSplash = (): void => void SplashScreen.hideAsync().catch(() => {});
