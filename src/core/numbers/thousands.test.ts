/*
 * Checks that only the whole digits are grouped, and that null gives a dash.
 */
import { expect, it } from "vitest";
import { fmtThousands } from "./thousands";

it.each([
  [999, "999"],
  [1000, "1,000"],
  [-1234567, "-1,234,567"],
  [1234567.891, "1,234,567.891"],
  [0, "0"],
  [null, "—"],
])("writes %s as %s", (value, text) => expect(fmtThousands(value)).toBe(text));
