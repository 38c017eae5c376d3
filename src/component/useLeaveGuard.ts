import { type NavigationAction, useNavigation } from "@react-navigation/native";
import { useEffect, useEffectEvent } from "react";
import { toast } from "@/core/look/toast";
import { AUTH_STACK } from "@/core/navigation/routeNames";
import { systemAlert } from "./alert/AppAlert";

interface LeaveGuard {
  /** Whether something would be lost just now. */
  asks(): boolean;
  title?: string;
  message?: string;
}

/** Asks before the screen is left with unsaved work. */
export function useLeaveGuard({
  asks,
  title = "放弃这次编辑？",
  message = "未保存的修改将不会保留",
}: LeaveGuard): void {
  useHold(asks, (leave) =>
    systemAlert(title, message, [
      { text: "继续编辑", style: "cancel" },
      { text: "放弃", style: "destructive", onPress: leave },
    ]),
  );
}

/** Keeps a screen open while it saves: if reopened, it would offer the same save once more. */
export function useStayWhile(isSending: () => boolean): void {
  useHold(isSending, () => toast.show("正在提交，请稍候"));
}

/** Keeps the screen open while `holds` returns true, unless the login takes its place. */
function useHold(holds: () => boolean, react: (leave: () => void) => void): void {
  const navigation = useNavigation();
  const isHeld = useEffectEvent(holds);
  const onHeld = useEffectEvent(react);
  useEffect(
    () =>
      navigation.addListener("beforeRemove", (event) => {
        const { action } = event.data;
        if (leadsToLogin(action) || !isHeld()) return;
        event.preventDefault();
        // The action records that this screen has been asked, so it isn't held again.
        onHeld(() => navigation.dispatch(action));
      }),
    [navigation],
  );
}

function leadsToLogin({ payload }: NavigationAction): boolean {
  const { name, routes } = (payload ?? {}) as { name?: string; routes?: { name: string }[] };
  return (name ?? routes?.[0]?.name) === AUTH_STACK;
}
