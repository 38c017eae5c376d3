/*
 * Checks the dial pad's store and the SIM lookup that it uses, with the simulated phone supplying
 * cards, default slot and permission. Typing, deleting and clearing are followed through the pad's
 * number under fake timers; the choice of a SIM is read from the slot handed to a replaced call
 * manager.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { DialPadStore } from "./DialPadStore";
import { formatSimName, SimInfoManager } from "./simInfo";

/**
 * The module reports through a callback with the error first, and null there means success.
 */
type Cards = (error: string | null, cards?: unknown) => void;
const cards = (...found: object[]) =>
  workPhone.answer("SimModule", "getSimInfo", (answer: Cards) => answer(null, found));
const defaultSlot = (slot: number) =>
  workPhone.answer("SimModule", "getDefaultDialSimSlotIndex", (answer: Cards) =>
    answer(null, slot),
  );

beforeEach(() => {
  vi.useFakeTimers();
  workPhone.answer("Permissions", "request", "granted");
});
afterEach(() => void vi.useRealTimers());

// Grouping as 3, 4 and 4 digits is expected for the numbers beginning with 138, up to 11 digits; a
// twelfth digit or a star brings back the plain text.
it.each([
  ["138", "138"],
  ["1381", "138 1"],
  ["1381234", "138 1234"],
  ["13812345", "138 1234 5"],
  ["13812345678", "138 1234 5678"],
  ["138123456789", "138123456789"],
  ["12345", "12345"],
  ["138*1", "138*1"],
  ["02112345", "02112345"],
])("shows %s as %s", (typed, shown) => {
  const pad = new DialPadStore();
  for (const key of typed) pad.type(key);
  expect(pad.shownNumber).toBe(shown);
  // The spaces are for display alone and never enter the number that is kept.
  expect(pad.number).toBe(typed);
});

it("deletes one digit, and more while the key is held", () => {
  const pad = new DialPadStore();
  for (const key of "13812345678") pad.type(key);
  pad.deleteLast();
  pad.startDeleting();
  // One digit went with the single delete; holding the key for 100 ms takes three more, from 10
  // digits to 7.
  vi.advanceTimersByTime(100);
  expect(pad.number).toBe("1381234");
  // Typing ends the held delete, or the following second would have emptied the pad.
  pad.type("9");
  vi.advanceTimersByTime(1000);
  expect(pad.number).toBe("13812349");
  pad.startDeleting();
  vi.advanceTimersByTime(1000);
  expect(pad.number).toBe("");
  // The repeating delete must stop by itself once the pad is empty, without the key being
  // released.
  expect(vi.getTimerCount()).toBe(0);
});

it("dials with the default or only SIM until the user chooses; a call clears the pad", async () => {
  const makeCallWithSim = vi.fn();
  const pad = new DialPadStore(SimInfoManager, { makeCall: vi.fn(), makeCallWithSim });
  pad.call();
  for (const key of "110") pad.type(key);
  // Applies each step, loads the cards again and dials, then returns the slot that each call was
  // given.
  const slots = async (...steps: (() => unknown)[]) => {
    makeCallWithSim.mockClear();
    for (const step of steps) {
      step();
      await pad.loadCards();
      pad.call();
    }
    return makeCallWithSim.mock.calls.map(([, slot]) => slot);
  };
  // The steps build on each other. With one card in slot 1, a default of -1 gives 1 and a default
  // of 0 gives 0. With two cards the defaults 0 and 1 are followed, and -1 then leaves 1 selected.
  // After the user has chosen 0, a default of 1 no longer changes it.
  expect(
    await slots(
      () => cards({ slotIndex: 1 }),
      () => defaultSlot(-1),
      () => defaultSlot(0),
      () => cards({ slotIndex: 0 }, { slotIndex: 1 }),
      () => defaultSlot(1),
      () => defaultSlot(-1),
      () => pad.chooseSim(0),
      () => defaultSlot(1),
    ),
  ).toEqual([0, 1, 0, 0, 1, 1, 0, 0]);

  // The third argument is the callback for a placed call; the number stays for 99 ms after it and
  // is gone at 100.
  makeCallWithSim.mock.lastCall?.[2](true);
  vi.advanceTimersByTime(99);
  expect(pad.number).toBe("110");
  vi.advanceTimersByTime(1);
  expect(pad.number).toBe("");
});

it("fills in what the phone doesn't know of a SIM", async () => {
  // The first card lacks a slot, so its place in the list, 0, is used; names show the slot plus
  // one.
  cards({ carrierName: "中国移动", iccid: null }, { slotIndex: 1, carrierName: "中国联通" });
  const found = await SimInfoManager.getSimInfo();
  expect(found.map(formatSimName)).toEqual(["移动 1", "联通 2"]);
  expect(found[0]).toMatchObject({ slotIndex: 0, iccid: "未知", phoneNumber: "未知", simState: 0 });
});

it("keeps the known SIMs when the phone can't report them", async () => {
  const pad = new DialPadStore();
  cards({}, {});
  await pad.loadCards();
  workPhone.answer("SimModule", "getSimInfo", (answer: Cards) => answer("读取失败"));
  await expect(SimInfoManager.getSimInfo()).rejects.toThrow("读取失败");
  workPhone.answer("Permissions", "request", "denied");
  await expect(SimInfoManager.getSimInfo()).rejects.toThrow(
    "未获得读取手机状态的权限，无法获取SIM卡信息",
  );
  // Unlike getSimInfo, loading must not reject here, and the two cards from before stay.
  await pad.loadCards();
  expect(pad.cards).toHaveLength(2);
});
