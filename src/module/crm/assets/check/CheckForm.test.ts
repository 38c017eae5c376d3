/*
 * Drives the check form against a local server and looks at what the form allows, what it sends
 * and what it does with late or useless screenshot readings. Each test gets a new server, staff
 * member, form and picture. Tests that depend on timing hold an answer back on the server, change
 * the form meanwhile, and then release it.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { showActionSheetWithOptions } from "@/component/overlay/ActionSheet";
import { toast } from "@/core/look/toast";
import { raiseLoginCount } from "@/core/storage/login";
import { startLocalApp } from "@/testing/localApp";
import type { Backend } from "../../../../../server/backend";
import { countsIn } from "../../../../../server/world/assets/assets";
import { checkOf, checkRows, setCheckKinds } from "../../../../../server/world/assets/check";
import { storeAvatar } from "../../../../../server/world/documents";
import { deviceOf, PHONES } from "../../../../../server/world/sessions";
import { EAccountType } from "../enums";
import { CheckForm } from "./CheckForm";
import type { CheckRow } from "./rows";

// No sheet is drawn; the test for platforms calls the callback that the mock was given.
vi.mock("@/component/overlay/ActionSheet");
vi.mock("@/core/platform/keyboard");

const CONFIG = "tq-brivo-digitalAsset-checkConfig-getConfig";
const DETAIL = "tq-brivo-digitalAsset-check-detail";
const READING = "tq-brivo-ocr-parseAccount";
const PLATFORMS = "tq-brivo-dict-getPlatformDictList";
const WX = "weChatNumbers";

let server: Backend;
let me: number;
let form: CheckForm;
let picture: string;

// The server comes first, since the staff member, the form and the picture are all taken from its
// world. The toast outlives a test, so an earlier message is cleared here.
beforeEach(async () => {
  server = await startLocalApp();
  me = deviceOf(server.world, PHONES.first).staffId;
  form = new CheckForm(checkOf(server.world, me));
  picture = storeAvatar(server.world, 0);
  toast.show("");
});

/**
 * The answer counts as a success, with code 0, whatever its data, so a test can see how the form
 * copes with unusable content.
 */
const answerWith = (path: string, data: unknown) =>
  server.fault(path, { envelope: { code: 0, data } });
/**
 * New rows are added at the end. What is returned is the row in the store itself, so later changes
 * by the form can be seen on it.
 */
function addAccount(): CheckRow {
  form.store.addItem(EAccountType.WX);
  return form.store.weChatNumbers.at(-1) ?? {};
}

// An answer that can't be read must not look like an empty check, or the user could submit nothing
// in place of rows that exist.
it.each([
  [CONFIG, { cycleId: 1 }],
  [DETAIL, null],
  [DETAIL, { rows: "none" }],
])(
  "can't be submitted after %s gave %o, but can when it really has no rows",
  async (path, data) => {
    answerWith(path, data);
    await form.load();
    expect([form.hasFailed, form.canSubmit]).toEqual([true, false]);
    expect(toast.current?.text).toBe("数据加载失败，请重试");

    // The list itself can be read and merely holds no row of a known kind, so this is an empty
    // check and no failure.
    answerWith(DETAIL, { rows: [{ accountType: 9 }, null] });
    await form.load();
    expect([form.hasFailed, form.canSubmit]).toEqual([false, true]);
  },
);

it("asks for new screenshots only of the kinds being checked, and sends other rows unchanged", async () => {
  // Full of values that the form wouldn't produce: a null number, a numeric picture, a fraction
  // and an extra field. All have to come back exactly as they were.
  const odd = { id: 3, accountType: 3, accountNumber: null, picId: 12, friendsNum: 1.5, own: [1] };
  const account = { id: 2, accountType: 2, accountNumber: "13800000001", picId: "old", own: null };
  // Only this kind is checked, so the WeChat row loses its old picture and blocks the form until
  // it has a new one, while the other row keeps picture 12.
  setCheckKinds(server.world, [EAccountType.WX]);
  answerWith(DETAIL, { rows: [odd, account] });
  await form.load();
  const [row = {}] = form.store.weChatNumbers;
  expect([row.picId, form.canSubmit]).toEqual(["", false]);

  await form.setScreenshot(WX, row, picture);
  expect(form.canSubmit).toBe(true);
  await form.store.submit();
  // The count that was read is stored as text, both as the value and as what the reading gave.
  const count = String(countsIn(picture).friendNum);
  expect(checkRows(server.world, me)).toEqual([
    { ...account, picId: picture, friendsNum: count, ocrFriendsNum: count },
    odd,
  ]);
  // The form was accepted once, so submitting it again is refused.
  await expect(form.store.submit()).rejects.toThrow("请勿重复提交");
});

it("can't be submitted with a new screenshot and the count of the old one", async () => {
  setCheckKinds(server.world, [EAccountType.WX]);
  answerWith(DETAIL, { rows: [{ id: 2, accountType: 2, accountNumber: "13800000001" }] });
  await form.load();
  const [row = {}] = form.store.weChatNumbers;
  await form.setScreenshot(WX, row, picture);

  // The first is for another picture of the same row, the second for a row that is added later.
  // Holding them lets the test look at the form while a reading is under way.
  const [first, second] = [1, 2].map(() => server.fault(READING, { hold: true }));
  const reading = form.setScreenshot(WX, row, picture);
  // The row already has a count from the earlier picture, yet that must not be enough.
  expect(form.canSubmit).toBe(false);
  first?.release();
  await reading;
  expect(form.canSubmit).toBe(true);

  const added = addAccount();
  // The form waits for this reading only as long as its row exists: it can be submitted right
  // after the removal, before the answer is released.
  const dropped = form.setScreenshot(WX, added, picture);
  form.remove(WX, added);
  expect(form.canSubmit).toBe(true);
  second?.release();
  await dropped;
});

it("asks again for the platforms that couldn't be loaded", async () => {
  // The platforms fail during the load, so choosing one later has to ask for them once more.
  server.fault(PLATFORMS, { envelope: { code: -1, msg: "系统繁忙" } });
  await form.load();
  form.store.addItem(EAccountType.ACCOUNT_SOURCE);
  const row = form.store.accountSource.at(-1) ?? {};
  await form.choosePlatform(row);
  // Stands for the user's tap: calls the callback passed with the sheet, with index 1.
  vi.mocked(showActionSheetWithOptions).mock.lastCall?.[1]?.(1);
  expect(row).toMatchObject({ source: "直播间", sourceId: 2 });
});

it("gives a reading to its own row after a row above has gone", async () => {
  await form.load();
  // Once the first of the three has gone, the third stands where the second was when its reading
  // began. A result stored by position would end up in the wrong row.
  const [above, own, below] = [addAccount(), addAccount(), addAccount()];
  const reading = form.setScreenshot(WX, own, picture);
  form.remove(WX, above);
  await reading;
  expect([own.friendsNum, below.friendsNum]).toEqual([String(countsIn(picture).friendNum), ""]);
});

it.each<[string, (row: CheckRow) => unknown]>([
  ["its picture", (row) => form.setScreenshot(WX, row, "")],
  ["its row", (row) => form.remove(WX, row)],
  ["the form", () => form.dispose()],
  ["the login", raiseLoginCount],
])("drops a reading, good or failed, when %s has gone", async (_what, go) => {
  await form.load();
  // The first picture can be read, the second can't. After the row, picture, form or login has
  // gone, neither a count nor an error message may appear.
  for (const docId of [picture, "unknown"]) {
    const row = addAccount();
    const held = server.fault(READING, { hold: true });
    const reading = form.setScreenshot(WX, row, docId);
    // Waits until the server has the request; otherwise the change could come before the reading
    // has begun, and the test would prove nothing.
    await vi.waitFor(() => expect(held.hits).toBe(1));
    go(row);
    held.release();
    await reading;
    expect([row.friendsNum, toast.current]).toEqual(["", null]);
  }
});

it("a screenshot without a count empties the count of an earlier one, but not a typed one", async () => {
  await form.load();
  const [row = {}] = form.store.weChatNumbers;
  // The answer has a fanNum but no friendNum, so there is no count for a WeChat row. The user is
  // told to type it, and the mark of an earlier reading is removed from the row.
  const readNothing = async () => {
    answerWith(READING, { fanNum: 5 });
    await form.setScreenshot(WX, row, "2");
    expect(toast.current?.text).toBe("解析好友数/粉丝数失败，请手动输入");
    expect(row).not.toHaveProperty("ocrFriendsNum");
    return row.friendsNum;
  };
  // The row comes with a count from the server's data, and a useless reading empties it, since it
  // belonged to the earlier picture.
  expect(Number(row.friendsNum)).toBeGreaterThan(0);
  expect(await readNothing()).toBe("");

  // A count typed by hand isn't tied to a picture, so it survives the same reading.
  form.change(WX, row, "friendsNum", "12");
  expect(await readNothing()).toBe("12");

  // Zero is a proper result and no failure: it replaces the typed 12. As it came from a picture,
  // the next useless reading empties it again.
  answerWith(READING, { friendNum: 0 });
  await form.setScreenshot(WX, row, "1");
  expect(row).toMatchObject({ friendsNum: "0", ocrFriendsNum: "0" });
  expect(await readNothing()).toBe("");
});

it("keeps the reason when a deletion is undone, and always one default phone card", async () => {
  await form.load();
  const { store } = form;
  // Only marks the row: weChatNumbers still has it at index 1, where recoverItem finds it, while
  // normalWeChatNumbers leaves it out.
  store.removeItem({ dataKey: WX, id: store.weChatNumbers[1]?.id, deleteReason: "停用" });
  expect(store.normalWeChatNumbers).toEqual(store.weChatNumbers.slice(0, 1));
  store.recoverItem(WX, 1);
  expect(store.weChatNumbers[1]).toMatchObject({
    deleteFlag: 0,
    changeType: 0,
    deleteReason: "停用",
  });

  // Removing the first phone and adding another must leave exactly one default, and the new row
  // doesn't take that role over.
  store.removeItem({ dataKey: "phoneNumbers", id: store.phoneNumbers[0]?.id });
  store.addItem(EAccountType.PHONE);
  expect(store.phoneNumbers.map((row) => row.defaultMobile)).toEqual([1, 0, 0]);
});
