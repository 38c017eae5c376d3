import { describe, expect, it, vi } from "vitest";
import { logLines } from "@/testing/logLines";
import { workPhone } from "../platform/workPhone.web";
import {
  getMomentsNativeCapabilities,
  openMomentsWechatApp,
  savePurchasedImages,
  shareMomentsOpenSdk,
  subscribeMomentsShareCallback,
} from "./momentsShare";
import { shareSvc } from "./shareSvc";

/**
 * Two paths, so a complete album answer needs exactly the indexes 0 and 1.
 */
const request = {
  clientEventId: "e1",
  materialType: "IMAGES" as const,
  content: "新款",
  mediaPaths: ["/a.jpg", "/b.jpg"],
  mimeTypes: ["image/jpeg", "image/jpeg"],
};
const answer = (method: string, value: unknown) =>
  workPhone.answer("MomentsShareModule", method, value);

describe("the Moments bridge", () => {
  it("accepts only exact answers", async () => {
    // The text "true" isn't the boolean and counts as false; an empty version is left out
    // altogether.
    answer("getCapabilities", { directTimeline: "true", openSdk: true, wechatVersion: "" });
    const capabilities = await getMomentsNativeCapabilities();
    expect(capabilities).toMatchObject({ directTimeline: false, openSdk: true });
    expect(capabilities).not.toHaveProperty("wechatVersion");

    const good = { route: "OPEN_SDK", result: "CANCELLED", fallbackUsed: false };
    // Optional fields with unusable values, and unknown ones, are dropped without failing the
    // share. A wrong route, result or `fallbackUsed` makes it fail, as the loop below shows.
    answer("shareOpenSdk", { ...good, preparedMediaCount: -1, errorCode: "", other: 1 });
    expect(await shareMomentsOpenSdk(request)).toEqual(good);
    for (const bad of [{ ...good, result: "DONE" }, { ...good, fallbackUsed: 1 }, null]) {
      answer("shareOpenSdk", bad);
      const shared = shareMomentsOpenSdk(request);
      await expect(shared).rejects.toThrow("moments_native_share_result_invalid");
    }
  });

  it("logs the phone's reason for a failed share", async () => {
    const reason = { errorCode: "WECHAT_BUSY", result: "FAILED_RECOVERABLE" };
    answer("shareOpenSdk", { route: "OPEN_SDK", fallbackUsed: false, ...reason });
    // Reads off earlier lines, so that the check below sees only those of this share.
    logLines();
    await shareMomentsOpenSdk(request);
    expect(logLines()).toEqual(["moments share: WECHAT_BUSY"]);
  });

  const item = (index: number, status = "SAVED") => ({ index, status });
  // The order of items is free and a failed image is still a complete answer. The others fail in
  // turn for: index 0 twice, a count of 2 with one saved, index 2 out of range, one item for two
  // paths, and an unknown status.
  it.each([
    [{ items: [item(1), item(0, "FAILED")], savedCount: 1 }, true],
    [{ items: [item(0), item(0)], savedCount: 2 }, false],
    [{ items: [item(0), item(1, "FAILED")], savedCount: 2 }, false],
    [{ items: [item(0), item(2)], savedCount: 2 }, false],
    [{ items: [item(0)], savedCount: 1 }, false],
    [{ items: [item(0), item(1, "MAYBE")], savedCount: 1 }, false],
  ])("checks what arrived in the album: %j", async (saved, good) => {
    answer("savePurchasedImages", saved);
    const result = savePurchasedImages(request);
    if (good) expect(await result).toEqual(saved);
    else await expect(result).rejects.toThrow("图片保存结果不完整，请核实相册后重试");
  });

  it("reports how shares ended, until unsubscribed", () => {
    const listener = vi.fn();
    const stop = subscribeMomentsShareCallback(listener);
    const event = { clientEventId: "e1", result: "CANCELLED", more: 1 };
    workPhone.emit("MomentsShareCallback", event);
    // A valid result of a share, but not one that the callback may report, so the listener isn't
    // called; nor is it for an empty payload.
    workPhone.emit("MomentsShareCallback", { ...event, result: "FALLBACK_PREPARED" });
    workPhone.emit("MomentsShareCallback", null);
    stop();
    workPhone.emit("MomentsShareCallback", event);
    // Only the first event arrived, and with its extra field: the payload is passed on as it came.
    expect(listener.mock.calls).toEqual([[event]]);
  });

  it("copes with a phone without the module", async () => {
    workPhone.remove("MomentsShareModule");
    // Exactly five values also shows that no `wechatVersion` is present.
    expect(Object.values(await getMomentsNativeCapabilities())).toEqual(Array(5).fill(false));
    expect(await openMomentsWechatApp()).toBe(false);
    await expect(shareMomentsOpenSdk(request)).rejects.toThrow("moments_native_share_unavailable");
    const saved = savePurchasedImages(request);
    await expect(saved).rejects.toThrow("图片保存暂不可用，请更新工作机应用");
  });
});

it("the share board offers its own targets and calls back without arguments", async () => {
  const callback = vi.fn();
  shareSvc.shareBoard({ text: "t", img: "i", url: "u", title: "标题" }, callback);
  expect(workPhone.calls.at(-1)).toMatchObject({
    method: "shareboard",
    args: ["t", "i", "u", "标题", [2, 3, 0, 4], expect.any(Function)],
  });
  // One call with an empty argument list: whatever the native side passes to its callback doesn't
  // reach the caller.
  expect(callback.mock.calls).toEqual([[]]);
});
