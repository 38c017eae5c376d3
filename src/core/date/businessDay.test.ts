import { expect, it } from "vitest";
import {
  addBusinessDays,
  businessToday,
  contactTimestamp,
  isFollowupDay,
  shanghaiDay,
  untilNextBusinessDay,
} from "./businessDay";

it("begins a day at 16:00 UTC", () => {
  expect(shanghaiDay("2023-12-31T15:59:59Z")).toBe("2023-12-31");
  expect(shanghaiDay("2023-12-31T16:00:00Z")).toBe("2024-01-01");
  expect(contactTimestamp("2023-12-31T16:00:00Z")).toBe("2024-01-01T00:00:00.000+08:00");
  expect(untilNextBusinessDay(Date.parse("2024-05-10T23:59:00+08:00"))).toBe(60_000);
});

it("takes only days that exist and falls back to today", () => {
  const texts = ["2024-02-29", "2023-02-29", "2024-13-01", "2024-2-9", ""];
  expect(texts.map(isFollowupDay)).toEqual([true, false, false, false, false]);
  for (const value of ["2024-02-30", "nonsense", "", undefined, null]) {
    expect(businessToday(value)).toBe(shanghaiDay());
  }
});

it("counts calendar days", () => {
  expect(addBusinessDays("2024-02-28", 2)).toBe("2024-03-01");
  expect(addBusinessDays("2024-01-01", -1)).toBe("2023-12-31");
  expect(addBusinessDays("nonsense", 1)).toBe("");
});
