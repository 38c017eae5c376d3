/*
 * Turns completion records into table rows and columns whose cells read done/target. completionRow
 * builds the two texts of one member, and completionColumns puts the sums over the given rows into
 * the headers of the same two columns, matched by key.
 */
import type { Columns } from "@/component/table/types";
import { getEmptyValueKeys } from "@/core/list/rowFields";
import { totalOf } from "@/core/numbers/figure";
import { taskFinishTableHeader } from "../../statistics/columns";
import type { Completion } from "./api";

// Each member's completion of two standards, as "done/target".

const overTarget = (done?: number, target?: number) =>
  done === undefined || target === undefined ? "/" : `${done}/${target}`;

export const completionRow = (staff: Completion) => ({
  ...staff,
  selfPotentialNumStr: overTarget(staff.potentialFinishNum, staff.potentialTargetNum),
  deepFollowNumStr: overTarget(staff.deepFollowFinishNum, staff.deepFollowTargetNum),
  enablePressKeys: getEmptyValueKeys(staff, ["staffName"]),
});

export function completionColumns(rows: readonly Completion[]): Columns {
  // A number missing from a row adds nothing to the sum, so a header can read 1/0 where the
  // members' own cells read "/".
  const total = (field: keyof Completion) => totalOf(rows, field);
  const totals: Record<string, string> = {
    selfPotentialNumStr: overTarget(total("potentialFinishNum"), total("potentialTargetNum")),
    deepFollowNumStr: overTarget(total("deepFollowFinishNum"), total("deepFollowTargetNum")),
  };
  return taskFinishTableHeader.map((column) =>
    column.key in totals ? { ...column, value: totals[column.key] } : column,
  );
}
