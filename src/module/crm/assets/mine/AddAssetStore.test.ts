/*
 * Checks the order of the form's messages, and what the store does when answers come late or fail.
 * The store tests run against a local app whose server can be told to fail and records its
 * requests. Several of them start a call without awaiting it, interrupt it, and only then await
 * it, so the order of those lines is the test itself.
 */
import { expect, it, vi } from "vitest";
import { showActionSheetWithOptions } from "@/component/overlay/ActionSheet";
import { toast } from "@/core/look/toast";
import { startLocalApp } from "@/testing/localApp";
import { storeAvatar } from "../../../../../server/world/documents";
import { EAccountType } from "../enums";
import { AddAssetStore } from "./AddAssetStore";
import { firstProblem, type NewAsset } from "./newAsset";

// Without a factory the module's functions become spies that return undefined, so no sheet opens
// but its options are recorded.
vi.mock("@/component/overlay/ActionSheet");
vi.mock("@/core/platform/keyboard");
// Answers the question with yes at once, so confirm() goes straight on to the save.
vi.mock("../fields/questions", () => ({ askIfCorrect: (save: () => void) => save() }));

it("names what is missing in a fixed order", () => {
  // The steps build on each other: each adds fields to the same asset, which settles the problem
  // before it and brings up the next. The switch to WX makes "云禾" fail, since that kind needs a
  // phone number there.
  const steps: [Partial<NewAsset>, string | undefined][] = [
    [{ assetNumber: " ", authenticated: 1 }, "请输入账号"],
    [{ assetNumber: "云禾" }, "请填写认证人"],
    [{ authenticated: 0, friendsNum: "-3" }, "粉丝数必须为正整数"],
    [{ friendsNum: "0" }, "请填上传截图"],
    [{ friendsNumPic: "7" }, "请填写正确的注册手机号"],
    [{ bindMobile: "13800000001", sourceId: 0, sourceName: "其他" }, "请选择平台"],
    [{ sourceId: 2 }, undefined],
    [{ assetType: EAccountType.WX, friendsNum: "" }, "请输入正确的注册手机号"],
    [{ assetNumber: "13800000001" }, "好友数必须为正整数"],
  ];
  const asset: NewAsset = { assetType: EAccountType.ACCOUNT_SOURCE };
  for (const [more, problem] of steps)
    expect(firstProblem(Object.assign(asset, more))).toBe(problem);
});

it("keeps a picture whose count can't be read, and counts 0 once it is removed", async () => {
  await startLocalApp();
  const store = new AddAssetStore(EAccountType.WX);
  store.change({ friendsNum: "9" });
  // The "9" was typed and no reading has set a count yet, so it outlives the failure.
  await store.setScreenshot("unknown");
  expect(store.form).toEqual({ assetType: 2, friendsNum: "9", friendsNumPic: "unknown" });
  expect(toast.current?.text).toBe("解析好友数/粉丝数失败，请手动输入");
  await store.setScreenshot("");
  expect(store.form).toEqual({ assetType: 2, friendsNum: "0", friendsNumPic: "" });
  // The "0" came from removing the picture, not from typing, so this failure empties it.
  await store.setScreenshot("unknown");
  expect(store.form.friendsNum).toBe("");
});

it("retries loading the platforms, but offers none if the dialog has closed meanwhile", async () => {
  const server = await startLocalApp();
  server.fault("tq-brivo-dict-getPlatformDictList", { envelope: { code: -1 } });
  const store = new AddAssetStore(EAccountType.ACCOUNT_SOURCE);
  await store.open();
  const choosing = store.choosePlatform();
  // Runs before the platforms have arrived, as choosePlatform() wasn't awaited.
  store.dispose();
  await choosing;
  expect(showActionSheetWithOptions).not.toHaveBeenCalled();
  await store.choosePlatform();
  // The fallbacks let a missing call fail at the expectation below instead of throwing here.
  const { options = [] } = vi.mocked(showActionSheetWithOptions).mock.lastCall?.[0] ?? {};
  expect(options).toContain("直播间");
});

it.each([
  ["its picture was removed", (store: AddAssetStore) => store.setScreenshot("")],
  ["the dialog was closed", (store: AddAssetStore) => store.dispose()],
])("drops a reading when %s", async (_when, interrupt) => {
  const { world } = await startLocalApp();
  const store = new AddAssetStore(EAccountType.WX);
  const reading = store.setScreenshot(storeAvatar(world, 0));
  await interrupt(store);
  // Holding the reference is enough, because the store replaces its form and doesn't change it in
  // place.
  const before = store.form;
  await reading;
  expect(store.form).toEqual(before);
});

it("saves once, and doesn't close a dialog that was opened later", async () => {
  const { world, requests } = await startLocalApp();
  const store = new AddAssetStore(EAccountType.WX);
  const owner = { onDismiss: vi.fn(), onAddSuccessCallback: vi.fn() };
  store.change({
    assetNumber: "13700000001",
    friendsNum: "9",
    friendsNumPic: storeAvatar(world, 0),
  });
  store.confirm(owner);
  // Comes while the first save is still running and must not send a second request.
  store.confirm(owner);
  store.dispose();
  // The callback follows the success toast by a second, so the default wait of one second would be
  // too short.
  await vi.waitFor(() => expect(owner.onAddSuccessCallback).toHaveBeenCalled(), 10_000);
  expect(owner.onDismiss).not.toHaveBeenCalled();
  expect(requests.filter(({ path }) => path.endsWith("addAsset"))).toHaveLength(1);
}, 15_000);
