import { DefaultTheme, NavigationContainer } from "@react-navigation/native";
import { type ReactNode, useEffect } from "react";
import { OverlayHost } from "@/component/overlay/OverlayHost";
import { overlays } from "@/component/overlay/overlays";
import { colors } from "@/core/look/colors";
import { NavigationService, navigationRef } from "@/core/navigation/NavigationService";
import { onBackButton } from "@/core/platform/backButton";

const theme = {
  ...DefaultTheme,
  colors: { ...DefaultTheme.colors, background: colors.bgF7 },
};

interface NavigationFrameProps {
  /** The first screen is there, or the screens have changed. */
  onNavigated?: () => void;
  children: ReactNode;
}

/** What every edition has round its stacks: the navigation reference, the back button, overlays. */
export function NavigationFrame({ onNavigated, children }: NavigationFrameProps) {
  useEffect(() => onBackButton(goBack), []);
  return (
    <NavigationContainer
      ref={(container) => {
        navigationRef.current = container;
      }}
      theme={theme}
      documentTitle={{ enabled: false }}
      onReady={() => {
        NavigationService.markReady();
        overlays.screensChanged();
        onNavigated?.();
      }}
      onStateChange={() => {
        overlays.screensChanged();
        onNavigated?.();
      }}
    >
      <OverlayHost>{children}</OverlayHost>
    </NavigationContainer>
  );
}

/** Asked last, after the overlays and the screen on top. */
function goBack(): boolean {
  if (!navigationRef.current?.canGoBack()) return false;
  navigationRef.current.goBack();
  return true;
}
