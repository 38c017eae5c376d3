/*
 * Answers the home screen's calls: counts of opportunities and customers, performance panels by
 * department and by person, a position lookup and a refund scan. The counting handlers take the
 * records in the caller's scope from `whoseOf` and narrow them by period where one applies. Both
 * panels run through `performanceRows`, which needs a list of units and a function that names
 * their id fields.
 */
import { dayOf } from "../../businessTime";
import { type Call, type Handlers, jsonParam, Malformed, Refusal } from "../../call";
import { dealsOf } from "../../world/crm/deals";
import { factsOf } from "../../world/crm/facts";
import { newOpportunities, performanceOf, targetOf } from "../../world/crm/goals";
import { countWhere } from "../../world/crm/opportunityFigures";
import { fractionOf } from "../../world/crm/rates";
import { chosenId, type Period, periodOf, select, whoseOf } from "../../world/crm/select";
import { departmentsBelow, frontStaff, personUnit, type Unit } from "../../world/crm/units";
import { paymentPeriod } from "./performance";
import { waitingOn } from "./waitService";

// The workbench home's own calls.

const today = ({ world }: Call): Period => ({ start: dayOf(world.now()), end: dayOf(world.now()) });

/** 未跟进 counts those without contact yet; 已跟进 today's follow-ups, like the list behind it. */
function opportunityCounts(call: Call) {
  jsonParam(call);
  const { opportunities, followUps } = factsOf(call.world);
  const whose = whoseOf(call);
  // No period is passed, so open opportunities count whatever their age, while the follow-ups
  // below are today's.
  const open = select(opportunities, { whose }).filter(({ outcome }) => outcome === "open");
  const todays = select(followUps, { period: today(call), whose });
  // `followCount` counts follow-ups, not opportunities: two on the same opportunity today add 2.
  // Those without an `opportunityId` are left out.
  return {
    potentialCount: open.length,
    beFollowedCount: countWhere(open, ({ hasContact }) => !hasContact),
    followCount: countWhere(todays, ({ opportunityId }) => opportunityId !== undefined),
  };
}

/** Each count equals the list that its card opens; 待交接 opens only today's. */
function customerCounts(call: Call) {
  jsonParam(call);
  const day = dayOf(call.world.now());
  const toServe = waitingOn(call, "toServe");
  // Days are compared as strings, which works because year, month and day stand in that order. Due
  // yesterday is overdue, due today is not.
  return {
    formalUserNum: select(dealsOf(call.world), { whose: whoseOf(call) }).length,
    toServerNum: toServe.length,
    overdueNum: countWhere(toServe, ({ dueDay }) => dueDay < day),
    toJoinNum: countWhere(waitingOn(call, "toJoin"), ({ dueDay }) => dueDay === day),
  };
}

/**
 * Three counts over one requested period and one scope: opportunities created, follow-ups marked
 * deep, and deals. The deep ones count whether they concern an opportunity or a customer.
 */
function periodCounts(call: Call) {
  const { world } = call;
  const period = periodOf(jsonParam(call), "createdDateBegin", "createdDateEnd");
  const whose = whoseOf(call);
  const followUps = select(factsOf(world).followUps, { period, whose });
  return {
    allCount: newOpportunities(world, period, whose).length,
    deepFollowCount: countWhere(followUps, ({ isDeep }) => isDeep),
    newCustomerCount: select(dealsOf(world), { period, whose }).length,
  };
}

/** The paid performance, the month's best first. */
function performanceRows(call: Call, units: Unit[], head: (unit: Unit) => object) {
  const { world } = call;
  const month = paymentPeriod(call);
  const rows = units.map((unit) => {
    // Kept in a variable because the completion rate below divides this same figure by the target.
    const monthPerformance = performanceOf(world, month, unit.whose).paid;
    const monthTarget = targetOf(world, month, unit.whose);
    // A target of 0 gives "/" instead of a division by zero.
    return {
      ...head(unit),
      dayPerformance: performanceOf(world, today(call), unit.whose).paid,
      monthPerformance,
      monthTarget,
      monthCompleteRate: monthTarget ? fractionOf(monthPerformance, monthTarget) : "/",
    };
  });
  // `rows` is a fresh array from `map`, so sorting it in place changes nobody else's data. Equal
  // performances keep the order of the units.
  return { rows: rows.sort((one, other) => other.monthPerformance - one.monthPerformance) };
}

const departmentPerformance = (call: Call) =>
  performanceRows(call, departmentsBelow(call), ({ id, name }) => ({ depId: id, depName: name }));

function staffPerformance(call: Call) {
  // `personUnit` turns people into units, so that one person is computed exactly like a whole
  // department.
  const people = frontStaff(call.world, whoseOf(call)).map(personUnit);
  return performanceRows(call, people, ({ id, name }) => ({ staffId: id, staffName: name }));
}

/** This server has no map: every position lies in the company's own market. */
function address(call: Call) {
  const { lng, lat, coordType } = jsonParam(call);
  // Numbers sent as strings are refused, although the answer gives them back as strings: 113.26
  // returns as "113.26".
  if (typeof lng !== "number" || typeof lat !== "number" || coordType !== "wgs84ll") {
    throw new Malformed("lng, lat: WGS-84 coordinates expected");
  }
  return {
    longitude: String(lng),
    latitude: String(lat),
    province: "广东",
    provinceId: "44",
    city: "广州",
    cityId: "4401",
    district: "东区",
    districtId: "440101",
    town: "中山路",
    townId: "44010101",
  };
}

/** This server keeps no advance payments, so it only checks the code. */
function refund(call: Call) {
  const code = jsonParam(call);
  if (chosenId(code, "advanceId") === undefined) throw new Malformed("advanceId: id expected");
  // A missing `clientId` matches no customer either, so it ends in the same refusal as an unknown
  // one; a missing `advanceId` has already failed as malformed.
  if (!call.world.customers.some(({ customerId }) => customerId === chosenId(code, "clientId"))) {
    throw new Refusal("没有找到这位客户");
  }
  return {};
}

export const workbenchHome: Handlers = {
  "tq-brivo-potentialUser-stat": opportunityCounts,
  "tq-brivo-customer-stat-getFormalUserCountStat": customerCounts,
  "tq-brivo-stat-staffPotentialSimpleChangeStat": periodCounts,
  "tq-brivo-performance-stat-depPerformanceSimpleStat": departmentPerformance,
  "tq-brivo-performance-stat-staffPerformanceSimpleStat": staffPerformance,
  "tq-brivo-position-getIPPositionAddress": address,
  "tq-brivo-enroll-scanRefundEnroll": refund,
};
