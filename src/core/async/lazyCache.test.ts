/*
 * Exercises lazyLoadRequest against appStorage under one key: the stored answer comes first, the
 * fetch then refreshes it, and a failed fetch matters only while storage has nothing.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { appStorage } from "../storage/appStorage";
import { clearLazyCache, LazyConst, lazyLoadRequest } from "./lazyCache";

const key = LazyConst.PRICE_LIST;

// An entry left by the test before would be handed over at once, so the first fetch would no
// longer be awaited.
beforeEach(() => appStorage.remove({ key }));

it("waits for the first answer and afterwards shows the stored one first", async () => {
  const received: unknown[] = [];
  const receive = (data: unknown) => void received.push(data);
  await lazyLoadRequest(async () => "first", key, receive);
  expect(received).toEqual(["first"]);

  let answer = (_data: string) => {};
  // The request completes although this fetch is still pending, because the stored answer is
  // enough.
  await lazyLoadRequest(() => new Promise<string>((resolve) => (answer = resolve)), key, receive);
  expect(received).toEqual(["first", "first"]);
  answer("second");
  await vi.waitFor(() => expect(received).toEqual(["first", "first", "second"]));

  await lazyLoadRequest(() => Promise.reject(new Error("offline")), key, receive);
  expect(received.at(-1)).toBe("second");
});

it("fails only when there is nothing to show", async () => {
  const offline = () => Promise.reject(new Error("offline"));
  await expect(lazyLoadRequest(offline, key, () => {})).rejects.toThrow("offline");
  clearLazyCache();
  const receive = vi.fn();
  await lazyLoadRequest(offline, key, receive);
  expect(receive).toHaveBeenCalledWith("");
});
