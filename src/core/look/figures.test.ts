/*
 * Checks the sign and colour of trend figures and the form of a random colour.
 */
import { expect, it, vi } from "vitest";
import { getRandomColor, getTrendValue } from "./figures";

it.each([
  ["-12.5%", "-12.5%", "down"],
  ["-12", "12", "down"],
  [-3, 3, "down"],
  ["8%", "8%", "up"],
  ["0", "0", "#999999"],
  ["/", "/", "#999999"],
  ["暂无", "暂无", "#999999"],
  [undefined, undefined, "#999999"],
])("shows the trend %s", (value, shown, color) => {
  expect(getTrendValue(value, "up", "down")).toEqual({
    trendStyle: { color },
    value: shown,
  });
});

it("pads a colour to six digits", () => {
  // 0.000001 × 16777215 is 16.7, rounded down to 16, which is "10" in hex and needs four zeros in
  // front.
  const random = vi.spyOn(Math, "random").mockReturnValue(0.000_001);
  expect(getRandomColor()).toBe("#000010");
  random.mockRestore();
});
