/*
 * Shows who falls short of the work standards, in two ways. The bucket requests take the current
 * misses of one standard from `missesOf` and sort them by how many days they have lasted; counts
 * and rows share `missesAskedFor`, so they agree for the same request. The completion table
 * instead measures everyone over a period the request gives, and filters by the standard missed.
 */
import { type Call, type Handlers, jsonParam } from "../../../call";
import { factsOf, termsOf } from "../../../world/crm/facts";
import {
  isMissed,
  monthOf,
  newOpportunities,
  performanceOf,
  type Standing,
  standingsOf,
} from "../../../world/crm/goals";
import { countWhere } from "../../../world/crm/opportunityFigures";
import { averageOf } from "../../../world/crm/rates";
import { chosenId, periodOf, select } from "../../../world/crm/select";
import { departmentOf } from "../../../world/people";
import { isPending, REVIEW_KIND, reviewsOf } from "../../../world/staff/reviews";
import { daysAgo, MANY_DAYS, type Miss, missesOf, STANDARD } from "../../../world/staff/standards";
import type { World } from "../../../world/world";
import { pageOf } from "../listQuery";
import { chosenStaff, codeIn } from "./choices";

const NEW_FOR_DAYS = 90;

/**
 * Days below `MANY_DAYS` are their own bucket and everything longer shares the last one, so each
 * miss falls in a single bucket.
 */
const bucketOf = ({ days }: Miss) => Math.min(days, MANY_DAYS);

function missesAskedFor(call: Call) {
  const fields = jsonParam(call);
  const standard = codeIn(fields, "standardType", Object.values(STANDARD));
  return { standard, misses: missesOf(call.world, standard, chosenStaff(call, fields)) };
}

function bucketCounts(call: Call) {
  const { misses } = missesAskedFor(call);
  const inBucket = (bucket: number) => countWhere(misses, (one) => bucketOf(one) === bucket);
  return {
    oneDayNum: inBucket(1),
    twoDayNum: inBucket(2),
    manyDayNum: inBucket(MANY_DAYS),
    allNum: misses.length,
  };
}

/** Each standard has its own kind of review; days without an order need a plain one. */
function hasReviewed(world: World, standard: number, { staff, days }: Miss): boolean {
  const theirs = reviewsOf(world).filter(({ staffId }) => staffId === staff.staffId);
  if (standard === STANDARD.order) {
    // With 3 days missed, a submitted plain review dated three days ago or later counts; an older
    // one belongs to an earlier gap.
    const since = daysAgo(world, days);
    return theirs.some(
      (one) => one.kind === REVIEW_KIND.plain && one.day >= since && !isPending(one),
    );
  }
  const kind = standard === STANDARD.own ? REVIEW_KIND.own : REVIEW_KIND.deep;
  // Only the last review of the kind decides, so a new pending one outweighs earlier submitted
  // ones. This relies on `reviewsOf` listing them oldest first.
  const latest = theirs.findLast((one) => one.kind === kind);
  return latest !== undefined && !isPending(latest);
}

function missRow(world: World, standard: number, miss: Miss) {
  const { staffId, name } = miss.staff;
  const whose = new Set([staffId]);
  const [today, yesterday] = [daysAgo(world, 0), daysAgo(world, 1)];
  // A set of one person gives at most one standing of interest; if there is none, the result is
  // undefined, which is why the uses below have `?.`.
  const standing = (start: string, end: string) => standingsOf(world, { start, end }, whose)[0];
  const last = standing(yesterday, yesterday);
  // Seven full days, from 7 days ago to yesterday. Today is left out here, but the month's figures
  // include it.
  const week = standing(daysAgo(world, 7), yesterday)?.deep;
  const month = standing(monthOf(today).start, today)?.own;
  const { id: depId, depName } = departmentOf(world, miss.staff);
  // Thirty days count for `potentialNum`, as both ends are included: 29 days ago up to today.
  // `monthAvg` divides by the day of the month, so 24 done by the 12th is averaged over 12 days.
  // `lastFinishNum` is yesterday's, and uses the `own` goal for the order standard too.
  return {
    staffId,
    staffName: name,
    depId,
    depName,
    isNewStaff: termsOf(world, staffId).enterDay > daysAgo(world, NEW_FOR_DAYS),
    reviewStatus: hasReviewed(world, standard, miss) ? 1 : 0,
    ...(standard === STANDARD.order && { noBillDays: miss.days }),
    potentialNum: newOpportunities(world, { start: daysAgo(world, 29), end: today }, whose).length,
    monthProPerformance: performanceOf(world, monthOf(today), whose).happened,
    lastFinishNum: last?.[standard === STANDARD.deep ? "deep" : "own"].done,
    monthCreateNum: month?.done,
    monthNeedCreateNum: month?.target,
    monthAvg: String(averageOf(month?.done ?? 0, Number(today.slice(8)))),
    sevenDayFollowUserNum: week?.done,
    sevenDayNeedFollowUserNum: week?.target,
  };
}

function bucketRows(call: Call) {
  const { standard, misses } = missesAskedFor(call);
  const bucket = codeIn(jsonParam(call), "dayType", [0, 1, 2, MANY_DAYS]);
  // Bucket 0 stands for all of them and matches `allNum` in the counts.
  const listed = misses.filter((one) => bucket === 0 || bucketOf(one) === bucket);
  return { rows: listed.map((one) => missRow(call.world, standard, one)) };
}

function completion(call: Call) {
  const fields = jsonParam(call);
  const period = periodOf(fields, "dateBegin", "dateEnd");
  const whose = chosenStaff(call, fields);
  const orders = select(factsOf(call.world).orders, { period, whose });
  // The order standard is missed by whoever has no order among those selected, so if there are no
  // orders at all, everyone is listed.
  const missed: Record<number, (standing: Standing) => boolean> = {
    [STANDARD.order]: ({ staff }) => orders.every(({ staffId }) => staffId !== staff.staffId),
    [STANDARD.own]: ({ own }) => isMissed(own),
    [STANDARD.deep]: ({ deep }) => isMissed(deep),
  };
  // An absent or unknown type has no test and lists everyone, unlike the bucket requests, which
  // refuse unknown codes.
  const isListed = missed[chosenId(fields, "unReachType") ?? 0] ?? (() => true);
  const rows = standingsOf(call.world, period, whose)
    .filter(isListed)
    .map(({ staff, own, deep }) => ({
      staffId: staff.staffId,
      staffName: staff.name,
      potentialFinishNum: own.done,
      potentialTargetNum: own.target,
      deepFollowFinishNum: deep.done,
      deepFollowTargetNum: deep.target,
    }));
  return pageOf(rows, fields);
}

export const standards: Handlers = {
  "tq-brivo-staffStandard-unReachStat": bucketCounts,
  "tq-brivo-staffStandard-unReachStaffList": bucketRows,
  "tq-brivo-staffStandard-simpleUnReachStaffList": bucketRows,
  "tq-brivo-staffStandard-stat-list": completion,
};
