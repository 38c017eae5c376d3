/*
 * Checks that a wheel's path is mended level by level into values that exist.
 */
import { expect, it } from "vitest";
import { cascade } from "./cascade";

const provinces = [
  {
    codeValue: 1,
    codeName: "浙江",
    items: [
      { codeValue: 11, codeName: "杭州" },
      { codeValue: 12, codeName: "宁波" },
    ],
  },
  { codeValue: 2, codeName: "江苏", items: [{ codeValue: 21, codeName: "南京" }] },
  { codeValue: 3, codeName: "香港" },
];

// 12 isn't under 2, so its first item, 21, is shown; 3 has no items, hence "".
it.each([
  [
    [1, 12],
    [1, 12],
  ],
  [
    [2, 12],
    [2, 21],
  ],
  [
    [3, 12],
    [3, ""],
  ],
  [[], [1, 11]],
])("a wheel at %j shows %j", (path, shown) => {
  expect(cascade(provinces, path, 2).map(({ value }) => value)).toEqual(shown);
});
