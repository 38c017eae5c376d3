/*
 * Drives onReturnToApp with emitted app states and a shifted clock, while a mocked settled() holds
 * each long return until learnSession releases it.
 */
import { expect, test, vi } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { SessionRelayCoordinator } from "./relay";
import { onReturnToApp } from "./returnToApp";

test("renews after a long absence, once the session is known, until it has succeeded", async () => {
  const renew = vi.fn();
  const waiting: (() => void)[] = [];
  vi.spyOn(SessionRelayCoordinator, "settled").mockImplementation(
    () => new Promise((resolve) => void waiting.push(resolve)),
  );
  const learnSession = async () => {
    for (const resolve of waiting.splice(0)) resolve();
    await new Promise(setImmediate);
  };
  const comeBackAfter = (ms: number) => {
    workPhone.emit("appState", "background");
    vi.setSystemTime(Date.now() + ms);
    workPhone.emit("appState", "active");
  };
  const stop = onReturnToApp(renew);
  comeBackAfter(599_000);
  workPhone.emit("appState", "active");
  expect(SessionRelayCoordinator.settled).not.toHaveBeenCalled();

  comeBackAfter(600_000);
  // Leaving during the wait suppresses renew but keeps the first departure time.
  workPhone.emit("appState", "background");
  await learnSession();
  expect(renew).not.toHaveBeenCalled();

  renew.mockResolvedValueOnce(false);
  // The first two returns still count from that departure, since renew answered false once; the
  // second succeeds, so the third sees only one second away.
  for (const calls of [1, 2, 2]) {
    comeBackAfter(1000);
    await learnSession();
    expect(renew).toHaveBeenCalledTimes(calls);
  }

  comeBackAfter(600_000);
  stop();
  await learnSession();
  expect(renew).toHaveBeenCalledTimes(2);
});
