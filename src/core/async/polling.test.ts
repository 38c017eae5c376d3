/*
 * Hands bindForegroundPolling a fake phone whose listeners the test keeps and calls itself, and
 * records the start, stop and onStop calls in order. The reports build on each other, so their
 * sequence matters.
 */
import { expect, it } from "vitest";
import { logLines } from "@/testing/logLines";
import type { AppStateName, NetworkState } from "../platform/types";
import { bindForegroundPolling } from "./polling";

it("polls only in the foreground and online", () => {
  const calls: string[] = [];
  let report = (_state: AppStateName) => {};
  let reportNetwork = (_state: NetworkState) => {};
  const phone = {
    currentAppState: (): AppStateName => "active",
    onAppStateChange: (listener: typeof report) => {
      report = listener;
      return () => {};
    },
    onNetworkChange: (listener: typeof reportNetwork) => {
      reportNetwork = listener;
      return () => {};
    },
  };
  const unbind = bindForegroundPolling(
    { start: () => calls.push("start"), stop: () => calls.push("stop") },
    () => calls.push("stopped"),
    phone,
  );
  const since = (act: () => void) => {
    calls.length = 0;
    act();
    return [...calls];
  };

  expect(calls).toEqual(["start"]);
  expect(since(() => report("active"))).toEqual([]);
  const network = (isConnected: boolean | null, isInternetReachable: boolean | null) => () =>
    reportNetwork({ isConnected, isInternetReachable });
  // Unknown values leave reachability as it was; a network report stops polling only with an
  // explicit false.
  expect(since(network(null, null))).toEqual([]);
  logLines();
  expect(since(network(true, false))).toEqual(["stop", "stopped"]);
  expect(logLines()).toEqual(["no polling: the phone reports no internet"]);
  expect(since(() => report("background"))).toEqual([]);
  // The network is back but the app is still in the background, so nothing starts until it becomes
  // active.
  expect(since(network(true, null))).toEqual([]);
  expect(since(() => report("active"))).toEqual(["start"]);
  expect(since(() => report("background"))).toEqual(["stop", "stopped"]);
  // Unbinding stops the poller even though it already stands still.
  expect(since(unbind)).toEqual(["stop", "stopped"]);
  // The fake unsubscribe does nothing, so this report still arrives and has to be ignored.
  expect(since(() => report("active"))).toEqual([]);
});
