/*
 * Checks the logic behind the filter views without rendering any: toggling grid choices, cell
 * sizes, date shortcuts, stored histories and the comparison of two filters. Most cases are plain
 * calls with literal results; the date cases need a fixed clock, and the history case goes through
 * `appStorage`.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { appStorage, STORAGE_KEY } from "@/core/storage/appStorage";
import { dateShortcuts } from "./dateShortcuts";
import { getHistory } from "./filterHistory";
import { toggleChoice } from "./gridChoice";
import { cellLayout } from "./gridLayout";
import { isSameFilter } from "./isSameFilter";
import { FilterType, type GridChoice } from "./types";

describe("a grid of options", () => {
  const one = { codeValue: 1, codeName: "一" };
  const two = { codeValue: 2, codeName: "二" };
  const three = { codeValue: 3, codeName: "三" };
  const options = [one, two, three];

  // `isFixed` matters only for a single choice, where it forbids clearing. In the last row the
  // choices are positions: `three` is `options[2]`, so the 2 goes and the 0 stays.
  it.each([
    ["replaces a single choice", [one], two, { isMulti: false, isFixed: true }, [two]],
    ["keeps a fixed single choice", [one], one, { isMulti: false, isFixed: true }, [one]],
    ["clears a single choice", [one], one, { isMulti: false, isFixed: false }, []],
    ["adds to several", [one], two, { isMulti: true, isFixed: true }, [one, two]],
    ["removes an option held by position", [0, 2], three, { isMulti: true, isFixed: false }, [0]],
  ])("%s", (_, chosen, option, rule, expected) => {
    expect(toggleChoice(chosen as GridChoice, option, options, rule)).toEqual(expected);
  });

  it("sizes its cells by columns, margin and padding", () => {
    // Position 4 of 3 columns is the middle of the second row, so it has both margins, the left
    // one being 8 - 1 = 7. The width is (320 - 2 * 8 - 2 * 15) / 3 = 274 / 3.
    const chips = cellLayout(4, 3, 8, { width: 320, padding: 15 }, 390, 12);
    expect(chips).toEqual({ width: 274 / 3, height: 274 / 3, marginLeft: 7, marginTop: 8 });
    // The right padding isn't given and falls back to the theme's 12, which makes 10 + 12 = 22.
    // The gaps take 3 * 15 = 45.
    expect(cellLayout(0, 4, 15, { width: 320, paddingLeft: 10 }, 390, 12)).toEqual({
      width: (320 - 45 - 22) / 4,
      height: (320 - 45 - 22) / 4,
      marginLeft: 0,
      marginTop: 0,
    });
  });
});

describe("date shortcuts", () => {
  // Without a zone the text means local time. Half an hour before midnight, the UTC date is
  // already 11 March in zones west of UTC, so dates taken from UTC would fail there.
  beforeEach(() => void vi.useFakeTimers({ now: new Date("2024-03-10T23:30") }));
  afterEach(() => void vi.useRealTimers());
  const text = (titles?: string[]) =>
    dateShortcuts(titles).map(({ title, start, end }) => `${title} ${start} ${end}`);

  it("come in a fixed order", () => {
    // The titles are passed in another order than they come back. February ends on the 29th
    // because 2024 is a leap year.
    expect(text(["上月", "近7天", "今天"])).toEqual([
      "今天 2024-03-10 2024-03-10",
      "近7天 2024-03-03 2024-03-10",
      "上月 2024-02-01 2024-02-29",
    ]);
    expect(text().map((shortcut) => shortcut.slice(0, 2))).toEqual(["今天", "昨天", "本月"]);
  });
});

it("reads each history separately: a missing one becomes empty, the other stays", async () => {
  const women = { codeName: "女装", codeValue: 3 };
  await appStorage.save({ key: STORAGE_KEY.filterIndustry, data: [women] });
  expect(await getHistory("cityId")).toEqual([]);
  // Loads the entry directly, to prove that the empty list was written and not just returned.
  expect(await appStorage.load({ key: STORAGE_KEY.filterCity })).toEqual([]);
  expect(await getHistory("industryId")).toEqual([women]);
});

describe("whether a screen's filter is still the same", () => {
  const items = (cacheResult: unknown, title = "城市") => [
    { key: "cityId", title, filterType: FilterType.PageType, cacheResult: cacheResult as never },
  ];

  // Empty objects and blank dates count as no choice, but a key of 0 is a real one although it is
  // falsy. The last row differs in the title alone.
  it.each([
    ["an empty choice in another form", items({}), items(undefined), true],
    ["open dates and none", items({ start: "", end: "" }), items(undefined), true],
    ["another choice", items({ key: 1, name: "北京" }), items({ key: 2, name: "杭州" }), false],
    ["the choice 0 and none", items({ key: 0, name: "其他" }), items({}), false],
    ["other items", items({}), items({}, "市场"), false],
  ])("with %s", (_, before, after, same) => {
    expect(isSameFilter(before, after)).toBe(same);
  });
});
