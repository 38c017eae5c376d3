import { DefaultTheme, NavigationContainer, type NavigationState } from "@react-navigation/native";
import { useEffect } from "react";
import { OverlayHost } from "@/component/overlay/OverlayHost";
import { closeOrphanedOverlays } from "@/component/overlay/overlays";
import { colors } from "@/core/colors";
import { NavigationService, navigationRef } from "@/core/navigation";
import { onBackButton } from "@/core/platform/backButton";
import { AUTH_STACK, MAIN_STACK } from "@/core/routeNames";
import { MomentsDeepLinkSvc } from "@/module/moments/push/MomentsDeepLinkSvc";
import { TaskReminderService } from "@/module/task/reminder/TaskReminderService";
import { AuthStack } from "./AuthStack";
import { MainStack } from "./MainStack";
import { createSwitchNavigator } from "./switchNavigator";

const Switch = createSwitchNavigator();

const theme = {
  ...DefaultTheme,
  colors: { ...DefaultTheme.colors, background: colors.bgF7 },
};

interface NavigatorProps {
  onReady?: () => void;
  onStateChange?: (state: NavigationState | undefined) => void;
}

/** The one navigation container: the logged-out and the logged-in stack, one of them at a time. */
export function Navigator({ onReady, onStateChange }: NavigatorProps) {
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
        onReady?.();
        openPressedNotifications();
      }}
      onStateChange={(state) => {
        closeOrphanedOverlays();
        onStateChange?.(state);
        openPressedNotifications();
      }}
    >
      <OverlayHost>
        <Switch.Navigator>
          <Switch.Screen name={AUTH_STACK} component={AuthStack} />
          <Switch.Screen name={MAIN_STACK} component={MainStack} />
        </Switch.Navigator>
      </OverlayHost>
    </NavigationContainer>
  );
}

/** A press can come before the navigator is ready, or before somebody is logged in. */
function openPressedNotifications(): void {
  MomentsDeepLinkSvc.flushPending();
  TaskReminderService.flushPending();
}

/** Asked last, after the overlays and the screen on top. */
function goBack(): boolean {
  if (!navigationRef.current?.canGoBack()) return false;
  navigationRef.current.goBack();
  return true;
}
