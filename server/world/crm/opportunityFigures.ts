/*
 * Computes one set of opportunity figures for sellers, who are credited as followers, or for
 * operators, who are credited as creators. `opportunityTable` first narrows the opportunities and
 * first orders to those that `whose` may see, then has `figuresOf` count them for one person per
 * row and for all the people together in the sum. The percentages are taken of the period's
 * opportunities that aren't void.
 */
import { customerStates } from "../dictionaries";
import { departmentOf, LEVEL, type Staff, sellers } from "../people";
import type { World } from "../world";
import { factsOf } from "./facts";
import { isOwn } from "./goals";
import { fractionOf, percentOf } from "./rates";
import type { Opportunity } from "./records";
import { type Period, select, type Whose } from "./select";

// What became of a period's opportunities, by their follower (sellers) or creator (operators).

export const countWhere = <Record>(records: Record[], test: (one: Record) => boolean): number =>
  records.filter(test).length;

/** The open opportunities with a contact, by customer state, and the number of those without. */
export function openByState(opportunities: Opportunity[]) {
  const open = opportunities.filter(({ outcome }) => outcome === "open");
  const reached = open.filter(({ hasContact }) => hasContact);
  return {
    open: open.length,
    noContact: open.length - reached.length,
    states: customerStates.map(({ codeValue, codeName }) => ({
      stateId: codeValue,
      stateName: codeName,
      potentialNum: countWhere(reached, (one) => one.customerStateId === codeValue),
    })),
  };
}

/**
 * `theirs` must not be limited to the period beforehand, because the closings are selected from it
 * by another day than the rest.
 */
function figuresOf(theirs: Opportunity[], period: Period, newCustomerNum: number) {
  const made = select(theirs, { period });
  const valid = made.filter(({ outcome }) => outcome !== "void");
  // An opportunity made in March and closed in April counts here for April, but under "formal" for
  // March. This count isn't a subset of `valid`, so its rate can pass 100%: 3 closings against 2
  // new ones give "150%".
  const closedThen = select(theirs, { period }, { day: "closedDay" });
  const { open, noContact, states } = openByState(valid);
  const isClosed = ({ outcome }: Opportunity) => outcome === "closed";
  // With 12 valid ones, `withRate("formal", 3)` gives `formalCount: 3` and `formalRateStr: "25%"`.
  const withRate = (name: string, count: number) => ({
    [`${name}Count`]: count,
    [`${name}RateStr`]: percentOf(count, valid.length),
  });
  const reached = countWhere(valid, ({ hasContact }) => hasContact);
  const closedByOther = countWhere(valid, ({ outcome }) => outcome === "closedByOther");
  return {
    newPotentialCount: valid.length,
    selfPotentialCount: countWhere(valid, isOwn),
    operationSharePotentialCount: valid.length - countWhere(valid, isOwn),
    deleteCount: made.length - valid.length,
    newCustomerNum,
    ...withRate("validClue", reached),
    ...withRate("potential", open),
    ...withRate("formal", countWhere(valid, isClosed)),
    ...withRate("otherFormal", closedByOther),
    ...withRate("cycleFormal", countWhere(closedThen, isClosed)),
    ...withRate("noContact", noContact),
    states: states.map((state) => ({
      ...state,
      rate: fractionOf(state.potentialNum, valid.length),
      rateStr: percentOf(state.potentialNum, valid.length),
    })),
  };
}

/**
 * The fields that credit a record to a person. The two kinds of record name their operator
 * differently.
 */
const KINDS = {
  seller: { opportunity: "staffId", order: "staffId" },
  operator: { opportunity: "creatorId", order: "operatorId" },
} as const;

/**
 * One row for each seller or operator, the busiest first, and their sum. For an operator outside
 * `whose`, the row counts only what they shared with the staff in `whose`.
 */
export function opportunityTable(
  world: World,
  kind: keyof typeof KINDS,
  { period, whose, followOrder }: { period: Period; whose: Whose; followOrder?: number },
) {
  const by = KINDS[kind];
  const facts = factsOf(world);
  const isSeen = (...owners: (number | undefined)[]) =>
    owners.some((staffId) => staffId !== undefined && whose.has(staffId));
  // For operators, either the follower or the creator may be in `whose`; for sellers both checks
  // read the same field.
  const opportunities = facts.opportunities
    .filter((one) => isSeen(one.staffId, one[by.opportunity]))
    .filter((one) => followOrder === undefined || one.followOrder === followOrder);
  // First orders stand for the new customers. `followOrder` doesn't narrow them, so
  // `newCustomerNum` stays the same whichever one is chosen.
  const firstOrders = facts.orders.filter(
    (one) => one.kind === "first" && isSeen(one.staffId, one[by.order]),
  );
  const figures = (people: Staff[]) => {
    const theirs = new Set(people.map(({ staffId }) => staffId));
    return figuresOf(
      select(opportunities, { whose: theirs }, { staff: by.opportunity }),
      period,
      select(firstOrders, { period, whose: theirs }, { staff: by.order }).length,
    );
  };
  const people =
    kind === "seller"
      ? sellers(world).filter(({ staffId }) => whose.has(staffId))
      : world.staff.filter(({ level }) => level === LEVEL.operator);
  const rows = people
    .map((one) => {
      const { id: depId, depName } = departmentOf(world, one);
      const who = { staffId: one.staffId, staffName: one.name, depId, depName, deptName: depName };
      return { ...who, ...figures([one]) };
    })
    .sort((one, other) => other.newPotentialCount - one.newPotentialCount);
  // The sum is computed afresh from everybody's records, since the rows' rounded percentages can't
  // be added up.
  return { rows, sum: figures(people) };
}
