/*
 * Tests that a change of the screen's size is reported as landscape or portrait, and that
 * listening can be stopped. The fake Dimensions keeps the listener in turn, so the test can rotate
 * the phone itself.
 */
import { expect, it, vi } from "vitest";
// The phone half; the browser half ends in ".web.ts".
import { onOrientationChange } from "./screen.ts";

const turn = vi.hoisted(() => ({ listener: (_: object) => {}, stopped: false }));
vi.mock("react-native", () => ({
  Dimensions: {
    addEventListener: (_event: string, listener: (change: object) => void) => {
      turn.listener = listener;
      return {
        remove: () => {
          turn.stopped = true;
        },
      };
    },
  },
}));
vi.mock("react-native-safe-area-context", () => ({
  SafeAreaProvider: undefined,
  useSafeAreaInsets: undefined,
}));

it("reports when the phone is rotated", () => {
  const turns: boolean[] = [];
  const stop = onOrientationChange((isLandscape) => turns.push(isLandscape));
  turn.listener({ screen: { width: 800, height: 400 } });
  // Wider than high is landscape: 800 × 400 gives true, 400 × 800 false.
  turn.listener({ screen: { width: 400, height: 800 } });
  expect(turns).toEqual([true, false]);
  stop();
  expect(turn.stopped).toBe(true);
});
