import { useEffect, useRef } from "react";
import { EventBus } from "@/core/async/events";

/** Listens while the component is mounted. A company page may have sent the payload: read it. */
export function useAppEvent(event: string, listener: (payload: unknown) => void): void {
  const latest = useRef(listener);
  latest.current = listener;
  useEffect(() => {
    const hear = (payload: unknown) => latest.current(payload);
    EventBus.addListener(event, hear);
    return () => EventBus.removeListener(event, hear);
  }, [event]);
}
