import { expect, it, vi } from "vitest";
// The phone half; the browser half has another ending.
import { onOrientationChange, screenInsets, statusBarHeight } from "./screen.ts";

const turn = vi.hoisted(() => ({ listener: (_: object) => {}, stopped: false }));
vi.mock("react-native", () => ({
  StatusBar: { currentHeight: 27 },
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
  initialWindowMetrics: { insets: { top: 27, bottom: 48, left: 0, right: 0 } },
}));

it("tells what the phone's own bars cover, and when it is turned", () => {
  expect([screenInsets(), statusBarHeight()]).toEqual([{ top: 27, bottom: 48 }, 27]);
  const turns: boolean[] = [];
  const stop = onOrientationChange((isLandscape) => turns.push(isLandscape));
  turn.listener({ screen: { width: 800, height: 400 } });
  turn.listener({ screen: { width: 400, height: 800 } });
  expect(turns).toEqual([true, false]);
  stop();
  expect(turn.stopped).toBe(true);
});
