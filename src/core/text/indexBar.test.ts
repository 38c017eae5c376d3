/*
 * Checks the sections of an index bar, from JSON text to letters.
 */
import { expect, it } from "vitest";
import { format2IndexBarData } from "./indexBar";
import { getFirstLetter } from "./letters";

it("sorts names into sections by letter, the others last", async () => {
  const names = ["张三", "abc", "123", "Bob", null].map((codeName) => ({ codeName }));
  const { letters, resData, data: rows } = await format2IndexBarData(JSON.stringify(names));
  expect(letters).toEqual(["A", "B", "Z", "#"]);
  // A null name is read as an empty string, so its row lands under "#" with its data unchanged.
  expect(resData.at(-1)?.data).toEqual([{ codeName: "123" }, { codeName: null }]);
  expect(rows).toEqual(names);
  await expect(format2IndexBarData("[")).rejects.toThrow();
  expect(["重庆", "曾小明", "长沙", ""].map(getFirstLetter)).toEqual(["C", "Z", "C", "#"]);
});
