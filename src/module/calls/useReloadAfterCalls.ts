import { useEffect, useRef } from "react";
import { toast } from "@/core/look/toast";
import { CallState, CallStateListenerManager } from "./callStates";

const ENDS = [CallState.OUTGOING_ENDED, CallState.INCOMING_ENDED, CallState.MISSED_CALL];

/** The phone needs a moment to report a call to the server. */
const REPORTED_AFTER_MS = 1000;

/** Reloads a list of calls whenever a call has ended while its screen is open. */
export function useReloadAfterCalls(reload: () => unknown): void {
  const latest = useRef(reload);
  latest.current = reload;
  useEffect(() => {
    let waiting: ReturnType<typeof setTimeout> | undefined;
    let endToast: (() => void) | undefined;
    const endWait = () => {
      endToast?.();
      clearTimeout(waiting);
    };
    void CallStateListenerManager.startListener((state) => {
      if (!ENDS.includes(state)) return;
      endWait();
      endToast = toast.hold();
      waiting = setTimeout(() => {
        endWait();
        latest.current();
      }, REPORTED_AFTER_MS);
    });
    return () => {
      endWait();
      CallStateListenerManager.stopListener();
    };
  }, []);
}
