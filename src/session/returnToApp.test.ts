import { expect, test, vi } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { SessionRelayCoordinator } from "./relay";
import { onReturnToApp } from "./returnToApp";

test("renews after a long absence, once the session is known, and not after the focus has gone", async () => {
  const renew = vi.fn();
  let learnSession = () => {};
  vi.spyOn(SessionRelayCoordinator, "settled").mockImplementation(
    () => new Promise((resolve) => (learnSession = resolve)),
  );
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
  expect(renew).not.toHaveBeenCalled();
  learnSession();
  await vi.waitFor(() => expect(renew).toHaveBeenCalledOnce());

  comeBackAfter(600_000);
  stop();
  learnSession();
  await Promise.resolve();
  expect(renew).toHaveBeenCalledOnce();
});
