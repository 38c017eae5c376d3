/*
 * Runs the portrait poller against a real detail store, with fake timers, a scripted read and a
 * login that can be switched off. The polling helper loads the store, starts the poller and
 * records when each read began; the tests then move the clock and compare those seconds and the
 * state left in the store.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { getContactPortrait, PortraitRead } from "@/session/api/bff/portrait";
import { WxFriendDetailStore } from "../WxFriendDetailStore";
import { portraitPollerFor } from "./portraitPollerFor";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const answer = (generationState: string) => ({
  data: { visible: true, portrait: { generationState } } as PortraitRead,
});
const after = <T>(ms: number, value: T) =>
  new Promise<T>((resolve) => setTimeout(resolve, ms, value));

/** Gives these outcomes in turn, the last one for ever, and notes the second of each read. */
async function polling(...outcomes: (object | (() => Promise<unknown>))[]) {
  // IDLE is in none of the scripted answers, so a test that still sees it knows that no answer was
  // applied.
  const data = { portrait: { generationState: "IDLE" } };
  const store = new WxFriendDetailStore(42, async () => ({ data }));
  // The record must be loaded before the start, because the poller clears and stops when an answer
  // finds no detail.
  await store.loadDetail();
  const begun = Date.now();
  const seconds: number[] = [];
  const login = { isPresent: true };
  const read = async () => {
    // The length before the push is the index of this read: the first takes outcome 0, and reads
    // past the end repeat the last.
    const next = outcomes[seconds.length] ?? outcomes.at(-1);
    seconds.push((Date.now() - begun) / 1000);
    if (next instanceof Error) throw next;
    return typeof next === "function" ? next() : next;
  };
  const poller = portraitPollerFor(
    store,
    { sessionId: "s", phoneSn: "SN", staffId: "1" },
    { read: read as typeof getContactPortrait, isPresent: () => login.isPresent },
  );
  poller.start();
  return { poller, seconds, login, shown: () => store.detail?.portrait?.generationState };
}

it("reads often while a portrait is made, and ever more slowly after failures", async () => {
  const lost = new Error("网络未连接");
  const failures = [lost, lost, lost, lost];
  const run = await polling(
    answer("RUNNING"),
    answer("SUCCEEDED"),
    ...failures,
    answer("FAILED"),
    lost,
  );
  await vi.advanceTimersByTimeAsync(100_000);
  expect(run.shown()).toBe("SUCCEEDED");
  // The poller is still active, so this start must change nothing; a second chain of reads would
  // add extra seconds to the list.
  run.poller.start();
  await vi.advanceTimersByTimeAsync(170_000);
  // RUNNING waits 10 s and SUCCEEDED 30 s, which gives 10 and 40. The four failures then wait 20,
  // 40, 60 and 60 s, as 80 and 160 are capped. The answer FAILED at 220 is no failed read: it
  // waits 30 s and resets the count, so the next failure waits 20 s again.
  expect(run.seconds).toEqual([0, 10, 40, 60, 100, 160, 220, 250, 270]);
});

it("follows a stop and start during a read with one new read, after the old one", async () => {
  const slow = (state: string) => () => after(5000, answer(state));
  const { poller, seconds, shown } = await polling(slow("FAILED"), slow("SUCCEEDED"));
  // Twice, to show that several restarts during one read still lead to a single new read.
  for (const _ of [1, 2]) {
    poller.stop();
    poller.start();
  }
  await vi.advanceTimersByTimeAsync(6000);
  // The first read ended at 5 s with FAILED, but it belongs to an earlier generation and is
  // dropped.
  expect(shown()).toBe("IDLE");
  await vi.advanceTimersByTimeAsync(34_000);
  // The second read runs from 5 to 10 s, and the idle wait of 30 s starts at its end, hence 40.
  expect(seconds).toEqual([0, 5, 40]);
});

it.each([
  ["isn't visible", { data: { visible: false, portrait: null } }],
  ["is revoked", new Error("CONSOLE_PHONE_BINDING_INVALID")],
])("clears a portrait that %s, and stops", async (_name, outcome) => {
  const { seconds, shown } = await polling(outcome);
  await vi.advanceTimersByTimeAsync(600_000);
  expect([seconds, shown()]).toEqual([[0], undefined]);
});

it.each([
  ["while a read runs", 1000],
  ["between two reads", 6000],
])("shows and sends nothing when the login changes %s", async (_name, ms) => {
  const { seconds, shown, login } = await polling(() => after(5000, answer("RUNNING")));
  await vi.advanceTimersByTimeAsync(ms);
  login.isPresent = false;
  // In the first case the answer arrives at 5 s and is refused. In the second it was applied at 5
  // s, and the next turn at 15 s fails the login check before the scripted read is called, so no
  // second is noted.
  await vi.advanceTimersByTimeAsync(ms < 5000 ? 4000 : 600_000);
  expect([seconds, shown()]).toEqual([[0], undefined]);
});
