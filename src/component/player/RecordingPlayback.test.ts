/*
 * Drives `RecordingPlayback` with a real `SharedPlayer` over fake voices, under fake timers.
 * Readiness requests stay pending until a test answers them, so presses and stops can be placed
 * before, between and after the answers. The voices record what the platform would be doing, and
 * `told` counts the messages about converting.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { AudioReport } from "@/core/platform/types";
import { isRecordingReady } from "./probe";
import { RecordingPlayback } from "./RecordingPlayback";
import { SharedPlayer } from "./sharedPlayer";

interface Voice {
  uri: string;
  state: "playing" | "paused" | "stopped";
  report(report: Partial<AudioReport>): void;
}

let voices: Voice[];
/**
 * Resolvers of the readiness requests, oldest first. Aborting a start doesn't remove its entry, so
 * a test must still answer it to reach the next one.
 */
let answers: ((ready: boolean) => void)[];
let told: number;
let player: SharedPlayer;

/** Answers the oldest pending request, and waits for what follows. */
async function answer(ready = true) {
  answers.shift()?.(ready);
  // Advancing by 0 ms lets the code after the awaited answer run.
  await vi.advanceTimersByTimeAsync(0);
}

/**
 * All records of a test share one player, as widgets do, which is what makes a takeover possible.
 */
const record = (uri: string, duration = 0) =>
  new RecordingPlayback(uri, duration, {
    player,
    isReady: () => new Promise((resolve) => answers.push(resolve)),
    onConverting: () => {
      told += 1;
    },
  });

beforeEach(() => {
  vi.useFakeTimers();
  voices = [];
  answers = [];
  told = 0;
  // A voice is created only when a recording really starts, so the length of `voices` counts the
  // starts.
  player = new SharedPlayer((uri, onReport) => {
    const voice: Voice = {
      uri,
      state: "playing",
      report: (report) =>
        onReport({ position: 0, length: 0, ended: false, failed: false, ...report }),
    };
    voices.push(voice);
    return {
      pause: () => {
        voice.state = "paused";
      },
      resume: () => {
        voice.state = "playing";
      },
      stop: () => {
        voice.state = "stopped";
      },
    };
  });
});

afterEach(() => {
  vi.useRealTimers();
});

test("three presses start, pause and resume; the end fills the bar and the next press starts anew", async () => {
  const a = record("a");
  a.press();
  expect(a.playing).toBe(true);
  await answer();
  voices[0]?.report({ position: 3000, length: 8000 });
  // 3000 of 8000 ms is 37.5%; the total was 0 and is taken from the report.
  expect([a.position, a.total, a.progress]).toEqual([3000, 8000, "37.50%"]);

  a.press();
  expect([a.playing, a.paused, voices[0]?.state]).toEqual([false, true, "paused"]);
  a.press();
  // Still one voice: the press resumed it and didn't create another.
  expect([a.playing, voices[0]?.state, voices.length]).toEqual([true, "playing", 1]);

  // Reports come in a burst: the last one still arrives.
  voices[0]?.report({ position: 7990, length: 8000 });
  voices[0]?.report({ position: 8000, length: 8000, ended: true });
  // Longer than the 10 ms within which reports are held back, so the final one has been applied.
  await vi.advanceTimersByTimeAsync(20);
  expect([a.playing, a.paused, a.progress]).toEqual([false, false, "100%"]);

  a.press();
  expect([a.progress, a.position]).toEqual(["0%", 0]);
  await answer();
  expect(voices.map((voice) => voice.state)).toEqual(["stopped", "playing"]);
});

test("a recording that is still being converted says so and doesn't play", async () => {
  const a = record("a");
  a.press();
  await answer(false);
  expect([a.playing, told, voices.length]).toEqual([false, 1, 0]);
});

test("a start that was stopped or paused never plays, and resuming starts it again", async () => {
  const a = record("a");
  a.press();
  a.stop();
  await answer();
  expect(voices).toEqual([]);

  // The second press pauses before the answer. The late "not ready" must then neither show a
  // message nor end the pause.
  a.press();
  a.press();
  await answer(false);
  expect([a.paused, told, voices.length]).toEqual([true, 0, 0]);
  a.press();
  await answer();
  expect([a.playing, voices.length]).toEqual([true, 1]);
});

test("only the widget that plays can stop the player, and a newer one takes it over", async () => {
  const [a, b, slow] = [record("a"), record("b"), record("slow")];
  a.press();
  await answer();
  // `b` doesn't hold the player, so its stop must not touch the sound of `a`.
  b.stop();
  expect([a.playing, voices[0]?.state]).toEqual([true, "playing"]);

  slow.press();
  b.press();
  expect([a.playing, slow.playing, b.playing]).toEqual([false, false, true]);
  // The first answer goes to `slow`, whose start was aborted when `b` took over; only the second
  // leads to a voice.
  await answer();
  await answer();
  expect(voices.map((voice) => `${voice.uri} ${voice.state}`)).toEqual(["a stopped", "b playing"]);
});

test("a recording that can't be played goes back to idle", async () => {
  const a = record("a", 5000);
  a.press();
  await answer();
  voices[0]?.report({ failed: true });
  // The length given at the start remains, since the failed report is dropped before its length is
  // read.
  expect([a.playing, a.total, voices[0]?.state]).toEqual([false, 5000, "stopped"]);
});

// The address is the one where the request ended. An .mpeg ending means not ready, in either case
// and with a query behind it.
test.each([
  ["https://files/a.mp3", 200, true],
  ["https://files/a.MPEG?token=1", 200, false],
  ["https://files/a.mpeg", 200, false],
  ["https://files/a.mp3", 404, false],
])("a probe that ends at %s with %i: ready %s", async (url, status, ready) => {
  const request = async () => ({ ok: status === 200, url }) as Response;
  const { signal } = new AbortController();
  expect(await isRecordingReady("https://docs/1", signal, request)).toBe(ready);
  // A lost connection must give false, not a rejection.
  const lost = async () => Promise.reject(new TypeError("Network request failed"));
  expect(await isRecordingReady("https://docs/1", signal, lost)).toBe(false);
});
