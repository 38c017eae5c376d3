/*
 * Answers the panels on staff performance: people grouped by target reached or by year of entry,
 * tables of opportunities, and the boards for the home page and for one person's card. The
 * handlers first settle whose figures count and over which period, then leave the sums to the
 * world's functions for goals and opportunities. Both boards come from one function, which sets
 * the performance of any period against the target of the current month. That month is read from
 * the world's clock.
 */
import { dayOf } from "../../businessTime";
import { type Call, type Handlers, jsonParam, Malformed, Refusal } from "../../call";
import { termsOf } from "../../world/crm/facts";
import { monthOf, newOpportunities, performanceOf, targetOf } from "../../world/crm/goals";
import { openByState, opportunityTable } from "../../world/crm/opportunityFigures";
import { completionOf, fractionOf } from "../../world/crm/rates";
import { chosenId, type Period, periodOf, sumOf, whoseOf } from "../../world/crm/select";
import { departmentsBelow, frontStaff } from "../../world/crm/units";
import { departmentOf, sellers } from "../../world/people";
import type { World } from "../../world/world";
import { dashboardPeriod, parentDepOf } from "./coreIndex";
import { paymentPeriod } from "./performance";

interface Performer {
  staffId: number;
  amount: number;
  target: number;
  enterYear: number;
}

/**
 * The first method gives the columns, the second the column of one person. Their ids must agree,
 * because they are matched by equality: a person whose id fits no column would still count in the
 * department's total, and the shares would no longer add up.
 */
interface Grouping {
  groupsOf(everybody: Performer[]): { groupRuleId: number; groupRuleName: string }[];
  groupOf(one: Performer): number | undefined;
}

/**
 * The order must stay descending, since the first band whose limit is reached wins. A fraction of
 * 0.9 misses 1 and stops at 0.8, which is group 2; 0.995 also lands there, as nothing is rounded
 * up.
 */
const BANDS = [
  { groupRuleId: 1, groupRuleName: "100%及以上", from: 100 },
  { groupRuleId: 2, groupRuleName: "80%~99%", from: 80 },
  { groupRuleId: 3, groupRuleName: "60%~79%", from: 60 },
  { groupRuleId: 4, groupRuleName: "60%以下", from: 0 },
];

/** By `statType`. Whoever has no target stands in the last band. */
const GROUPINGS: Record<number, Grouping> = {
  1: {
    groupsOf: () => BANDS,
    groupOf: ({ amount, target }) =>
      BANDS.find(({ from }) => fractionOf(amount, target) >= from / 100)?.groupRuleId,
  },
  2: {
    // The columns depend on the people found, with the latest year first.
    groupsOf: (everybody) =>
      [...new Set(everybody.map(({ enterYear }) => enterYear))]
        .sort((one, other) => other - one)
        .map((year) => ({ groupRuleId: year, groupRuleName: `${year}年入职` })),
    groupOf: ({ enterYear }) => enterYear,
  },
};

const amountOf = (people: Performer[]) => sumOf(people, ({ amount }) => amount);

/** All of a caller's rows have the same groups, so that sub-rows match the columns above them. */
function performanceGroups(call: Call) {
  const { world } = call;
  const fields = jsonParam(call);
  const period = dashboardPeriod(call);
  const grouping = GROUPINGS[chosenId(fields, "statType") ?? 0];
  // The perfType is an index into this pair, 0 for happened and 1 for paid. The fallback of -1
  // finds nothing, just as 0 finds no grouping above, so a missing choice is refused by the next
  // check.
  const kind = (["happened", "paid"] as const)[chosenId(fields, "perfType") ?? -1];
  if (!grouping || !kind) throw new Malformed("statType 1 or 2 and perfType 0 or 1 expected");
  // Each person is measured alone, through a set of one id. Whoever has neither performance nor
  // target is left out, and so adds no year column and does not count in staffCount.
  const everybody = frontStaff(world, whoseOf(call))
    .map(({ staffId }) => ({
      staffId,
      amount: performanceOf(world, period, new Set([staffId]))[kind],
      target: targetOf(world, period, new Set([staffId])),
      enterYear: Number(termsOf(world, staffId).enterDay.slice(0, 4)),
    }))
    .filter(({ amount, target }) => amount > 0 || target > 0);
  const groups = grouping.groupsOf(everybody);
  const rows = departmentsBelow(call, parentDepOf(call)).map(({ id, name, hasNext, whose }) => {
    const people = everybody.filter(({ staffId }) => whose.has(staffId));
    // The ratio is a share of this department's row, not of all rows: 300 in a group of a
    // department with 1200 gives 0.25.
    const perfRuleStats = groups.map(({ groupRuleId, groupRuleName }) => {
      const members = people.filter((one) => grouping.groupOf(one) === groupRuleId);
      return {
        groupRuleId,
        groupRuleName,
        totalPerf: amountOf(members),
        staffCount: members.length,
        perfRatio: fractionOf(amountOf(members), amountOf(people)),
      };
    });
    return { depId: id, depName: name, hasNext, perfRuleStats };
  });
  return { rows };
}

/**
 * Returns a handler: the kind is fixed when the table at the end is built, the call comes later.
 */
const opportunitiesOf = (kind: "seller" | "operator") => (call: Call) =>
  opportunityTable(call.world, kind, {
    period: periodOf(jsonParam(call), "createdDateBegin", "createdDateEnd"),
    whose: whoseOf(call),
  });

const thisMonth = (world: World) => monthOf(dayOf(world.now()));

/** The caller's own opportunities of this month that are still open. */
function openThisMonth({ world, session }: Call) {
  const mine = newOpportunities(world, thisMonth(world), new Set([session.staff.staffId]));
  const { open, noContact, states } = openByState(mine);
  return { potentialNum: open, noContactNum: noContact, states };
}

/** Whatever the period, the rates refer to this month's target, which the board shows. */
function boardOf(world: World, period: Period, whose: ReadonlySet<number>) {
  const monthTarget = targetOf(world, thisMonth(world), whose);
  const { happened, paid, competed } = performanceOf(world, period, whose);
  return {
    monthTarget,
    proPerf: happened,
    proPerfCompleteRate: completionOf(happened, monthTarget),
    payPerf: paid,
    payPerfCompleteRate: completionOf(paid, monthTarget),
    competePerf: competed,
    competePerfCompleteRate: completionOf(competed, monthTarget),
  };
}

function homeBoard(call: Call) {
  return boardOf(call.world, paymentPeriod(call), whoseOf(call));
}

function staffBoard(call: Call) {
  const { world } = call;
  const staffId = chosenId(jsonParam(call), "staffId");
  if (staffId === undefined) throw new Malformed("staffId: id expected");
  const staff = world.staff.find((one) => one.staffId === staffId);
  // An unknown id and a person outside the caller's reach get the same refusal.
  if (!staff || !whoseOf(call).has(staffId)) throw new Refusal("无权查看该员工的业绩");
  // The card uses the current month whatever period the call names, for this person and for the
  // colleagues compared below.
  const monthOfOne = (id: number) => boardOf(world, thisMonth(world), new Set([id]));
  const board = monthOfOne(staffId);
  // Only a strictly higher paid performance counts as ahead, so equals share a rank: 900, 700, 700
  // and 400 rank 1, 2, 2 and 4. The comparison is with sellers of the same department, and it
  // computes a whole board for each of them.
  const ahead = sellers(world).filter(
    (one) => one.depId === staff.depId && monthOfOne(one.staffId).payPerf > board.payPerf,
  );
  return {
    ...board,
    staffName: staff.name,
    depName: departmentOf(world, staff).depName,
    depRank: ahead.length + 1,
    enterDate: `${termsOf(world, staffId).enterDay} 00:00:00`,
  };
}

export const staffStats: Handlers = {
  "tq-brivo-daily-findStaffPerfRuleStat": performanceGroups,
  "tq-brivo-stat-sellerPotentialSimpleStat": opportunitiesOf("seller"),
  "tq-brivo-stat-operationalStaffPotentialSimpleStat": opportunitiesOf("operator"),
  "tq-brivo-stat-sellerPotentialOverview": openThisMonth,
  "tq-brivo-performance-stat-staffHomePagePerfStat": homeBoard,
  "tq-brivo-performance-stat-staffCardPerfStat": staffBoard,
};
