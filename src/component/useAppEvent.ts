import { useEffect, useRef } from "react";
import { EventBus } from "@/core/async/events";

/** Listens while mounted. Validate the payload: it may come from a company page. */
export function useAppEvent(event: string, listener: (payload: unknown) => void): void {
  const latest = useRef(listener);
  latest.current = listener;
  useEffect(() => {
    const hear = (payload: unknown) => latest.current(payload);
    EventBus.addListener(event, hear);
    return () => EventBus.removeListener(event, hear);
  }, [event]);
}
