/*
 * Answers four requests by pairing a source of lines, departments or staff, with a kind of
 * figures, amounts or change since last year. A source turns the request into lines, each with a
 * head to show and the set of staff ids whose records count. `figures` or `changes` then fills in
 * the numbers of each line for the payment period in the request. Because both read nothing from a
 * line but its head and its ids, a new kind of row needs just another source.
 */
import { dayOf } from "../../businessTime";
import { type Call, type Handlers, jsonParam, Malformed } from "../../call";
import { newCustomersOf } from "../../world/crm/deals";
import { earlier, performanceOf, targetOf } from "../../world/crm/goals";
import { fractionOf } from "../../world/crm/rates";
import { chosenId, type Period, periodOf, type Whose, whoseOf } from "../../world/crm/select";
import { departmentsBelow, frontStaff } from "../../world/crm/units";
import { type Staff, sellers } from "../../world/people";
import type { World } from "../../world/world";

// The performance of departments and of staff, against the target and against last year.

/** A row without its figures: its id and name fields, and whose records it counts. */
interface Line {
  head: object;
  whose: Whose;
}

export const paymentPeriod = (call: Call): Period =>
  periodOf(jsonParam(call), "receivePaymentTimeBegin", "receivePaymentTimeEnd");

const departmentLines = (call: Call): Line[] =>
  departmentsBelow(call, chosenId(jsonParam(call), "depId")).map(
    ({ id, name, hasNext, whose }) => ({
      head: { depId: id, depName: name, isNext: hasNext },
      whose,
    }),
  );

const IN_SERVICE: Record<number, (one: Staff) => boolean> = {
  1: ({ hasLeft }) => !hasLeft,
  2: ({ hasLeft }) => hasLeft,
  3: () => true,
};

function chosenStaff(call: Call): Staff[] {
  const { world } = call;
  const fields = jsonParam(call);
  // A personal request falls back to the caller when it names nobody, and skips the `staffFlag`
  // and `isOnlySeller` filters below.
  if (fields.isPersonal) {
    const whose = whoseOf(call, {
      staffId: chosenId(fields, "staffId") ?? call.session.staff.staffId,
    });
    return world.staff.filter(({ staffId }) => whose.has(staffId));
  }
  // No flag means 3, which lets everyone through. A code without a predicate is refused instead of
  // passing for "no filter".
  const isWanted = IN_SERVICE[chosenId(fields, "staffFlag") ?? 3];
  if (!isWanted) throw new Malformed("staffFlag: 1, 2 or 3 expected");
  // The set holds `Staff` objects and compares them by identity, so `sellers` and `frontStaff`
  // must yield the same objects, not copies.
  const selling = new Set(sellers(world));
  return frontStaff(world, whoseOf(call, { depId: chosenId(fields, "depId") })).filter(
    (one) => isWanted(one) && (!fields.isOnlySeller || selling.has(one)),
  );
}

const staffLines = (call: Call): Line[] =>
  chosenStaff(call).map(({ staffId, name }) => ({
    head: { staffId, staffName: name },
    whose: new Set([staffId]),
  }));

function figuresOf(world: World, period: Period, whose: Whose) {
  const target = targetOf(world, period, whose);
  const { happened, paid, competed } = performanceOf(world, period, whose);
  // The outgoing names don't line up with the inner ones: `payPerformance` carries `competed`,
  // while `paid` goes out as plain `performance`. `changesOf` uses the same mapping, so change
  // both together.
  return {
    target,
    proPerformance: happened,
    performance: paid,
    payPerformance: competed,
    proCompleteRate: fractionOf(happened, target),
    completeRate: fractionOf(paid, target),
    payCompleteRate: fractionOf(competed, target),
    ...newCustomersOf(world, { period, whose }),
  };
}

const yearBefore = (day: string) => `${Number(day.slice(0, 4)) - 1}${day.slice(4)}`;

/**
 * Rounding after multiplying by 10,000 keeps two decimals: 130 against 120 gives 833.33, then 833,
 * then "8.33%". A zero base has no ratio and shows "-".
 */
const changeText = (now: number, then: number) =>
  then === 0 ? "-" : `${Math.round(((now - then) / then) * 10_000) / 100}%`;

/** A period that hasn't ended is compared only up to the same day of last year. */
function changesOf(world: World, period: Period, whose: Whose) {
  // On 2024-05-10, a period of the whole of 2024 is set against 2023-01-01 to 2023-05-10.
  const end = earlier(period.end, dayOf(world.now()));
  const now = performanceOf(world, period, whose);
  const then = performanceOf(
    world,
    { start: yearBefore(period.start), end: yearBefore(end) },
    whose,
  );
  return {
    proPerformance: changeText(now.happened, then.happened),
    performance: changeText(now.paid, then.paid),
    payPerformance: changeText(now.competed, then.competed),
  };
}

const figures = (linesOf: (call: Call) => Line[]) => (call: Call) => {
  const period = paymentPeriod(call);
  return {
    rows: linesOf(call).map(({ head, whose }) => ({
      ...head,
      ...figuresOf(call.world, period, whose),
    })),
  };
};

/** The last row is the change of the whole. */
const changes = (linesOf: (call: Call) => Line[]) => (call: Call) => {
  const period = paymentPeriod(call);
  const lines = linesOf(call);
  // Percentages can't be added up, so the whole is computed afresh from the union of ids. The set
  // counts a person once even if two lines include them.
  const whole = { head: {}, whose: new Set(lines.flatMap(({ whose }) => [...whose])) };
  return {
    rows: [...lines, whole].map(({ head, whose }) => ({
      ...head,
      ...changesOf(call.world, period, whose),
    })),
  };
};

export const performance: Handlers = {
  "tq-brivo-performance-stat-depPerfDetStat": figures(departmentLines),
  "tq-brivo-performance-stat-depPerfIncreaseStat": changes(departmentLines),
  "tq-brivo-performance-stat-staffPerfDetStat": figures(staffLines),
  "tq-brivo-performance-stat-staffPerfIncreaseStat": changes(staffLines),
};
