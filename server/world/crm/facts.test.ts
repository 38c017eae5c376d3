/*
 * Checks the sample records and the calculations on them in worlds whose clock is fixed, so the
 * results don't depend on the day of the run. The first block repeats its checks at three moments
 * for each kind of record; the later tests cover targets and the reading of periods from request
 * fields.
 */
import { describe, expect, test } from "vitest";
import { DAY, dayOf, dayStart } from "../../businessTime";
import { Malformed } from "../../call";
import { staffOf } from "../people";
import { deviceOf, PHONES } from "../sessions";
import { createWorld } from "../world";
import { dealsOf } from "./deals";
import { factsOf, recommendationsOf, termsOf } from "./facts";
import { isMissed, standingsOf, targetOf } from "./goals";
import { chosenPeriod, periodOf, select, viewOf } from "./select";

// The moments are edges of the calendar: the first instant of a year, noon on a leap day, and the
// last millisecond of a year.
describe.each([
  ["2026-01-01", 0],
  ["2028-02-29", DAY / 2],
  ["2026-12-31", DAY - 1],
])("on %s, %i ms into the day", (today, passed) => {
  const world = createWorld(() => dayStart(today) + passed);
  const { opportunities, followUps, orders, renewalsDue } = factsOf(world);
  const kinds = {
    opportunities,
    followUps,
    orders,
    renewalsDue,
    deals: dealsOf(world),
    recommendations: recommendationsOf(world),
  };
  const period = { start: today, end: today };
  const seenWith = (phoneSn: string) =>
    viewOf(world, staffOf(world, deviceOf(world, phoneSn).staffId));

  test.each(Object.entries(kinds))("%s: some from today, none from the future", (_, records) => {
    const all: { day: string; staffId: number }[] = records;
    for (const phoneSn of [PHONES.first, PHONES.seller]) {
      expect(select(all, { period, whose: seenWith(phoneSn) })).not.toEqual([]);
    }
    // On 2026-01-01 this starts at 2025-01-01, the first of the sample days. A record dated
    // outside the range would be dropped by `select` and make the length differ.
    const sinceLastYear = { start: `${Number(today.slice(0, 4)) - 1}-01-01`, end: today };
    expect(select(all, { period: sinceLastYear })).toHaveLength(all.length);
  });

  test("follow-ups have the right day, and none is in the future", () => {
    expect(followUps.filter(({ at, day }) => at > world.now() || dayOf(at) !== day)).toEqual([]);
  });

  test("each standard is reached by some and missed by others", () => {
    const standings = standingsOf(world, period, seenWith(PHONES.first));
    // A set of booleans has size 2 exactly when both true and false occur.
    expect(new Set(standings.map(({ own }) => isMissed(own))).size).toBe(2);
    expect(new Set(standings.map(({ deep }) => isMissed(deep))).size).toBe(2);
  });

  test("staff who have left keep open opportunities, and make no new ones", () => {
    for (const { staffId } of world.staff.filter(({ hasLeft }) => hasLeft)) {
      const theirs = select(opportunities, { whose: new Set([staffId]) });
      expect(theirs.some(({ outcome }) => outcome === "open")).toBe(true);
      expect(select(theirs, { period })).toEqual([]);
    }
  });
});

test("a whole month has the month's target, and a day its share", () => {
  const world = createWorld(() => dayStart("2026-04-10"));
  const { staffId } = deviceOf(world, PHONES.seller);
  // This changes the stored terms, which `targetOf` reads later. For staff without terms,
  // `termsOf` would return a fresh default and the change would be lost.
  termsOf(world, staffId).monthTarget = 30_000;
  const target = (start: string, end: string) =>
    targetOf(world, { start, end }, new Set([staffId]));
  expect(target("2026-04-01", "2026-04-30")).toBe(30_000);
  // One of April's 30 days: 30,000 * 1 / 30 = 1000.
  expect(target("2026-04-10", "2026-04-10")).toBe(1000);
  // Twelve whole months of 30,000; those after the world's today count too.
  expect(target("2026-01-01", "2026-12-31")).toBe(360_000);
});

test.each([
  { from: "2026-03-02", to: "2026-03-01" },
  { from: "2026-02-30", to: "2026-03-01" },
  { from: 20260301, to: "2026-03-01" },
  { from: "2026-03-01" },
])("%j isn't a period", (fields) => {
  expect(() => periodOf(fields, "from", "to")).toThrow(Malformed);
});

test("a filter's range may be open at one end, or not be chosen", () => {
  expect(chosenPeriod({ from: "", to: null }, "from", "to")).toBeUndefined();
  expect(chosenPeriod({ from: "2026-03-01", to: "" }, "from", "to")?.start).toBe("2026-03-01");
});
