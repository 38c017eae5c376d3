/*
 * Runs the native module against a mocked `AppState`, whose current state and listener calls are
 * in the test's hands.
 */
import { expect, it, vi } from "vitest";
import { currentAppState, onAppStateChange } from "./appState.ts";

/**
 * Vitest moves `vi.mock` above the imports, so the object its factory uses has to be hoisted as
 * well.
 */
const phone = vi.hoisted(() => {
  const remove = vi.fn();
  const addEventListener = vi.fn((_event: string, _listener: (state: string) => void) => ({
    remove,
  }));
  return { currentState: null as string | null, addEventListener, remove };
});
vi.mock("react-native", () => ({ AppState: phone }));

it("reports the phone's states, and `active` before the first one", () => {
  // `currentState` is still null here, which `named` turns into `active`.
  expect(currentAppState()).toBe("active");
  phone.currentState = "background";
  expect(currentAppState()).toBe("background");

  const states: string[] = [];
  const stop = onAppStateChange((state) => states.push(state));
  for (const state of ["inactive", "background", "active"]) {
    // Calls the listener that `onAppStateChange` registered, the second argument of the first
    // call.
    phone.addEventListener.mock.calls[0]?.[1](state);
  }
  expect(states).toEqual(["inactive", "background", "active"]);
  stop();
  expect(phone.remove).toHaveBeenCalled();
});
