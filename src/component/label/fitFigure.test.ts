/*
 * Checks how a figure and its unit are fitted into a width, which text is left alone, and how
 * decimals are shortened. The tables go through `fitFigure` and compare the text and font size it
 * returns; their widths are chosen so that each next way of fitting gets its turn.
 */
import { expect, it } from "vitest";
import { fitFigure, rounded } from "./fitFigure";

// For "3,059,000 元" in 100: the unit takes 1.33 ems at size 11, about 15, and the remaining 85
// divided by the figure's 4.79 ems gives 17.
it.each([
  ["fits", "56", " 单", 109, "56 单", 20],
  ["gets smaller", "3,059,000", " 元", 100, "3,059,000 元", 17],
  ["breaks before its unit", "13405800066", " 分钟", 100, "13405800066 分钟", 14],
  ["breaks after a slash", "119146/7648146", "", 90, "119146/|7648146", 20],
  ["is rounded at last", "1,002.333333333334", " 秒", 90, "1,002.33 秒", 17],
  ["is as small as it takes", "1234567890123", "", 70, "1234567890123", 9],
  ["is a price for each", "1,002.333333333334元/件", "", 90, "1,002.33元/件", 13],
])("a figure that %s", (_, figure, unit, width, text, size) => {
  const fitted = fitFigure(figure, unit, { width, size: 20, unitSize: 11 });
  // Makes the zero-width space after a slash, where the line may break, visible as "|".
  const written = `${fitted.figure}${fitted.unit}`.replaceAll("\u200b", "|");
  expect([written, fitted.size]).toEqual([text, size]);
});

it.each([
  "法式收腰连衣裙",
  "连衣裙Collection2026",
  "连衣裙 2026.051200123",
  "NO.2026.051200123-XL",
  "2026.051200123-XL",
  "wxid_7k3j2h1g9f8d21",
  "7k3j2h1g9f8d21",
])("%s isn't a figure, and keeps its size and letters", (text) => {
  // At size 20 only two characters surely fit into 50, so no text here stays merely because it is
  // short.
  const fitted = fitFigure(text, "", { width: 50, size: 20 });
  expect(fitted).toEqual({ figure: text, unit: "", size: 20, isBroken: false });
});

it.each([
  "¥-12.50万",
  "+8.5%",
  "134-0580-0066",
  "2026-05-12 ~ 05-18",
  "2026年5月12日 12:30",
  "1小时20分30秒",
  "12 pcs",
  "123/456",
])("%s is a figure, and gets smaller", (text) => {
  expect(fitFigure(text, "", { width: 20, size: 14 }).size).toBeLessThan(14);
});

it("rounds only numbers, and is quick even with a very long one", () => {
  expect(["2026.05.1200123", "2026.0512.3"].map(rounded)).toEqual([
    "2026.05.1200123",
    "2026.0512.3",
  ]);
  // Time that grows with the square of the length would exceed the test's limit.
  for (const end of ["", "_"]) fitFigure("1".repeat(3e5) + end, "", { width: 50, size: 20 });
});

it("a figure in the unit is fitted together with the first one if both have the same size", () => {
  // Without a `unitSize`, figure and unit shrink together. Even rounded, one line needs 8.22 ems
  // and so size 8, below the least size of 10. Broken after the slash, the longest piece has 5.46
  // ems and fits at 10.
  const place = { width: 70, size: 10 };
  expect(fitFigure("3000", "/82000.33333333333%", place)).toMatchObject({
    unit: "/\u200b82000.33%",
    size: 10,
  });
});
