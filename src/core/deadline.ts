export interface Deadline {
  /** Ends the exchange. */
  readonly signal: AbortSignal;
  /** Why it ended early, if it did. */
  readonly reason: "cancelled" | "timeout" | undefined;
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
  const timer = timeout > 0 ? setTimeout(expire, timeout) : undefined;
  cancelled?.addEventListener("abort", abort);
  if (cancelled?.aborted) abort();
  return {
    signal: exchange.signal,
    get reason() {
      if (cancelled?.aborted) return "cancelled";
      return timedOut ? "timeout" : undefined;
    },
    close() {
      clearTimeout(timer);
      cancelled?.removeEventListener("abort", abort);
    },
  };
}
