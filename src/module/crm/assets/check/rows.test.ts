/*
 * Checks the rules that decide whether a check can be submitted and which repeated number is
 * reported. The completeness cases start from a row that passes and change a field or two, so a
 * failure can be traced to that change.
 */
import { expect, it } from "vitest";
import { EAccountType } from "../enums";
import { KINDS } from "../records";
import { areCountsWhole, type CheckRow, type DataKey, firstDuplicate, isComplete } from "./rows";

/**
 * A count of 0 is filled in, so this row passes.
 */
const proved = { accountNumber: "13800000001", friendsNum: 0, picId: "7" };
const GOOD = {
  phoneNumbers: { accountNumber: "13800000001" },
  weChatNumbers: proved,
  accountSource: { ...proved, accountNumber: "云禾", source: "直播间", bindMobile: "13800000001" },
};
/**
 * The other lists are empty and pass by themselves, so the result depends on the one changed row.
 * It has no id, which makes it new unless a case adds one.
 */
const listsWith = (key: DataKey, changed: CheckRow) => ({
  phoneNumbers: [],
  weChatNumbers: [],
  accountSource: [],
  [key]: [{ ...GOOD[key], ...changed }],
});

it.each<[DataKey, CheckRow]>([
  ["phoneNumbers", { accountNumber: "1380000000" }],
  ["weChatNumbers", { accountNumber: "23800000001" }],
  ["weChatNumbers", { friendsNum: " " }],
  ["weChatNumbers", { picId: "", changeType: 3 }],
  ["weChatNumbers", { authenticated: true, authenticateUser: "" }],
  ["accountSource", { accountNumber: " " }],
  ["accountSource", { source: undefined }],
  ["accountSource", { bindMobile: "138" }],
  ["accountSource", { friendsNum: null }],
])("a row of %s with %o makes a check incomplete", (key, flaw) => {
  expect(isComplete(listsWith(key, {}), KINDS)).toBe(true);
  expect(isComplete(listsWith(key, flaw), KINDS)).toBe(false);
  // Deletion excuses an account from the rules but not a phone number, whose rule doesn't look at
  // deleteFlag.
  expect(isComplete(listsWith(key, { ...flaw, deleteFlag: 1 }), KINDS)).toBe(
    key !== "phoneNumbers",
  );
});

it.each<[DataKey, CheckRow]>([
  ["phoneNumbers", { accountNumber: "138 0000 0001" }],
  ["weChatNumbers", { accountNumber: "lin_2019" }],
  ["accountSource", { accountNumber: null }],
  ["accountSource", { source: "" }],
])("a row of %s with %o is complete if the server sent it: nobody can correct it", (key, flaw) => {
  expect(isComplete(listsWith(key, flaw), KINDS)).toBe(false);
  expect(isComplete(listsWith(key, { ...flaw, id: 1 }), KINDS)).toBe(true);
});

it("blanks in a bound phone number don't matter", () => {
  const written = { bindMobile: "138 0000 0001 " };
  expect(isComplete(listsWith("accountSource", written), KINDS)).toBe(true);
});

it("requires digits only for accounts that are being checked and not deleted", () => {
  const odd = listsWith("weChatNumbers", { friendsNum: "12a" });
  expect(isComplete(odd, KINDS)).toBe(true);
  expect(areCountsWhole(odd, KINDS)).toBe(false);
  expect(areCountsWhole(odd, [EAccountType.ACCOUNT_SOURCE])).toBe(true);
  const deleted = listsWith("weChatNumbers", { friendsNum: "12a", deleteFlag: 1 });
  expect(areCountsWhole(deleted, KINDS)).toBe(true);
});

it("finds a new row that repeats a number, even a deleted row's, and ignores blank rows", () => {
  const rows = [
    { id: 1, accountNumber: "138", deleteFlag: 1 },
    { accountNumber: "" },
    { accountNumber: "" },
  ];
  // With this row the numbers to compare are 138 and 138, since the blank rows are left out first.
  // The test expects the same object back, because the form looks up the returned row by identity.
  const repeated = { accountNumber: "138" };
  expect(firstDuplicate(rows)).toBeUndefined();
  expect(firstDuplicate([...rows, repeated])).toBe(repeated);
});
