/*
 * Checks the reading of percentages as sort values and the writing of fractions as percentages,
 * with inputs that aren't numbers.
 */
import { expect, it } from "vitest";
import { percentToPoint, toPercentage } from "./percent";

it("sorts percentages by whole percents", () => {
  for (let percent = -100; percent <= 100; percent += 1) {
    expect(percentToPoint(`${percent}%`)).toBe(percent / 100);
  }
  expect(["12.5%", "12.9%", "/", 7].map(percentToPoint)).toEqual([0.12, 0.12, 0, 0.07]);
  expect(percentToPoint("暂无")).toBeNaN();
});

it("writes fractions as percentages", () => {
  // The arrow keeps `map` from passing its index as `decimals`. The string "0.5" isn't of type
  // number, so it gives "0%".
  expect([1, 0.256, 0, "0.5", Number.NaN, -0.1].map((value) => toPercentage(value))).toEqual([
    "100%",
    "26%",
    "0%",
    "0%",
    "0%",
    "-10%",
  ]);
  // 12.345 is rounded on its decimal digits, so the half goes up to 12.35.
  expect(toPercentage(0.12345, 2)).toBe("12.35%");
});
