/*
 * Answers what one person achieved, the caller unless the request names someone else. All three
 * statistics start from `personOf` and then read the shared orders and goals: one splits the paid
 * amount by class, one walks back through the months, and one lists the orders themselves. Nothing
 * here changes the world. The class list for the filter comes straight from the dictionary.
 */
import { DAY, dayOf, dayStart } from "../../businessTime";
import { type Call, type Handlers, jsonParam } from "../../call";
import { newCustomersOf } from "../../world/crm/deals";
import { factsOf } from "../../world/crm/facts";
import { monthOf, performanceOf, targetOf } from "../../world/crm/goals";
import { countWhere } from "../../world/crm/opportunityFigures";
import type { Order } from "../../world/crm/records";
import { chosenId, chosenPeriod, select, sumOf, type Whose, whoseOf } from "../../world/crm/select";
import { findCustomer } from "../../world/customers";
import { performanceClasses } from "../../world/dictionaries";
import { pageOf } from "./listQuery";
import { paymentPeriod } from "./performance";

// One person's performance: by class, by month, and order by order.

const TREND_MONTHS = 6;

/** The date filters of the records, each with the field of an order that it applies to. */
const RANGES = [
  ["receivePaymentTime", "payDay"],
  ["proDate", "day"],
  ["payDate", "payDay"],
  ["competeDate", "competeDay"],
] as const;

const personOf = (call: Call): Whose =>
  whoseOf(call, { staffId: chosenId(jsonParam(call), "staffId") ?? call.session.staff.staffId });

const amountOf = (orders: Order[]) => sumOf(orders, ({ amount }) => amount);

function composition(call: Call) {
  const selection = { period: paymentPeriod(call), whose: personOf(call) };
  // Orders are picked by the day they were paid, so one made in the period but paid after it is
  // left out of the classes and counts.
  const paid = select(factsOf(call.world).orders, selection, { day: "payDay" });
  return {
    performanceClassList: performanceClasses
      .map(({ codeValue, codeName }) => ({
        performanceClassName: codeName,
        performance: amountOf(paid.filter(({ classId }) => classId === codeValue)),
      }))
      .filter(({ performance }) => performance !== 0),
    ...newCustomersOf(call.world, selection),
    firstPurchase: countWhere(paid, ({ kind }) => kind === "first"),
    renew: countWhere(paid, ({ kind }) => kind === "addOn"),
  };
}

function trend(call: Call) {
  const { world } = call;
  const whose = personOf(call);
  const rows: object[] = [];
  // The loop has no step of its own: the body moves `month` back, and the growing `rows` end it.
  // Adding at the front puts the oldest month first.
  for (let month = monthOf(dayOf(world.now())); rows.length < TREND_MONTHS; ) {
    rows.unshift({
      month: Number(month.start.slice(5, 7)),
      target: targetOf(world, month, whose),
      performance: performanceOf(world, month, whose).paid,
    });
    // One day before the first of a month falls in the month before, whatever its length:
    // 2024-03-01 leads to 2024-02-29 and so to February, and January leads to the December of the
    // previous year.
    month = monthOf(dayOf(dayStart(month.start) - DAY));
  }
  return { rows };
}

function records(call: Call) {
  const fields = jsonParam(call);
  const classId = chosenId(fields, "performanceClassId");
  // `filter` returns a new array, so the in-place sort leaves the world's own list of orders as it
  // was. Orders of the same day go by id, highest first.
  let orders = select(factsOf(call.world).orders, { whose: personOf(call) })
    .filter((one) => classId === undefined || one.classId === classId)
    .sort((one, other) => other.day.localeCompare(one.day) || other.id - one.id);
  // Each pass narrows what the one before left, so an order must satisfy all the ranges given.
  for (const [name, day] of RANGES) {
    orders = select(
      orders,
      { period: chosenPeriod(fields, `${name}Begin`, `${name}End`) },
      { day },
    );
  }
  const shown = pageOf(orders, fields, (one) => ({
    id: one.id,
    customerName: findCustomer(call.world, one.customerId)?.name,
    matName: one.product.shortName,
    totalSum: one.amount,
    proDate: one.day,
    payDate: one.payDay,
    competeDate: one.competeDay,
  }));
  // The sum covers every order that passed the filters, not just those on the page returned.
  return { ...shown, sum: { totalSum: amountOf(orders) } };
}

export const personalPerformance: Handlers = {
  "tq-brivo-performance-stat-findPerformanceClassList": () => ({
    rows: performanceClasses.map(({ codeValue, codeName }) => ({ id: codeValue, name: codeName })),
  }),
  "tq-brivo-performance-stat-staffPerformanceConsistStat": composition,
  "tq-brivo-performance-stat-staffPerformanceTrendStat": trend,
  "tq-brivo-performance-stat-staffPerformanceDetailStat": records,
};
