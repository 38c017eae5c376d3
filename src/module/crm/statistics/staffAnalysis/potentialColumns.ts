/*
 * Defines the columns of the opportunity analysis for operators and sellers, and shapes the answer
 * to fit them. Part of the columns is fixed; the rest depends on the customer states in the data.
 * prepareAnalysisRow flattens a row's states into fields named after the state's id, and
 * getTableHeader builds columns with the same names, so the two have to agree on the prefixes.
 * Rows are prepared with the same role that picks the header, since the pressable keys differ too.
 */
import {
  type Columns,
  sharedColumns,
  type TableColumn,
  type TableRow,
} from "@/component/table/types";
import { getEmptyValueKeys } from "@/core/list/rowFields";
import type { Figure } from "@/core/numbers/figure";
import { asTextOrEmpty, type Id } from "@/core/reading/answer";
import { EPageType } from "../enums";

/** The opportunities in one customer state. */
interface StateStat {
  stateId: Id;
  stateName?: string;
  potentialNum?: number;
  rate?: Figure;
  /**
   * The form that stands below the count and in the total.
   */
  rateStr?: Figure;
}

/** A member of staff's figures, or their sum. */
type WithStates = object & { states?: readonly StateStat[] };

/** Prefix of a state column's key; the state's id follows. */
export const STATE_COUNT = "potentialNum_";

const count = (label: string, key: string): TableColumn => ({ label, key, sort: true });

/** A count with its rate below; sorts by the rate. */
const rated = (label: string, name: string, width?: number): TableColumn => ({
  ...count(label, `${name}Count`),
  subValueKey: `${name}RateStr`,
  sortField: `${name}RateStr`,
  sortDataType: "percent",
  ...(width && { width }),
});

/**
 * These columns name a person, so withTotal leaves them without a total.
 */
const WHO: TableColumn[] = [
  { label: "序号", key: "indexNum", width: 50 },
  { label: "人员", key: "staffName", subValueKey: "deptName" },
];

/**
 * The noContactCount column must remain in this list: getTableHeader inserts the state columns in
 * front of it and would drop them if it were gone.
 */
const outcomes = (ownDeals: string) => [
  rated("未成交数(率)", "potential", 120),
  rated(ownDeals, "formal", 120),
  rated("他人成交数(率)", "otherFormal", 120),
  rated("周期内成交数(率)", "cycleFormal", 120),
  count("新客数", "newCustomerNum"),
  rated("未建联(率)", "noContact"),
];

export const operationsAnalysisHeader = sharedColumns([
  ...WHO,
  count("总商机", "newPotentialCount"),
  rated("建联数(率)", "validClue"),
  ...outcomes("成交数(率)"),
]);

export const sellerAnalysisHeader = sharedColumns([
  ...WHO,
  count("总商机", "newPotentialCount"),
  count("自建", "selfPotentialCount"),
  count("运营分享", "operationSharePotentialCount"),
  ...outcomes("本人成交数(率)"),
  count("作废商机", "deleteCount"),
]);

const OUTCOME_KEYS = [
  "potentialCount",
  "cycleFormalCount",
  "formalCount",
  "noContactCount",
  "newCustomerNum",
  "otherFormalCount",
];

/**
 * Operators can press validClueCount, sellers the self-created, shared and deleted counts; the
 * outcome keys are common to both.
 */
export const operationEnablePressKeys = ["newPotentialCount", "validClueCount", ...OUTCOME_KEYS];

export const saleEnablePressKeys = [
  "newPotentialCount",
  "selfPotentialCount",
  "operationSharePotentialCount",
  ...OUTCOME_KEYS,
  "deleteCount",
];

/**
 * A state with id 7, 4 opportunities and rateStr "40%" becomes potentialNum_7: 4 and rateStr_7:
 * "40%", with rate_7 beside them. Missing states give an empty object; if an id occurs twice, the
 * later entry wins.
 */
export const formatStateStats = (states: readonly StateStat[] = []): TableRow =>
  Object.fromEntries(
    states.flatMap(({ stateId, potentialNum, rate, rateStr }) => [
      [`${STATE_COUNT}${stateId}`, potentialNum],
      [`rate_${stateId}`, rate],
      [`rateStr_${stateId}`, rateStr],
    ]),
  );

/**
 * stateFields has three fields per state, and the filter picks the counts, so the rates are never
 * offered as pressable. The candidates are then checked against the row together with its state
 * fields.
 */
export function getPressKeys(row: object, stateFields: object, isOperation: boolean): string[] {
  return getEmptyValueKeys({ ...row, ...stateFields }, [
    ...Object.keys(stateFields).filter((key) => key.includes(STATE_COUNT)),
    ...(isOperation ? operationEnablePressKeys : saleEnablePressKeys),
  ]);
}

/** A row of the answer as the columns of `getTableHeader` read it. */
export function prepareAnalysisRow<Row extends WithStates>(row: Row, isOperation: boolean) {
  // Computed once, for the row and for its pressable keys. The state fields are spread after the
  // row and win over fields of the same name.
  const stateFields = formatStateStats(row.states);
  return { ...row, ...stateFields, enablePressKeys: getPressKeys(row, stateFields, isOperation) };
}

/**
 * A column with a second value gets both in one text: 9 and "90%" give "9 / 90%". A plain count
 * takes the sum's value as it is.
 */
function withTotal(column: TableColumn, sum: TableRow): TableColumn {
  const { key, subValueKey } = column;
  if (WHO.some((one) => one.key === key)) return { ...column };
  const value = subValueKey
    ? `${asTextOrEmpty(sum[key])} / ${asTextOrEmpty(sum[subValueKey])}`
    : sum[key];
  return { ...column, value };
}

function stateColumn({ stateId, stateName }: StateStat, index: number, sum: WithStates) {
  // Totals are matched by id, not by position, so the sum may list the states in another order.
  // The comparison is strict: 7 and "7" do not match, and a state without a match gets no value.
  const total = sum.states?.find((state) => state.stateId === stateId);
  return {
    label: stateName,
    key: `${STATE_COUNT}${stateId}`,
    subValueKey: `rateStr_${stateId}`,
    sort: true,
    ...(index === 0 && { defaultSort: true }),
    ...(total && {
      value: `${asTextOrEmpty(total.potentialNum)} / ${asTextOrEmpty(total.rateStr)} `,
    }),
  };
}

/** Every column with its total; the first row's states stand before 未建联(率). */
export function getTableHeader(
  rows: readonly WithStates[],
  sum: WithStates,
  type: EPageType | number | undefined,
): Columns {
  // Any type other than OPERATION, undefined included, gets the sellers' columns.
  const fixed = type === EPageType.OPERATION ? operationsAnalysisHeader : sellerAnalysisHeader;
  // Even a missing sum is read with an empty list of states.
  const { states = [], ...totals } = sum;
  // A sum that is empty or holds nothing but an empty list of states gives headers without totals.
  const hasSum = states.length > 0 || Object.keys(totals).length > 0;
  // The first row decides which states get a column and in what order; without rows there are
  // none. The first of them is the default sort column.
  const ofStates = (rows[0]?.states ?? []).map((state, index) => stateColumn(state, index, sum));
  // Both branches return copies, so the totals of one answer never end up in the shared column
  // lists.
  return fixed.flatMap((column) => [
    ...(column.key === "noContactCount" ? ofStates : []),
    hasSum ? withTotal(column, totals) : { ...column },
  ]);
}
