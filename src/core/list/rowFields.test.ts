/*
 * Checks which row is reported as a repeat.
 */
import { expect, it } from "vitest";
import { findFirstDuplicateKeyWithoutIdIndex } from "./rowFields";

it("reports a new row that repeats an earlier one", () => {
  const find = (...rows: object[]) => findFirstDuplicateKeyWithoutIdIndex(rows, "phone");
  expect(find({ id: 1, phone: "1" }, { phone: "1" })).toBe(1);
  // An `id` key exempts a row even when its value is undefined.
  expect(find({ phone: "1" }, { id: undefined, phone: "1" })).toBe(-1);
});
