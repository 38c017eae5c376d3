import type { Period } from "@/component/calendar/period";
import type { Id } from "@/core/answer";
import { dailyStatApi } from "../dailyStatApi";
import { EPerfType, type EStaffPerfStatType } from "../enums";
import { dataOf } from "../load/LoadedValue";
import { UnfoldingRows } from "../load/UnfoldingRows";
import { getDataRange } from "../period/dateOptions";
import type { RowMarks } from "../table/types";
import { formatStaffAnalysisData, type StaffGroup } from "./staffGroups";

export type DepartmentRow = RowMarks & { depId?: Id; depName?: string; hasNext?: boolean };

/** A month's performance by department and by one grouping of the staff. */
export class StaffGroupsStore extends UnfoldingRows<
  { rows: DepartmentRow[]; groups: StaffGroup[] },
  DepartmentRow
> {
  constructor(readonly statType: EStaffPerfStatType) {
    super("atOnce");
  }

  /** The groups differ from month to month; an answer without any leaves those before it. */
  async loadMonth(month: Period): Promise<void> {
    await this.load(
      this.fetch(month).then(({ rows, groups }) => ({
        rows: rows.map((row) => ({ ...row, hasSubData: row.hasNext })),
        groups: groups ?? this.value?.groups ?? [],
      })),
    );
  }

  subDepartments(month: Period, { depId }: DepartmentRow): Promise<DepartmentRow[]> {
    return this.subRows(depId, async () => {
      const { rows } = await this.fetch(month, depId);
      return rows.map((row) => ({ ...row, enablePressKeys: row.hasNext ? ["depName"] : [] }));
    });
  }

  private async fetch(month: Period, parentDepId?: Id) {
    const { statType } = this;
    const filter = { ...getDataRange(month), perfType: EPerfType.HAPPEN, statType, parentDepId };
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
}
