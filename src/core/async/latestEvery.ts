export interface Throttled<T> {
  (value: T): void;
  cancel(): void;
}

/**
 * Passes on at most one value in the given time. Of the values that come too early only the latest
 * is passed on afterwards, so the last value always arrives.
 */
export function latestEvery<T>(ms: number, pass: (value: T) => void): Throttled<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let waiting: { value: T } | undefined;

  const next = () => {
    timer = undefined;
    if (waiting) push(waiting.value);
  };
  const push = (value: T) => {
    waiting = undefined;
    timer = setTimeout(next, ms);
    pass(value);
  };
  const throttled = (value: T) => {
    if (timer === undefined) push(value);
    else waiting = { value };
  };
  return Object.assign(throttled, {
    cancel() {
      clearTimeout(timer);
      timer = undefined;
      waiting = undefined;
    },
  });
}
