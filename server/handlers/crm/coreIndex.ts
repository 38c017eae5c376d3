/*
 * Computes the dashboard's figures for performance, opportunities, follow-ups and deals. An index
 * is a function of the world, a period and a set of people; total calls it for the people the
 * request selects, and byUnit calls it again for each unit below a department, so totals and rows
 * share one definition. Performance has handlers of its own, because its total also names the
 * target and its rows have other shapes. Nothing is stored: each call reckons from the world's
 * data.
 */
import { type Call, type Handlers, jsonParam } from "../../call";
import { dealsOf } from "../../world/crm/deals";
import { factsOf } from "../../world/crm/facts";
import {
  isMissed,
  isOwn,
  monthOf,
  newOpportunities,
  performanceOf,
  standingsOf,
  targetOf,
} from "../../world/crm/goals";
import { countWhere } from "../../world/crm/opportunityFigures";
import { averageOf, completionOf } from "../../world/crm/rates";
import {
  chosenId,
  type Period,
  periodOf,
  select,
  type Whose,
  whoseOf,
} from "../../world/crm/select";
import { departmentsBelow, frontStaff, personUnit, unitsBelow } from "../../world/crm/units";
import type { World } from "../../world/world";

/** A core index. The same function computes the total and every row, each for its own people. */
type Index = (world: World, period: Period, whose: Whose) => object;

/**
 * Employees who have left are not counted, and this number is what the averages below are divided
 * by.
 */
const headsOf = (world: World, whose: Whose) =>
  countWhere(frontStaff(world, whose), ({ hasLeft }) => !hasLeft);

/**
 * Both rates are measured against the same target, once for what happened and once for what was
 * paid.
 */
function performance(world: World, period: Period, whose: Whose) {
  const { happened, paid } = performanceOf(world, period, whose);
  const prefTarget = targetOf(world, period, whose);
  return {
    sellerNum: headsOf(world, whose),
    prefTarget,
    proPerf: happened,
    proPerfCompleteRate: completionOf(happened, prefTarget),
    payPerf: paid,
    payPerfCompleteRate: completionOf(paid, prefTarget),
  };
}

const opportunities: Index = (world, period, whose) => {
  const made = newOpportunities(world, period, whose);
  // A part of potentialNum, not an addition to it: of 10 new opportunities with 4 own ones, the
  // fields read 10 and 4.
  const selfPotentialNum = countWhere(made, isOwn);
  const sellerNum = headsOf(world, whose);
  return {
    sellerNum,
    potentialNum: made.length,
    avgPotentialNum: averageOf(made.length, sellerNum),
    selfPotentialNum,
    avgSelfPotentialNum: averageOf(selfPotentialNum, sellerNum),
    unReachNum: countWhere(standingsOf(world, period, whose), ({ own }) => isMissed(own)),
  };
};

/**
 * unReachNum counts the standings whose `deep` goal was missed, where the opportunities index
 * looks at `own`; it counts standings, not follow-ups.
 */
const followUps: Index = (world, period, whose) => {
  const made = select(factsOf(world).followUps, { period, whose });
  const deepFollowNum = countWhere(made, ({ isDeep }) => isDeep);
  const sellerNum = headsOf(world, whose);
  return {
    sellerNum,
    followNum: made.length,
    avgFollowNum: averageOf(made.length, sellerNum),
    deepFollowNum,
    avgDeepFollowNum: averageOf(deepFollowNum, sellerNum),
    commentFollowNum: countWhere(made, ({ comments }) => comments.length > 0),
    unReachNum: countWhere(standingsOf(world, period, whose), ({ deep }) => isMissed(deep)),
  };
};

const deals: Index = (world, period, whose) => {
  const formalNum = select(dealsOf(world), { period, whose }).length;
  // serveNum counts follow-ups that have a customer, not distinct customers: two on the same
  // customer add 2.
  const followed = select(factsOf(world).followUps, { period, whose });
  const sellerNum = headsOf(world, whose);
  return {
    sellerNum,
    serveNum: countWhere(followed, ({ customerId }) => customerId !== undefined),
    formalNum,
    avgFormalNum: averageOf(formalNum, sellerNum),
  };
};

/** The period of the dashboard's date row. */
export const dashboardPeriod = (call: Call) => periodOf(jsonParam(call), "startDate", "endDate");

export const parentDepOf = (call: Call) => chosenId(jsonParam(call), "parentDepId");

/**
 * Binds an index when the handler table is built; period and people are read anew from each call.
 */
const total = (index: Index) => (call: Call) =>
  index(call.world, dashboardPeriod(call), whoseOf(call));

const DEPARTMENT = 0;
const PERSON = 1;

/**
 * `field` is the key under which a row carries its figures, so one builder serves three routes. A
 * department row also has depId, which a person's row lacks.
 */
const byUnit = (field: string, index: Index) => (call: Call) => {
  const period = dashboardPeriod(call);
  const rows = unitsBelow(call, parentDepOf(call)).map(({ id, name, isDepartment, whose }) => ({
    id,
    name,
    ...(isDepartment ? { type: DEPARTMENT, depId: id } : { type: PERSON }),
    [field]: index(call.world, period, whose),
  }));
  return { rows };
};

function targetName({ start, end }: Period): string {
  // Start and end are day strings with the last day included, so equal ones mean a single day.
  // 2023-02-01 to 2023-02-28 is a month and 2023-01-01 to 2023-12-31 a year; ending on 2023-12-30
  // instead makes it a range.
  const month = monthOf(start);
  if (start === end) return "日目标";
  if (start === month.start && end === month.end) return "月目标";
  return start.endsWith("-01-01") && end === `${start.slice(0, 4)}-12-31` ? "年目标" : "区间目标";
}

function performanceTotal(call: Call) {
  const period = dashboardPeriod(call);
  const figures = performance(call.world, period, whoseOf(call));
  // A target of 0 is shown as "/", while the numeric prefTarget in the same answer stays 0.
  const prefTargetStr = String(figures.prefTarget || "/");
  return { ...figures, prefTargetName: targetName(period), prefTargetStr };
}

function departmentPerformance(call: Call) {
  const period = dashboardPeriod(call);
  const rows = departmentsBelow(call, parentDepOf(call)).map(({ id, name, hasNext, whose }) => ({
    id,
    name,
    hasNext,
    prefStat: performance(call.world, period, whose),
  }));
  return { rows };
}

/** The best first. */
function staffPerformance(call: Call) {
  // Rows are ordered by proPerf, not by what was paid. Employees who have left are not filtered
  // out here, though headsOf leaves them out of sellerNum.
  const period = dashboardPeriod(call);
  const rows = frontStaff(call.world, whoseOf(call))
    .map(personUnit)
    .map(({ id, name, whose }) => ({
      staffId: id,
      staffName: name,
      ...performance(call.world, period, whose),
    }))
    .sort((one, other) => other.proPerf - one.proPerf);
  return { rows };
}

export const coreIndex: Handlers = {
  "tq-brivo-daily-coreIndex-pref": performanceTotal,
  "tq-brivo-daily-coreIndex-depPref": departmentPerformance,
  "tq-brivo-daily-coreIndex-staffPref": staffPerformance,
  "tq-brivo-daily-coreIndex-potential": total(opportunities),
  "tq-brivo-daily-coreIndex-depPotential": byUnit("potentialStat", opportunities),
  "tq-brivo-daily-coreIndex-follow": total(followUps),
  "tq-brivo-daily-coreIndex-depFollow": byUnit("followStat", followUps),
  "tq-brivo-daily-coreIndex-formal": total(deals),
  "tq-brivo-daily-coreIndex-depFormal": byUnit("formalStat", deals),
};
