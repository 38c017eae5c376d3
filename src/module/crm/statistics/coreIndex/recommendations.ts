import { getEmptyValueKeys } from "@/core/list/rowFields";
import { decimal } from "@/core/numbers/decimal";
import { dataOf } from "@/core/reading/success";
import { dailyStatApi } from "../dailyStatApi";

/** How the recommended products sold. A row's rate is truncated, while the header's is rounded. */
export async function fetchRecommendations(range: object) {
  const { rows } = dataOf(await dailyStatApi.fetchRecommendProdStat(range));
  return rows.map((row) => ({
    ...row,
    formalRate: `${Math.trunc(decimal.times(row.formalRate ?? 0, 100))}%`,
    enablePressKeys: getEmptyValueKeys(row, ["customerNum", "formalNum", "notFormalNum"]),
  }));
}

export type RecommendationRow = Awaited<ReturnType<typeof fetchRecommendations>>[number];
