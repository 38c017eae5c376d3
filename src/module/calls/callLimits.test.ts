/*
 * Runs CallLimiter against a fake clock and the browser's localStorage, and tells by the returned
 * message which limit has answered. Calls are mostly recorded directly with incrementCallCounts,
 * which checks no limit, so a test can fill one window without being held up by another. A restart
 * is played by creating a second limiter, which reads what the first one stored.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { CallLimiter } from "./callLimits";

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const DAY = 24 * 60 * MINUTE;
const SHORT = "您此次拨号与上一次的间隔稍短，为避免影响通话质量，确认要继续拨号吗？";
const SAME_NUMBER = "当前号码今日已累计拨打次数过多，为避免不必要的打扰，建议您明天再拨";
const PER_MINUTE = "当前拨号操作过于频繁，为保障通话稳定性，建议您稍等 1 分钟后再尝试拨号";
const PER_HALF_HOUR = "当前号码拨打次数过多，为避免频繁操作影响体验，建议您 30 分钟后再尝试拨号";
const PER_DAY = "当前号码今日已达拨打上限，为保障您的使用安全，建议您明天再继续尝试拨号";

/**
 * Nine in the morning of 11 May in local time, as months count from 0; 15 hours remain until the
 * day's counts end.
 */
const NINE = new Date(2026, 4, 11, 9).getTime();

beforeEach(() => {
  vi.useFakeTimers({ now: NINE });
  localStorage.clear();
});
afterEach(() => void vi.useRealTimers());

/**
 * Moves Date.now along with the timers, and lets pending promises such as a save go on in between.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
async function started(): Promise<CallLimiter> {
  const limits = new CallLimiter();
  await limits.init();
  return limits;
}
/** Calls `times` different numbers, `apart` milliseconds after each other. */
async function call(limits: CallLimiter, times: number, apart: number): Promise<void> {
  // The pause also follows the last call: 3 calls 6 seconds apart end 18 seconds after the start.
  for (let n = 0; n < times; n += 1) {
    // A random number for each call keeps the limit of 3 calls to one number out of the way.
    limits.incrementCallCounts(String(Math.random()));
    await pass(apart);
  }
}

it("asks if an attempt follows too soon after the last one that passed", async () => {
  const limits = await started();
  expect(limits.checkAllLimits("1")).toEqual({ pass: true, message: "" });
  // Exactly 5000 ms still counts as too soon; 5001 ms is enough.
  await pass(5 * SECOND);
  expect(limits.checkAllLimits("2")).toEqual({ pass: false, message: SHORT });
  // The refused attempt didn't start a new interval.
  await pass(1);
  expect(limits.checkAllLimits("2").pass).toBe(true);
});

it("asks before the fourth call to the very same number, until midnight", async () => {
  const limits = await started();
  for (let n = 0; n < 3; n += 1) limits.incrementCallCounts("138 1234 5678");
  // The interval is checked first, so its question hides that the number has also used up its 3
  // calls.
  expect(limits.checkAllLimits("138 1234 5678").message).toBe(SHORT);
  await pass(2 * MINUTE);
  expect(limits.checkAllLimits("138 1234 5678").message).toBe(SAME_NUMBER);
  // The refused attempt had passed the interval check and so started a new interval, which has to
  // run out first.
  await pass(6 * SECOND);
  // Counts are kept by the text as dialled, so without the spaces this is another number with 0
  // calls.
  expect(limits.checkAllLimits("13812345678").pass).toBe(true);
  // From 9:02:06 this leads to 23:32:06, still the same day; the next 30 minutes cross midnight.
  await pass(DAY - 9.5 * 60 * MINUTE);
  expect(limits.checkAllLimits("138 1234 5678").message).toBe(SAME_NUMBER);
  await pass(30 * MINUTE);
  expect(limits.checkAllLimits("138 1234 5678").pass).toBe(true);
});

it("counts in consecutive fixed windows", async () => {
  const limits = await started();
  // The calls fall at 40, 46 and 52 seconds, all in the window that ends at 9:01:00. Two seconds
  // after the check at 58 seconds the next window starts from 0, although the three calls are less
  // than a minute old.
  await pass(40 * SECOND);
  await call(limits, 3, 6 * SECOND);
  expect(limits.checkAllLimits("1").message).toBe(PER_MINUTE);
  await pass(2 * SECOND);
  expect(limits.checkQuotaLimit().isAllowed).toBe(true);

  // With the 3 calls before, these make 30 by 9:14:30, at no more than 2 a minute.
  await call(limits, 27, 30 * SECOND);
  expect(limits.checkQuotaLimit().message).toBe(PER_HALF_HOUR);
  await pass(30 * MINUTE);
  expect(limits.checkQuotaLimit().isAllowed).toBe(true);

  // 30 and 270 make the day's 300, while 90 seconds between calls keep both shorter windows below
  // their limits.
  await call(limits, 270, 90 * SECOND);
  expect(limits.checkQuotaLimit().message).toBe(PER_DAY);
  await pass(DAY);
  expect(limits.checkQuotaLimit().isAllowed).toBe(true);
});

it("keeps the day's counts over a restart, and the ends of the short windows", async () => {
  const before = await started();
  for (let n = 0; n < 3; n += 1) before.incrementCallCounts("1");
  await pass(50 * SECOND);

  const after = await started();
  expect(after.checkAllLimits("1").message).toBe(SAME_NUMBER);
  await call(after, 3, 0);
  expect(after.checkQuotaLimit().message).toBe(PER_MINUTE);
  // It is 9:01:00 now, the stored end of the first window; one begun at the restart would have
  // lasted until 9:01:50.
  await pass(10 * SECOND);
  expect(after.checkQuotaLimit().isAllowed).toBe(true);

  await pass(DAY);
  expect((await started()).checkAllLimits("1").pass).toBe(true);
});

// The texts fail at different points: "nonsense" doesn't parse, "null" throws when a property is
// read, and "[]" has no lastCallTime, which isn't a finite number.
it.each(["", "nonsense", "null", "[]", '{"callCounts":{"1":"x"}}'])(
  "starts from zero when %j is stored",
  async (text) => {
    localStorage.setItem("callLimitData", text);
    const limits = await started();
    expect(limits.checkAllLimits("1").pass).toBe(true);
    // The first periodic save comes after 30 seconds. Its lastCallTime is that of the attempt just
    // passed, though no call was counted.
    await pass(30 * SECOND);
    expect(JSON.parse(localStorage.getItem("callLimitData") ?? "")).toEqual({
      lastCallTime: NINE,
      callCounts: {},
      totalCallsInDay: 0,
      dayStartTime: new Date(2026, 4, 11).getTime(),
      minuteTimerTarget: NINE + MINUTE,
      thirtyMinuteTimerTarget: NINE + 30 * MINUTE,
      dayTimerTarget: new Date(2026, 4, 12).getTime(),
    });
  },
);

it("copes with a clock that is set back", async () => {
  const limits = await started();
  await call(limits, 3, 0);
  // The full minute window now ends more than a minute ahead, so it is begun anew, and the
  // negative interval since the last call is ignored.
  vi.setSystemTime(NINE - 5 * DAY);
  expect(limits.checkAllLimits("1").pass).toBe(true);
});
