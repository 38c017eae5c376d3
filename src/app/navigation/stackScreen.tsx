import { useFocusEffect } from "@react-navigation/native";
import { type ComponentType, useCallback, useState } from "react";
import { lazyScreen } from "@/component/lazyScreen";
import { phoneDay } from "@/core/date/phoneDay";
import type { RouteEntry } from "@/core/navigation/routeTable";
import { onAppStateChange } from "@/core/platform/appState";
import { SessionRelayCoordinator } from "@/session/relay";

/** A feature's route as the props of a stack's `Screen`. */
export function stackScreen({ load, beginsAnewDaily, ...route }: RouteEntry) {
  const Screen = lazyScreen(load);
  return {
    ...route,
    component: beginsAnewDaily ? anewDaily(Screen) : Screen,
    // Links and company pages can open any route, also without the parameters that it expects.
    initialParams: {},
  };
}

/** On a new day the screen starts afresh when the user returns, never while they look at it. */
const anewDaily = (Screen: ComponentType) =>
  function DailyScreen(props: object) {
    const [day, setDay] = useState(phoneDay);
    useFocusEffect(
      useCallback(() => {
        let isLeft = false;
        const look = async () => {
          // A request under a session that is being replaced would end the login.
          await SessionRelayCoordinator.settled();
          if (!isLeft) setDay(phoneDay());
        };
        void look();
        const stopListening = onAppStateChange((state) => state === "active" && look());
        return () => {
          isLeft = true;
          stopListening();
        };
      }, []),
    );
    return <Screen key={day} {...props} />;
  };
