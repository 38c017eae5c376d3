/** What is kept of the call limits across restarts; times in milliseconds since 1970. */
export interface CallLimitData {
  lastCallTime: number;
  callCounts: Record<string, number>;
  totalCallsInDay: number;
  /** The day to which the counts belong. */
  dayStartTime: number;
  minuteTimerTarget: number;
  thirtyMinuteTimerTarget: number;
  dayTimerTarget: number;
}

/** The stored counters; nothing when there are none or when they can't be read. */
export function readCallLimitData(text: string | null): CallLimitData | undefined {
  if (!text) return undefined;
  try {
    const stored = JSON.parse(text);
    const data: CallLimitData = {
      lastCallTime: stored.lastCallTime,
      callCounts: { ...stored.callCounts },
      totalCallsInDay: stored.totalCallsInDay,
      dayStartTime: stored.dayStartTime,
      minuteTimerTarget: stored.minuteTimerTarget ?? 0,
      thirtyMinuteTimerTarget: stored.thirtyMinuteTimerTarget ?? 0,
      dayTimerTarget: stored.dayTimerTarget ?? 0,
    };
    const { callCounts, ...others } = data;
    const numbers = [...Object.values(callCounts), ...Object.values(others)];
    return numbers.every(Number.isFinite) ? data : undefined;
  } catch {
    return undefined;
  }
}
