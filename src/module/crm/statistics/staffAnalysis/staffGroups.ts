import type { Figure } from "@/core/numbers/figure";
import type { Id } from "@/core/reading/answer";
import { dataOf } from "@/core/reading/success";
import { stringUtils } from "@/core/text/stringUtils";
import { dailyStatApi } from "../dailyStatApi";

/** The staff of a department that fall into one band, such as a year of joining. */
export interface StaffGroup {
  groupRuleId: Id;
  groupRuleName?: string;
  totalPerf?: Figure;
  staffCount?: number;
  /** The group's share of the department's performance, as a fraction. */
  perfRatio?: Figure;
}

/** The fields that a department's row needs for the columns of `getAnalysisHeaderData`. */
export const formatStaffAnalysisData = (groups: readonly StaffGroup[]): Record<string, string> =>
  Object.fromEntries(
    groups.flatMap(({ groupRuleId, totalPerf = 0, staffCount = 0, perfRatio = 0 }) => [
      [groupRuleId, String(totalPerf)],
      [`subValue_${groupRuleId}`, `${staffCount} / ${stringUtils.toPercent(perfRatio)}`],
    ]),
  );

/** The departments' rows, and the groups that their fields stand for if the answer has any. */
export async function fetchStaffGroups(filter: object) {
  const { rows } = dataOf(await dailyStatApi.fetchStaffPerfRuleStat(filter));
  return {
    groups: rows.map((row) => row.perfRuleStats).find((groups) => groups.length > 0),
    rows: rows.map(({ perfRuleStats, ...row }) => ({
      id: row.depId,
      ...row,
      ...formatStaffAnalysisData(perfRuleStats),
    })),
  };
}
