/*
 * Checks which call states reach a listener and who that listener is when starts and stops
 * overlap. The manager is one shared object, so each test ends by stopping it.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { CallStateListenerManager as states } from "./callStates";

const change = (state: unknown) => workPhone.emit("callStateChanged", state);

beforeEach(() => workPhone.answer("Permissions", "request", "granted"));
afterEach(() => states.stopListener());

it("passes on the known states until it is stopped", async () => {
  const listener = vi.fn();
  expect(await states.startListener(listener)).toBe(true);
  // The comparison is exact: "ringing" in small letters and undefined are dropped.
  for (const state of ["RINGING", "ringing", undefined, "MISSED_CALL"]) change(state);
  states.stopListener();
  change("IDLE");
  expect(listener.mock.calls).toEqual([["RINGING"], ["MISSED_CALL"]]);
});

it("a second start takes over, and a stop during a start wins", async () => {
  const [first, second, third] = [vi.fn(), vi.fn(), vi.fn()];
  await states.startListener(first);
  // The subscription to the phone is kept and just the listener is swapped, so one event arrives
  // once.
  await states.startListener(second);
  change("RINGING");
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([0, 1]);

  const starting = states.startListener(third);
  // The start is still waiting for the permission; when it goes on, it finds its listener gone and
  // gives up.
  states.stopListener();
  expect(await starting).toBe(false);
  change("RINGING");
  expect(third).not.toHaveBeenCalled();
});

it("returns false if it can't listen", async () => {
  workPhone.answer("Permissions", "request", "denied");
  expect(await states.startListener(vi.fn())).toBe(false);
  workPhone.answer("Permissions", "request", "granted");
  workPhone.answer("CallStateModule", "startListener", new Error("busy"));
  expect(await states.startListener(vi.fn())).toBe(false);
  // Comes last because the module isn't put back.
  workPhone.remove("CallStateModule");
  expect(await states.startListener(vi.fn())).toBe(false);
});
