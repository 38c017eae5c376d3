import { count, type Fields, Malformed, page } from "../../call";
import type { Assignment } from "../../world/crm/customerWork";
import { chosenId, chosenPeriod, isChosen, isIn } from "../../world/crm/select";
import { staffOf } from "../../world/people";
import type { World } from "../../world/world";

// How the fields of a list's request narrow, order and page its records.

/** Undefined if the request doesn't use the filter. */
export type Test<Record> = ((one: Record) => boolean) | undefined;

export const passing = <Record>(records: Record[], tests: Test<Record>[]): Record[] =>
  records.filter((one) => tests.every((test) => test?.(one) ?? true));

/** The kinds of filter. Each takes the name of its field and what it is compared with. */
export function filtersOf<Record>(fields: Fields) {
  const ifChosen = (name: string, test: (one: Record, chosen: number) => boolean): Test<Record> => {
    const chosen = chosenId(fields, name);
    return chosen === undefined ? undefined : (one) => test(one, chosen);
  };
  const within = (
    from: string,
    to: string,
    dayOf: (one: Record) => string | undefined,
  ): Test<Record> => {
    const period = chosenPeriod(fields, from, to);
    return period && ((one) => isIn(period, dayOf(one)));
  };
  return {
    ifChosen,
    within,
    is: (name: string, codeOf: (one: Record) => number | boolean | undefined) =>
      ifChosen(name, (one, chosen) => Number(codeOf(one)) === chosen),

    contains(name: string, textOf: (one: Record) => string): Test<Record> {
      if (!isChosen(fields[name])) return undefined;
      return (one) => textOf(one).toLowerCase().includes(String(fields[name]).toLowerCase());
    },

    among(name: string, codeOf: (one: Record) => number): Test<Record> {
      const chosen = fields[name];
      if (!isChosen(chosen)) return undefined;
      if (!Array.isArray(chosen)) throw new Malformed(`${name}: list expected`);
      return chosen.length > 0 ? (one) => chosen.map(Number).includes(codeOf(one)) : undefined;
    },

    /** The flag `never` adds records without a follow-up; without a range, only these match. */
    followed(
      from: string,
      to: string,
      never: string,
      dayOf: (one: Record) => string | undefined,
    ): Test<Record> {
      const inRange = within(from, to, dayOf);
      if (fields[never] !== true) return inRange;
      return (one) => dayOf(one) === undefined || (inRange?.(one) ?? false);
    },

    /** The tab `assignFlag` (1: nobody follows it yet, 2: somebody does) and the follower. */
    assigned: (assignmentOf: (one: Record) => Assignment | undefined): Test<Record>[] => [
      ifChosen("assignFlag", (one, flag) => (assignmentOf(one) ? 2 : 1) === flag),
      ifChosen("assignStaffId", (one, staffId) => assignmentOf(one)?.staffId === staffId),
    ],
  };
}

/** By `orderBy`, else by the first of `orders`. Ids break ties: otherwise pages could overlap. */
export function sorted<One extends { id: number }>(
  records: One[],
  { orderBy, orderByDesc }: Fields,
  orders: Record<string, (one: One) => number>,
): One[] {
  const rank = isChosen(orderBy) ? orders[String(orderBy)] : Object.values(orders)[0];
  if (!rank) throw new Malformed("orderBy: unknown");
  const direction = orderByDesc === false ? 1 : -1;
  return [...records].sort((a, b) => direction * (rank(a) - rank(b) || a.id - b.id));
}

export const pageOf = <Record extends object>(
  records: Record[],
  fields: Fields,
  rowOf: (one: Record) => object = (one) => one,
) => ({
  total: records.length,
  rows: page(records, count(fields, "pageNo", 1), count(fields, "pageSize", 20)).map(rowOf),
});

/** Rows say who they are assigned to only if the request asks for it. */
export const assignInfoOf = (world: World, fields: Fields, assignment: Assignment | undefined) =>
  fields.assignInfo === true && assignment
    ? { staffName: staffOf(world, assignment.staffId).name, deadLine: assignment.deadLine }
    : undefined;
