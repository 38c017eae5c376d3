/*
 * Compares the short text, the exact text and the abbreviation flag for each amount.
 */
import { expect, test } from "vitest";
import { formatArrearsAmount } from "./amounts";

// 1.005 is stored slightly below its written value, hence "1.00". 99,999,999.5 would round to
// 10000万, so it moves up to 亿.
test.each([
  [0, "0元", "0"],
  [0.125, "0.13元", "0.13"],
  [1.005, "1.00元", "1.00"],
  [9999.5, "9999.50元", "9999.50"],
  [10_000, "1万元", "10000"],
  [12_345, "≈1.23万元", "12345"],
  [-25_000, "-2.5万元", "-25000"],
  [123_456.78, "≈12.35万元", "123456.78"],
  [99_999_940, "≈9999.99万元", "99999940"],
  [99_999_999.5, "≈1亿元", "99999999.50"],
  [-100_000_000, "-1亿元", "-100000000"],
  [undefined, "--", "--"],
  [Number.NaN, "--", "--"],
])("%s reads %s", (value, short, full) => {
  const { text, unit, fullText, abbreviated } = formatArrearsAmount(value);
  expect([text + unit, fullText, abbreviated]).toEqual([short, full, /[万亿]/.test(short)]);
});
