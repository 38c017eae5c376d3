export interface Deadline {
  /** Ends the exchange. */
  readonly signal: AbortSignal;
  /** Why it ended early, if it did. */
  readonly reason: "cancelled" | "timeout" | undefined;
  /** Its time begins again. */
  renew(): void;
  /** The exchange is over. */
  close(): void;
}

/** Ends an exchange when its time is up (0 never is) or when its caller cancels. */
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
