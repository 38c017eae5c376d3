import { useEffect, useRef } from "react";
import { EventBus } from "@/core/async/events";

/** Listens while mounted. Validate the payload: it may come from a company page. */
export function useAppEvent(event: string, listener: (payload: unknown) => void): void {
  const latest = useRef(listener);
  latest.current = listener;
  useEffect(
    () => EventBus.addListener(event, (payload: unknown) => latest.current(payload)),
    [event],
  );
}
