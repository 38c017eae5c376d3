import { type NavigationAction, useNavigation } from "@react-navigation/native";
import { useEffect, useEffectEvent } from "react";
import { AUTH_STACK } from "@/core/navigation/routeNames";
import { systemAlert } from "./alert/AppAlert";

interface LeaveGuard {
  /** Whether something would be lost just now. */
  asks(): boolean;
  title: string;
  message: string;
}

/** Asks before the screen is left with unsaved work. Nobody is kept in a session that has ended. */
export function useLeaveGuard({ asks, title, message }: LeaveGuard): void {
  const navigation = useNavigation();
  const wouldLoseWork = useEffectEvent(asks);
  useEffect(
    () =>
      navigation.addListener("beforeRemove", (event) => {
        const { action } = event.data;
        if (leadsToLogin(action) || !wouldLoseWork()) return;
        event.preventDefault();
        systemAlert(title, message, [
          { text: "继续编辑", style: "cancel" },
          // The held action remembers that this screen has been asked.
          { text: "放弃", style: "destructive", onPress: () => navigation.dispatch(action) },
        ]);
      }),
    [navigation, title, message],
  );
}

function leadsToLogin({ payload }: NavigationAction): boolean {
  const { name, routes } = (payload ?? {}) as { name?: string; routes?: { name: string }[] };
  return (name ?? routes?.[0]?.name) === AUTH_STACK;
}
