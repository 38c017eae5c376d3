/*
 * Checks that a write failing in the browser's storage reaches the caller as a rejection with a
 * readable message and the original error as `cause`.
 */
import { expect, it, vi } from "vitest";
import { deviceStorage } from "./storage";

it("tells the user that the phone is full", async () => {
  const full = new Error("database or disk is full (code 13 SQLITE_FULL)");
  vi.stubGlobal("localStorage", {
    setItem() {
      throw full;
    },
  });
  const writing = deviceStorage.setItem("key", "value");
  await expect(writing).rejects.toMatchObject({
    message: "内容未能保存到手机，请检查存储空间后重试",
    cause: full,
  });
  vi.unstubAllGlobals();
});
