import { createContext, type ReactNode, useContext } from "react";
import { useWindowDimensions, type ViewStyle } from "react-native";
import { ScreenInsetsProvider, useScreenInsets } from "@/core/platform/screen";
import type { ScreenInsets } from "@/core/platform/types";
import { useIsTyping } from "./useIsTyping";

const Insets = createContext<ScreenInsets>({ top: 0, right: 0, bottom: 0, left: 0 });

/** Stands round the whole app, so that everything in it knows what the phone's own bars cover. */
export const InsetsProvider = ({ children }: { children: ReactNode }) => (
  <ScreenInsetsProvider>
    <LiveInsets>{children}</LiveInsets>
  </ScreenInsetsProvider>
);

/** While somebody types the app ends where the keyboard begins, and the lower bar lies below that. */
function LiveInsets({ children }: { children: ReactNode }) {
  const insets = useScreenInsets();
  const isTyping = useIsTyping();
  return <Insets value={isTyping ? { ...insets, bottom: 0 } : insets}>{children}</Insets>;
}

/**
 * What the phone's own bars cover just now. Screens, sheets and dialogs end where the navigation
 * bar begins, so what they hold has to think of the top alone.
 */
export const useInsets = (): ScreenInsets => useContext(Insets);

/** The place in a full-screen overlay that the navigation bar leaves free, wherever it stands. */
export function useClearArea(): ViewStyle {
  const { left, right, bottom } = useInsets();
  return { position: "absolute", top: 0, left, right, bottom };
}

const TAB_BAR_ROOM = 100;

/** Free space that ends what a tab shows, so that its last lines scroll clear of the tab bar. */
export const useTabBarRoom = (): number => TAB_BAR_ROOM + useInsets().bottom;

/** The width of a screen, without a navigation bar at its side. */
export function useScreenWidth(): number {
  const { left, right } = useInsets();
  return useWindowDimensions().width - left - right;
}
