/*
 * Checks the lunar conversions over the whole range on offer, 1900 to 2030. The leap months are
 * compared with a fixed list, and a walk through the months proves that they follow each other
 * without a gap. Single cases then cover names, text, turned wheels and days outside the range.
 */
import { describe, expect, it } from "vitest";
import { dayName, fromLunarPath, LunarItems, lunarText, toLunarPath, turnLunarPath } from "./lunar";

/**
 * The time makes the string local midnight; a date alone would be parsed as UTC and could fall on
 * another local day.
 */
const day = (text: string) => new Date(`${text}T00:00`);

/** Every leap month from 1900 to 2030, as the almanac gives them. */
const LEAP_MONTHS =
  "1900:8 1903:5 1906:4 1909:2 1911:6 1914:5 1917:2 1919:7 1922:5 1925:4 1928:2 1930:6 1933:5 " +
  "1936:3 1938:7 1941:6 1944:4 1947:2 1949:7 1952:5 1955:3 1957:8 1960:6 1963:4 1966:3 1968:7 " +
  "1971:5 1974:4 1976:8 1979:6 1982:4 1984:10 1987:6 1990:5 1993:3 1995:8 1998:5 2001:4 2004:2 " +
  "2006:7 2009:5 2012:4 2014:9 2017:6 2020:4 2023:2 2025:6 2028:5";

describe("lunar dates", () => {
  it("offers the years 1900 to 2030 with their leap months in place", () => {
    const years = LunarItems();
    expect([years.length, years[0]?.label, years.at(-1)?.value]).toEqual([131, "1900", 2030]);
    const leap = years.flatMap((year) =>
      (year.children ?? []).flatMap((month, position, months) => {
        // Ordinary months add nothing to the flattened list, so what remains is one "year:month"
        // entry for each leap month, in order.
        if (!month.leapMonth) return [];
        const before = months[position - 1];
        expect(month).toMatchObject({
          value: `leap-${before?.value}`,
          label: `闰${before?.label}`,
        });
        return `${year.value}:${before?.value}`;
      }),
    );
    expect(leap.join(" ")).toBe(LEAP_MONTHS);
  });

  it("names months and days and gives each month its own length", () => {
    // Index 125 is the year 1900 + 125 = 2025, which has 13 months because of its leap sixth.
    const months = LunarItems()[125]?.children ?? [];
    expect(months.map(({ label, children }) => `${label}${children?.length}`).join(" ")).toBe(
      "正月30 二月29 三月30 四月29 五月29 六月30 闰六月29 七月30 八月29 九月30 十月30 冬月30 腊月29",
    );
    expect([1, 9, 10, 11, 20, 21, 29, 30].map(dayName).join(" ")).toBe(
      "初一 初九 初十 十一 二十 廿一 廿九 三十",
    );
  });

  it("converts both ends of every lunar month to Gregorian days and back", () => {
    // Runs along as the Gregorian day on which the next lunar month must begin. It is changed in
    // place, so a wrong month length makes the following month's check fail.
    const expected = day("1900-01-31");
    for (const year of LunarItems()) {
      for (const month of year.children ?? []) {
        const last = month.children?.length ?? 0;
        for (const date of [1, last]) {
          const found = fromLunarPath([Number(year.value), month.value, date]);
          if (date === 1) expect(found).toEqual(expected);
          expect(toLunarPath(found)).toEqual([year.value, month.value, date]);
        }
        expected.setDate(expected.getDate() + last);
      }
    }
    // After the last month it stands one day past the last lunar day on offer, 22 January 2031.
    expect(expected).toEqual(day("2031-01-23"));
  });

  it("writes a leap month's day like the ordinary month's", () => {
    expect(toLunarPath(day("2025-07-25"))).toEqual([2025, "leap-6", 1]);
    expect(["2025-07-25", "2025-06-25", "2024-02-10"].map((text) => lunarText(day(text)))).toEqual([
      "2025-06-01",
      "2025-06-01",
      "2024-01-01",
    ]);
  });

  it("keeps the rest of the date when the year or month changes, as far as it exists", () => {
    // 2026 has no leap sixth month, so the path falls back to the ordinary sixth; day 29 exists
    // there and stays.
    expect(turnLunarPath([2025, "leap-6", 29], 0, 2026)).toEqual([2026, 6, 29]);
    expect(turnLunarPath([2025, 6, 30], 1, "leap-6")).toEqual([2025, "leap-6", 29]);
  });

  it("uses the nearest end for a day outside the years on offer", () => {
    expect(toLunarPath(day("1899-05-01"))).toEqual([1900, 1, 1]);
    expect(toLunarPath(day("2031-02-01"))).toEqual([2030, 12, 29]);
  });
});
