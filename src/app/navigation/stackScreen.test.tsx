/*
 * Renders a screen that begins anew daily under a faked date and counts how often the component
 * inside it mounts. The navigation library's focus hook is replaced, so the test itself plays
 * arriving, leaving and the app's return to the front. The steps build on each other: one date and
 * one counter run through the whole test.
 */
import { act, render } from "@testing-library/react";
import { useState } from "react";
import { afterEach, expect, it, vi } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { SessionRelayCoordinator } from "@/session/relay";
import { stackScreen } from "./stackScreen";

const screen = vi.hoisted(() => ({ focus: (): (() => void) | undefined => undefined }));
vi.mock("@react-navigation/native", () => ({
  useFocusEffect(effect: typeof screen.focus) {
    // Kept, not run: the test calls it to give the screen focus and gets the cleanup back, which
    // is what leaving runs.
    screen.focus = effect;
  },
}));
afterEach(() => void vi.useRealTimers());

let openings = 0;
function Report() {
  // A state initialiser runs once per mount, so this counts mounts and not renders.
  useState(() => {
    openings += 1;
  });
  return null;
}

it("a report starts afresh when the user returns to it on another day, and only then", async () => {
  vi.useFakeTimers({ now: new Date("2026-12-31T23:50:00"), toFake: ["Date"] });
  const { component: Screen } = stackScreen({
    name: "InsightScreen",
    load: async () => Report,
    beginsAnewDaily: true,
  });
  await act(async () => render(<Screen />));
  let leave: (() => void) | undefined;
  const come = () =>
    act(async () => {
      leave = screen.focus();
    });
  const comeToFront = () => act(async () => workPhone.emit("appState", "active"));

  await come();
  await comeToFront();
  vi.setSystemTime(new Date("2027-01-01T00:10:00"));
  // Leaving removes the listener, so the next return to the front changes nothing although the day
  // is new.
  leave?.();
  await comeToFront();
  expect(openings).toBe(1);
  await come();
  expect(openings).toBe(2);

  vi.setSystemTime(new Date("2027-01-02T08:30:00"));
  let endRelay = () => {};
  const relay = new Promise<void>((end) => {
    endRelay = end;
  });
  // The check waits for this promise: the count stays at 2 until the relay ends, then the new day
  // mounts a third report.
  vi.spyOn(SessionRelayCoordinator, "settled").mockReturnValueOnce(relay);
  await comeToFront();
  expect(openings).toBe(2);
  await act(async () => endRelay());
  expect(openings).toBe(3);
});
