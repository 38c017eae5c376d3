/*
 * Puts each value through all four rules and joins the names of those that hold, so a row fails
 * both when a rule rejects too much and when it accepts too much.
 */
import { expect, it } from "vitest";
import { compareDecimals, isId, isId64, isVersion, isVersion64 } from "./ids";

it.each<[unknown, string]>([
  ["1", "id id64 version version64"],
  ["9223372036854775807", "id id64 version version64"],
  ["9223372036854775808", "id version"],
  ["10000000000000000000", "id version"],
  ["0", "version version64"],
  ["00", ""],
  ["007", ""],
  ["-1", ""],
  ["1.0", ""],
  [" 1", ""],
  ["1\n", ""],
  ["", ""],
  [1, ""],
  [null, ""],
])("%j counts as: %s", (value, rules) => {
  const holding = Object.entries({
    id: isId(value),
    id64: isId64(value),
    version: isVersion(value),
    version64: isVersion64(value),
  });
  expect(
    holding
      .filter(([, holds]) => holds)
      .map(([name]) => name)
      .join(" "),
  ).toBe(rules);
});

it("compares strings of digits as numbers", () => {
  // The last two differ by one just above 2^53, where Number would read both as 9007199254740992.
  // Reversing first gives the sort something to do.
  const sorted = ["0", "9", "10", "9007199254740992", "9007199254740993"];
  expect([...sorted].reverse().sort(compareDecimals)).toEqual(sorted);
  expect(compareDecimals("12", "12")).toBe(0);
});
