export interface Deadline {
  /** Aborted when the exchange has to end. */
  readonly signal: AbortSignal;
  /** Why it ended early, if it did. */
  readonly reason: "cancelled" | "timeout" | undefined;
  /** Restarts the timeout. */
  renew(): void;
  /** Call this when the exchange is over. */
  close(): void;
}

/** Ends an exchange when its time is up (0 means no limit) or when its caller cancels. */
export function openDeadline(timeout: number, cancelled?: AbortSignal): Deadline {
  const exchange = new AbortController();
  let timedOut = false;
  const abort = () => exchange.abort();
  const expire = () => {
    timedOut = true;
    abort();
  };
  const startTimer = () => (timeout > 0 ? setTimeout(expire, timeout) : undefined);
  let timer = startTimer();
  cancelled?.addEventListener("abort", abort);
  if (cancelled?.aborted) abort();
  return {
    signal: exchange.signal,
    get reason() {
      if (cancelled?.aborted) return "cancelled";
      return timedOut ? "timeout" : undefined;
    },
    renew() {
      clearTimeout(timer);
      timer = startTimer();
    },
    close() {
      clearTimeout(timer);
      cancelled?.removeEventListener("abort", abort);
    },
  };
}
