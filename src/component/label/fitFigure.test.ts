import { expect, it } from "vitest";
import { fitFigure } from "./fitFigure";

it.each([
  ["fits", "56", " 单", 109, "56 单", 20],
  ["gets smaller", "3,059,000", " 元", 100, "3,059,000 元", 17],
  ["breaks before its unit", "13405800066", " 分钟", 100, "13405800066 分钟", 14],
  ["breaks after a slash", "119146/7648146", "", 90, "119146/|7648146", 20],
  ["is rounded at last", "1,002.333333333334", " 秒", 90, "1,002.33 秒", 17],
  ["is as small as it takes", "1234567890123", "", 70, "1234567890123", 9],
  ["is none", "法式收腰连衣裙", "", 50, "法式收腰连衣裙", 20],
])("a figure that %s", (_, figure, unit, width, text, size) => {
  const fitted = fitFigure(figure, unit, { width, size: 20, unitSize: 11 });
  const written = `${fitted.figure}${fitted.unit}`.replaceAll("\u200b", "|");
  expect([written, fitted.size]).toEqual([text, size]);
});

it("a second figure in the same size is fitted with the first", () => {
  const place = { width: 70, size: 10 };
  expect(fitFigure("3000", "/82000.33333333333%", place)).toMatchObject({
    unit: "/\u200b82000.33%",
    size: 10,
  });
});
