/*
 * Loads one month's staff performance for a fixed statType and keeps the department rows with the
 * groups that form the columns. loadMonth fills the top level, subDepartments adds a department's
 * children on demand, and both go through fetch, so they ask with the same period and statType.
 */
import type { Period } from "@/component/calendar/period";
import type { RowMarks } from "@/component/table/types";
import type { Id } from "@/core/reading/answer";
import { EPerfType, type EStaffPerfStatType } from "../enums";
import { UnfoldingRows } from "../load/UnfoldingRows";
import { getDataRange } from "../period/dateOptions";
import { fetchStaffGroups, type StaffGroup } from "./staffGroups";

export type DepartmentRow = RowMarks & { depId?: Id; depName?: string; hasNext?: boolean };

/** A month's performance by department and by one grouping of the staff. */
export class StaffGroupsStore extends UnfoldingRows<
  { rows: DepartmentRow[]; groups: StaffGroup[] },
  DepartmentRow
> {
  constructor(readonly statType: EStaffPerfStatType) {
    super("atOnce");
  }

  /** The groups differ from month to month; an answer without any keeps the previous ones. */
  async loadMonth(month: Period): Promise<void> {
    // The previous groups are looked up when the answer arrives, not when the load starts. An
    // empty list counts as an answer and replaces them; null or undefined does not.
    await this.load(
      this.fetch(month).then(({ rows, groups }) => ({
        rows: rows.map((row) => ({ ...row, hasSubData: row.hasNext })),
        groups: groups ?? this.value?.groups ?? [],
      })),
      month,
    );
  }

  subDepartments(month: Period, { depId }: DepartmentRow): Promise<DepartmentRow[]> {
    return this.subRows(depId, async () => {
      const { rows } = await this.fetch(month, depId);
      // Unlike the top rows, children get no hasSubData mark; those with a next level have a
      // pressable name instead.
      return rows.map((row) => ({ ...row, enablePressKeys: row.hasNext ? ["depName"] : [] }));
    });
  }

  /**
   * Without a parentDepId the request is for the top level.
   */
  private fetch(month: Period, parentDepId?: Id) {
    const { statType } = this;
    return fetchStaffGroups({
      ...getDataRange(month),
      perfType: EPerfType.HAPPEN,
      statType,
      parentDepId,
    });
  }
}
