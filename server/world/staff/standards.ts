import { DAY, dayOf, dayStart } from "../../businessTime";
import { factsOf, termsOf } from "../crm/facts";
import { isMissed, standingsOf } from "../crm/goals";
import { select, type Whose } from "../crm/select";
import { type Staff, sellers } from "../people";
import type { World } from "../world";

export const STANDARD = { order: 1, own: 2, deep: 3 } as const;

export const daysAgo = (world: World, days: number): string => dayOf(world.now() - days * DAY);

export const oneDay = (day: string) => ({ start: day, end: day });

export interface Miss {
  staff: Staff;
  /** Days in a row, up to yesterday. */
  days: number;
}

/** The last bucket is "three days and more". */
export const MANY_DAYS = 3;

/** Staff who missed their daily standard of own opportunities or of deep follow-ups on that day. */
export const missedOn = (world: World, standard: "own" | "deep", day: string, whose: Whose) =>
  standingsOf(world, oneDay(day), whose)
    .filter((standing) => isMissed(standing[standard]))
    .map(({ staff }) => staff);

/** Counts back only as many days as the buckets distinguish. */
function missedInARow(world: World, standard: "own" | "deep", whose: Whose): Miss[] {
  const byDay = Array.from({ length: MANY_DAYS }, (_, n) =>
    missedOn(world, standard, daysAgo(world, n + 1), whose),
  );
  return (byDay[0] ?? []).map((staff) => {
    const reached = byDay.findIndex((missed) => !missed.includes(staff));
    return { staff, days: reached < 0 ? MANY_DAYS : reached };
  });
}

function withoutOrders(world: World, whose: Whose): Miss[] {
  const yesterday = daysAgo(world, 1);
  return sellers(world)
    .filter(({ staffId, hasLeft }) => !hasLeft && whose.has(staffId))
    .map((staff) => {
      const period = { start: termsOf(world, staff.staffId).enterDay, end: yesterday };
      const orders = select(factsOf(world).orders, { period, whose: new Set([staff.staffId]) });
      const last = Math.max(
        dayStart(period.start) - DAY,
        ...orders.map((one) => dayStart(one.day)),
      );
      return { staff, days: (dayStart(yesterday) - last) / DAY };
    })
    .filter(({ days }) => days > 0);
}

/** Those who missed a standard yesterday. */
export function missesOf(world: World, standard: number, whose: Whose): Miss[] {
  if (standard === STANDARD.order) return withoutOrders(world, whose);
  return missedInARow(world, standard === STANDARD.own ? "own" : "deep", whose);
}
