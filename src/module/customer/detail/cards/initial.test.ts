/*
 * Checks the letter and first colour that initialOf picks, also for names that aren't plain.
 */
import { expect, it } from "vitest";
import { initialOf } from "./initial";

// The colour comes from the untrimmed name: a leading space has code 32, and 32 % 6 is 2, the
// third gradient.
it.each([
  ["张三", "张", "#E0A23C"],
  [" 王", "王", "#E0884F"],
  ["😀店", "😀", "#34B98C"],
  [undefined, "?", "#5B8DEF"],
])("shows %j as %s", (name, letter, color) => {
  expect(initialOf(name)).toEqual({ letter, colors: [color, expect.any(String)] });
});
