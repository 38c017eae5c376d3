import { DAY, dayOf, dayStart } from "../../businessTime";
import type { Staff } from "../people";
import type { World } from "../world";
import { factsOf, termsOf } from "./facts";
import type { Opportunity } from "./records";
import { type Period, select, sumOf, type Whose } from "./select";
import { frontStaff } from "./units";

// What is expected of the staff in a period, and how far they have come.

export const earlier = (one: string, other = one) => (one < other ? one : other);
const later = (one: string, other: string) => (one > other ? one : other);

const daysShared = (one: Period, other: Period): number =>
  Math.max(
    0,
    (dayStart(earlier(one.end, other.end)) - dayStart(later(one.start, other.start))) / DAY + 1,
  );

export function monthOf(day: string): Period {
  const start = `${day.slice(0, 7)}-01`;
  const next = `${dayOf(dayStart(start) + 32 * DAY).slice(0, 7)}-01`;
  return { start, end: dayOf(dayStart(next) - DAY) };
}

function monthsOf({ start, end }: Period): Period[] {
  const months: Period[] = [];
  for (let day = start; day <= end; day = dayOf(dayStart(monthOf(day).end) + DAY)) {
    months.push(monthOf(day));
  }
  return months;
}

/** In yuan. Part of a month has its share of the month's target. There is none after this year. */
export function targetOf(world: World, period: Period, whose: Whose): number {
  const yearEnd = `${dayOf(world.now()).slice(0, 4)}-12-31`;
  return sumOf([...whose], (staffId) => {
    const { enterDay, leftDay = yearEnd, monthTarget } = termsOf(world, staffId);
    const employed = { start: later(period.start, enterDay), end: earlier(period.end, leftDay) };
    return sumOf(monthsOf(employed), (month) =>
      Math.round((monthTarget * daysShared(month, employed)) / daysShared(month, month)),
    );
  });
}

/** 发生, 回款 and 竞赛 in yuan. */
export function performanceOf(world: World, period: Period, whose: Whose) {
  const by = (day: "day" | "payDay" | "competeDay") =>
    sumOf(select(factsOf(world).orders, { period, whose }, { day }), ({ amount }) => amount);
  return { happened: by("day"), paid: by("payDay"), competed: by("competeDay") };
}

export const isOwn = ({ creatorId, staffId }: Opportunity): boolean => creatorId === staffId;

/** The opportunities made in a period, without the void ones: these have their own column. */
export const newOpportunities = (world: World, period: Period, whose?: Whose): Opportunity[] =>
  select(factsOf(world).opportunities, { period, whose }).filter((one) => one.outcome !== "void");

export interface Progress {
  done: number;
  target: number;
}

export interface Standing {
  staff: Staff;
  own: Progress;
  deep: Progress;
}

export const isMissed = ({ done, target }: Progress): boolean => done < target;

/** How the current staff measure up to the standards for the period's days so far. */
export function standingsOf(world: World, period: Period, whose: Whose): Standing[] {
  const own = newOpportunities(world, period, whose).filter(isOwn);
  const deep = select(factsOf(world).followUps, { period, whose }).filter((one) => one.isDeep);
  return frontStaff(world, whose)
    .filter(({ hasLeft }) => !hasLeft)
    .map((staff) => {
      const { enterDay, ownStandard, deepStandard } = termsOf(world, staff.staffId);
      const days = daysShared(period, { start: enterDay, end: dayOf(world.now()) });
      const mine = { whose: new Set([staff.staffId]) };
      return {
        staff,
        own: { done: select(own, mine).length, target: ownStandard * days },
        deep: { done: select(deep, mine).length, target: deepStandard * days },
      };
    });
}
