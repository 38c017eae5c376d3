import type { Envelope } from "@/core/http/jxFetch";
import { totalOf } from "@/core/numbers/figure";
import { asId, asNumber, asPage, asText, asTextOrEmpty, type Id, map } from "@/core/reading/answer";
import { dataOf } from "@/core/reading/success";
import { stringUtils } from "@/core/text/stringUtils";

// The performance of departments or of staff, each row with its change against last year.

/** Mind the names: 回款 is `performance`, and `payPerformance` is 竞赛. */
const AMOUNTS = ["proPerformance", "performance", "payPerformance"] as const;
export type Amount = (typeof AMOUNTS)[number];

export const isAmount = (key: unknown): key is Amount => AMOUNTS.includes(key as Amount);

/** A fraction becomes its percentage; a string such as "/" stays. */
const asRate = map((value) => asNumber(value) ?? asText(value), stringUtils.toPercent);

/** The figures that both tables have in a row. */
export const FIGURES = {
  target: asNumber,
  proPerformance: asNumber,
  performance: asNumber,
  payPerformance: asNumber,
  proCompleteRate: asRate,
  completeRate: asRate,
  payCompleteRate: asRate,
  wholesaleNewCustomerNum: asNumber,
  retailNewCustomerNum: asNumber,
};

type Change = Record<Amount, string>;

export interface Changes {
  of(id: Id | undefined): Change | undefined;
  whole: Change | undefined;
}

export interface Comparison<Row> {
  rows: Row[];
  changes: Changes;
}

const readChanges = asPage({
  depId: asId,
  staffId: asId,
  proPerformance: asTextOrEmpty,
  performance: asTextOrEmpty,
  payPerformance: asTextOrEmpty,
});

type IdField = "depId" | "staffId";

/** The last row of an answer has the changes of the totals. */
export function changesBy(idField: IdField, data: unknown): Changes {
  const { rows } = readChanges(data);
  const byId = new Map<string, Change>();
  for (const row of rows) {
    const id = String(row[idField]);
    if (!byId.has(id)) byId.set(id, row);
  }
  return { of: (id) => (id === undefined ? undefined : byId.get(String(id))), whole: rows.at(-1) };
}

export const NO_COMPARISON: Comparison<never> = {
  rows: [],
  changes: changesBy("depId", undefined),
};

interface Source<Row> {
  idField: IdField;
  fetchRows(query: object): Promise<Envelope>;
  readRows(data: unknown): Row[];
  fetchChanges(query: object): Promise<Envelope>;
}

/** The rows are useful without their changes, so a failure of the second request isn't reported. */
export async function fetchComparison<Row>(
  source: Source<Row>,
  query: object,
): Promise<Comparison<Row>> {
  const rows = source.readRows(dataOf(await source.fetchRows(query)));
  const answer = await source
    .fetchChanges(query)
    .then(dataOf)
    .catch(() => undefined);
  return { rows, changes: changesBy(source.idField, answer) };
}

export const headerTotal = (rows: readonly object[], field: string): number =>
  stringUtils.roundFun(totalOf(rows, field), 1);
