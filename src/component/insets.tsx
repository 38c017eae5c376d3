import { createContext, type ReactNode, useContext } from "react";
import { useWindowDimensions, type ViewStyle } from "react-native";
import { ScreenInsetsProvider, useScreenInsets } from "@/core/platform/screen";
import type { ScreenInsets } from "@/core/platform/types";
import { useIsTyping } from "./useIsTyping";

const Insets = createContext<ScreenInsets>({ top: 0, right: 0, bottom: 0, left: 0 });

/** Wraps the whole app, and tells everything in it what the phone's own bars cover. */
export const InsetsProvider = ({ children }: { children: ReactNode }) => (
  <ScreenInsetsProvider>
    <LiveInsets>{children}</LiveInsets>
  </ScreenInsetsProvider>
);

/** With the keyboard open, the app ends above it, so the bottom bar covers none of the app. */
function LiveInsets({ children }: { children: ReactNode }) {
  const insets = useScreenInsets();
  const isTyping = useIsTyping();
  return <Insets value={isTyping ? { ...insets, bottom: 0 } : insets}>{children}</Insets>;
}

/**
 * What the phone's own bars cover just now. Screens, sheets and dialogs end where the navigation
 * bar begins, so their content has to allow only for the top.
 */
export const useInsets = (): ScreenInsets => useContext(Insets);

/** The area of a full-screen overlay that the navigation bar leaves free, on any side. */
export function useClearArea(): ViewStyle {
  const { left, right, bottom } = useInsets();
  return { position: "absolute", top: 0, left, right, bottom };
}

const TAB_BAR_ROOM = 100;

/** Space at the end of a tab's content, so that its last lines scroll clear of the tab bar. */
export const useTabBarRoom = (): number => TAB_BAR_ROOM + useInsets().bottom;

/** The width of a screen, without a navigation bar at its side. */
export function useScreenWidth(): number {
  const { left, right } = useInsets();
  return useWindowDimensions().width - left - right;
}
