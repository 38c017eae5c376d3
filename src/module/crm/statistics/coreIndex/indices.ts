/*
 * Describes each core index as an object that knows how to fetch its units, which counts can be
 * pressed, its columns and what a press does. fetchUnitRows combines such an object with the place
 * where the rows appear: it fetches flat rows, marks the cells that have something to open and
 * adds the extras of that place. Presses are turned into route targets by presses.ts, and
 * navigation happens here.
 */
import type { Columns, RowMarks } from "@/component/table/types";
import { getEmptyValueKeys } from "@/core/list/rowFields";
import { NavigationService } from "@/core/navigation/NavigationService";
import { dataOf } from "@/core/reading/success";
import { finishTableHeader, followTableHeader, potentialTableHeader } from "../columns";
import { dailyStatApi } from "../dailyStatApi";
import { ETableDimensionType } from "../enums";
import { withRates } from "../renderRateInfo";
import { followPress, formalPress, potentialPress, type Unit, type UnitPress } from "./presses";

/** A department or a member of staff, with the figures of one index. */
export type UnitRow = Unit & RowMarks & { depId?: Unit["id"]; sellerNum?: number };

/** How the three indices that are counted by department differ. */
export interface CoreIndex {
  /**
   * Rows must come back flat, because the columns and keysToCheck look the figures up directly on
   * the row.
   */
  fetchUnits(filter: object): Promise<UnitRow[]>;
  /** The counts that open the list behind them. */
  keysToCheck: string[];
  getProcessedHeaders(): Columns;
  onPressBodyItem(...pressed: Parameters<UnitPress>): void;
}

const opening =
  (press: UnitPress): CoreIndex["onPressBodyItem"] =>
  (...pressed) => {
    // No target means that the cell has no list behind it, and the press does nothing.
    const target = press(...pressed);
    if (target) NavigationService.navigate(...target);
  };

/** The server nests a row's figures in a record that is named after the index. */
export const lifting =
  <Field extends string, Row extends Record<Field, object>>(
    fetch: (filter: object) => Promise<{ data: { rows: Row[] } }>,
    field: Field,
  ) =>
  async (filter: object) =>
    dataOf(await fetch(filter)).rows.map(({ [field]: figures, ...row }) => ({
      ...row,
      ...figures,
    }));

/**
 * With lifting, { id: 110, potentialStat: { potentialNum: 2 } } becomes { id: 110, potentialNum: 2
 * }. A row without the record just gains no figures.
 */
export const potentialIndex: CoreIndex = {
  fetchUnits: lifting(dailyStatApi.fetchCoreIndexDepPotential, "potentialStat"),
  keysToCheck: ["potentialNum", "selfPotentialNum", "unReachNum"],
  getProcessedHeaders: () =>
    withRates(potentialTableHeader, {
      potentialNum: "avgPotentialNum",
      selfPotentialNum: "avgSelfPotentialNum",
    }),
  onPressBodyItem: opening(potentialPress),
};

export const followIndex: CoreIndex = {
  fetchUnits: lifting(dailyStatApi.fetchCoreIndexDepFollow, "followStat"),
  keysToCheck: ["followNum", "deepFollowNum", "unReachNum", "commentFollowNum"],
  getProcessedHeaders: () =>
    withRates(followTableHeader, { followNum: "avgFollowNum", deepFollowNum: "avgDeepFollowNum" }),
  onPressBodyItem: opening(followPress),
};

export const formalIndex: CoreIndex = {
  fetchUnits: lifting(dailyStatApi.fetchCoreIndexDepFormal, "formalStat"),
  keysToCheck: ["formalNum", "serveNum"],
  getProcessedHeaders: () => finishTableHeader,
  onPressBodyItem: opening(formalPress),
};

/**
 * The default applies to undefined, so a department without the figure reads 0人.
 */
export const headCount = (sellerNum = 0) => `${sellerNum}人`;

/** What a row offers besides its counts, by where it is shown. */
const PLACES = {
  // Unfolding depends on depId, not on type. A row without one gets an empty text instead of 0人.
  top: (row: UnitRow) => ({
    hasSubData: Boolean(row.depId),
    sellerNumStr: row.depId ? headCount(row.sellerNum) : "",
  }),
  // For staff this is false, which adds nothing when spread, so they keep the plain counts.
  unfolded: (row: UnitRow, counts: string[]) =>
    row.type === ETableDimensionType.DEP && { enablePressKeys: [...counts, "name"] },
  list: () => undefined,
};

export async function fetchUnitRows(
  index: CoreIndex,
  place: keyof typeof PLACES,
  filter: object,
): Promise<UnitRow[]> {
  return (await index.fetchUnits(filter)).map((row) => {
    // Despite the function's name, these are the keys whose count is not empty: potentialNum 2 and
    // selfPotentialNum 0 leave just potentialNum.
    const enablePressKeys = getEmptyValueKeys(row, index.keysToCheck);
    // The place's fields come last so that its enablePressKeys, with the name added, replaces the
    // plain list.
    return { ...row, enablePressKeys, ...PLACES[place](row, enablePressKeys) };
  });
}
