/*
 * Mounts the navigator with its overlays and ties the app's services to platform events. One
 * effect listens for app state and network changes and then starts the services; each navigation
 * logs a change of screen and plans chores.
 */
import { type ComponentType, lazy, Suspense, useEffect } from "react";
import { Boundary } from "@/component/Boundary";
import { InsetsProvider } from "@/component/insets";
import { ToastHost } from "@/component/ToastHost";
import { Log2File, LogTypeEnum, logRecorder } from "@/core/log/recorder";
import { NavigationService } from "@/core/navigation/NavigationService";
import { currentAppState, onAppStateChange } from "@/core/platform/appState";
import { onNetworkChange } from "@/core/platform/network";
import { IS_DEMO } from "@/core/settings/config";
import { kickUsageUpload } from "@/core/usage/usageTracker";
import { TaskReminderService } from "@/module/task/reminder/TaskReminderService";
import { isBackgroundToActive } from "@/session/relay";
import { Navigator } from "./navigation/Navigator";
import { onReturnToFront, planChores, startServices } from "./services";
import { UpdateStage } from "./update/UpdateStage";

/** Lies over the screens, so nothing stands in its place before it is loaded. */
const DemoAccountSwitcher = lazy<ComponentType>(() =>
  import("@/session/demo/DemoAccountSwitcher").then(
    (file) => ({ default: file.DemoAccountSwitcher }),
    () => ({ default: () => null }),
  ),
);

export function App() {
  useEffect(() => {
    let previous = currentAppState();
    // The listeners stand before the services start, so a change during the start is heard. The
    // cleanup removes only the listeners.
    const stops = [
      onAppStateChange((next) => {
        if (isBackgroundToActive(previous, next)) onReturnToFront();
        // Fires on a return from any other state. Both checks need the old `previous`, so it is
        // updated last.
        if (next === "active" && previous !== "active") TaskReminderService.foreground();
        previous = next;
      }),
      onNetworkChange(({ isConnected }) => {
        if (isConnected) kickUsageUpload();
      }),
    ];
    startServices();
    return () => {
      for (const stop of stops) stop();
    };
  }, []);

  // `lazy` imports on first render, so without `IS_DEMO` the switcher is never requested.
  return (
    <InsetsProvider>
      <Navigator onNavigated={onNavigated} />
      <Boundary>
        <UpdateStage />
      </Boundary>
      {IS_DEMO && (
        <Boundary>
          <Suspense>
            <DemoAccountSwitcher />
          </Suspense>
        </Boundary>
      )}
      <ToastHost />
    </InsetsProvider>
  );
}

/**
 * Chores are planned even when the route's name is unchanged, as `trackScreen` returns early only
 * for itself.
 */
function onNavigated(): void {
  trackScreen();
  planChores();
}

function trackScreen(): void {
  const current = NavigationService.getCurrentRouteName() ?? "";
  const last = NavigationService.getLastRouteName();
  // The same screen again, perhaps with other parameters, is no change. With no last name, the log
  // entry says "firstIn".
  if (current === last) return;
  const change = { prevRoute: last || "firstIn", currentRoute: current };
  logRecorder.log(LogTypeEnum.ScreenTrakLog, JSON.stringify(change));
  Log2File(`跳转:form--${last} to ${current}`);
  NavigationService.setLastRouteName(current);
}
