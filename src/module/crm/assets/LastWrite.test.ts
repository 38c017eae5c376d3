/*
 * Checks when a write may run again: the mocked `send` rejects once and then succeeds, and the
 * third run must not reach it, hence two calls in all.
 */
import { expect, it, vi } from "vitest";
import { LastWrite } from "./LastWrite";

it("may be tried again after a failure, but not after a success that closed no screen", async () => {
  const write = new LastWrite();
  const send = vi.fn<() => Promise<void>>().mockRejectedValueOnce(new Error("网络异常"));
  await write.run({ send, failed: () => {} });
  expect(write.isDead).toBe(false);

  await write.run({ send });
  await write.run({ send });
  expect(write.isDead).toBe(true);
  expect(send).toHaveBeenCalledTimes(2);
});
