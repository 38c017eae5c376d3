/*
 * Pins down the edge cases of the text, number and input helpers, mostly as tables of input and
 * expected result. Several helpers treat an empty string, zero or a placeholder text in their own
 * way, so a change to one of them should be checked against these rows first.
 */
import { expect, it } from "vitest";
import { numberUtils } from "../numbers/numberUtils";
import { validateUtils } from "../reading/validate";
import { stringUtils } from "./stringUtils";

it("splits a list and drops one separator at each end only", () => {
  const { splitByWholeSeperator, deleteExtraSymbol, getFirstStringFromSplitString } = stringUtils;
  expect(splitByWholeSeperator(",a,b,", ",")).toEqual(["a", "b"]);
  expect(deleteExtraSymbol("--a--", "-")).toBe("-a-");
  // The leading comma is dropped before the split, so "b" comes first; an empty text gives no
  // parts and falls back to "".
  expect([getFirstStringFromSplitString(",b,c"), getFirstStringFromSplitString("")]).toEqual([
    "b",
    "",
  ]);
});

it.each([
  ["一个！的名字", true, "一个的名字"],
  ["张三👍", false, "张三"],
  ["a-b_c.d", false, "a-b_c.d"],
  ["[x]\\", true, "x\\"],
])("finds and drops special characters in %s", (text, special, plain) => {
  // The emoji isn't in the character class, so 张三👍 reports false, though checkCode still drops it
  // as a surrogate pair.
  expect(stringUtils.isContainSpecialChar(text)).toBe(special);
  expect(stringUtils.checkCode(text)).toBe(plain);
});

it.each([
  ["©", true],
  ["©号", false],
  ["1⃣", true],
  ["好👍", true],
  ["好的", false],
  ["好的!", true],
  ["", false],
])("tells whether %s holds an emoji", (text, emoji) => {
  // The class of single signs is tried only on a text of length 1, so "©" passes and "©号" doesn't.
  expect(stringUtils.isEmojiCharacter(text)).toBe(emoji);
});

it.each([
  ["138 0013 8000", "138 0013 8000", "138 **** 8000"],
  ["13 80 01 38 000", "138 0013 8000", undefined],
  ["138****8000", "138 **** 8000", undefined],
  ["021 6123 45678", "021612345678", undefined],
  ["", "", ""],
])("groups the phone number %s", (phone, grouped, hidden) => {
  expect(stringUtils.replacePhoneFormat(phone)).toBe(grouped);
  if (hidden !== undefined) {
    // The blanks go first because the middle is cut by position: characters 0 to 2 and those from
    // 7 on are kept.
    expect(stringUtils.hidePhoneCenter(phone.replace(/ /g, ""))).toBe(hidden);
  }
});

it("reads document ids from their addresses", () => {
  const url = "https://doc.example/doc/stream/123!small?x=1";
  // The first reader looks for "?" before "!", so "!small" stays in its id; the second cuts at
  // "!".
  expect([stringUtils.getDocIdFromUrl(url), stringUtils.getImgDocId(url)]).toEqual([
    "123!small",
    "123",
  ]);
  expect(stringUtils.getDocIdFromUrl("https://doc.example/other")).toBe("");
});

it.each([
  [9999, "9999"],
  [10_000, "1w"],
  [12_345, "1.23w"],
  [15_000, "1.50w"],
  [99_999, "10w"],
])("writes %d in units of 10,000", (value, text) => {
  expect(numberUtils.number2W(value)).toBe(text);
});

it("rounds and multiplies decimal digits", () => {
  // In floating point 1.005 * 100 falls just below 100.5 and would round to 1, so 1.01 needs
  // rounding by decimal digits.
  expect([1.005, -1.005, "2.675", 1e-7].map((value) => numberUtils.toFixed(value))).toEqual([
    1.01, -1.01, 2.68, 0,
  ]);
  expect(numberUtils.toFixed("待定")).toBe("待定");
  expect(numberUtils.times(0.1, "0.2", 3)).toBe(0.06);
  expect(numberUtils.NP.plus(0.1, 0.2)).toBe(0.3);
  // 0.12345 becomes "12.3450" and then 12.35; 0 and "-" come back as they are, without a percent
  // sign.
  expect([0.5, 0.12345, 0.1, 0, "-"].map(stringUtils.toPercent)).toEqual([
    "50%",
    "12.35%",
    "10%",
    0,
    "-",
  ]);
});

it("recognises numbers and reads percentages", () => {
  const values = ["", "1.5", "1 5", "x", 3, Number.NaN, null, undefined];
  expect(values.map(numberUtils.isNumber)).toEqual([
    true,
    true,
    false,
    false,
    true,
    false,
    false,
    false,
  ]);
  expect(["12.5%", 50, "暂无"].map(numberUtils.percentToNumber)).toEqual([0.125, 0.5, 0]);
});

it("checks what people type", () => {
  const { isPhoneNumber, isPureNumber, isEmpty, isNumberWithDecimal } = validateUtils;
  const phones = ["13800138000", "23800138000", "1380013800", "13800138000\n", undefined];
  expect(phones.map(isPhoneNumber)).toEqual([true, false, false, false, false]);
  // An empty text passes as a pure number, so a required field needs a check for emptiness too.
  expect(["", "012", "1.2", undefined].map(isPureNumber)).toEqual([true, true, false, false]);
  // Zero counts as filled in, while a lone blank counts as empty, unlike in stringUtils.isNull,
  // which looks at the length.
  expect([0, " ", undefined, "a"].map(isEmpty)).toEqual([false, true, true, false]);
  expect(["-1.5", "1.", ".5", "7"].map(isNumberWithDecimal)).toEqual([true, false, false, true]);
});
