import type { Columns } from "@/component/table/types";
import { getEmptyValueKeys } from "@/core/list/rowFields";
import { totalOf } from "@/core/numbers/figure";
import type { Id } from "@/core/reading/answer";
import { RuleIdEnum } from "../../taskEnums";
import type { ClueRow, StaffTask, StateGroup } from "./api";

// The cards of the task progress, and the table under each kind of card.

export interface Card {
  /** A rule's id, or "status_" and the id of a customer state. */
  taskRuleId: Id;
  taskName: string;
  finishItemNum: number;
  itemNum: number;
}

export const STATE_PREFIX = "status_";

export const stateCard = (group: StateGroup): Card => ({
  taskRuleId: `${STATE_PREFIX}${group.groupId}`,
  taskName: group.groupName,
  finishItemNum: group.followPotentialCount,
  itemNum: group.potentialCount,
});

/** Figures that are too long for a card stand on two lines. */
export function cardFigures({ finishItemNum, itemNum }: Card): string {
  const isLong = `${finishItemNum}${itemNum}`.length > 7;
  return `${finishItemNum}${isLong ? "\n" : ""}/${itemNum}`;
}

/** The rules whose table has one progress column instead of three counts. */
const progressKeys: readonly Id[] = [RuleIdEnum.deepFollow, RuleIdEnum.shopInspection];

export function taskRow(task: StaffTask, rule: Id) {
  const { itemNum, finishItemNum } = task;
  const row = {
    ...task,
    progress: `${finishItemNum}/${itemNum}`,
    waitFinishItemNum: itemNum - finishItemNum,
    editText: task.taskStatus ? "" : "催办",
  };
  const enablePressKeys = getEmptyValueKeys(row, ["waitFinishItemNum", "finishItemNum"]);
  if (progressKeys.includes(rule) && finishItemNum !== 0) enablePressKeys.push("progress");
  if (row.editText) enablePressKeys.push("edit");
  return { ...row, enablePressKeys };
}

type TaskRow = ReturnType<typeof taskRow>;
/** One list holds both kinds, but never both at once. */
export type ProgressRow = Partial<TaskRow & ClueRow>;

type Rows = readonly ProgressRow[];

const counts = (rows: Rows, labels: Record<string, string>): Columns =>
  Object.entries(labels).map(([key, label]) => ({
    label,
    key,
    sort: true,
    value: totalOf(rows, key),
  }));

function figureColumns(rows: Rows, rule: Id): Columns {
  if (progressKeys.includes(rule)) {
    return [
      { label: "进度", key: "progress", sort: true, defaultSort: true, sortField: "finishItemNum" },
    ];
  }
  return rule === RuleIdEnum.scanToStore
    ? counts(rows, { itemNum: "总客户", waitFinishItemNum: "未跟进", finishItemNum: "已跟进" })
    : counts(rows, { itemNum: "总商机", waitFinishItemNum: "未完成", finishItemNum: "已完成" });
}

export const taskColumns = (rows: Rows, rule: Id): Columns => [
  { label: "业务员", key: "staffName", value: rows.length },
  ...figureColumns(rows, rule),
  ...(rows.every((row) => row.taskStatus) ? [] : [{ label: "", key: "edit" }]),
];

export const clueColumns = (rows: Rows): Columns => [
  { label: "人员", key: "staffName", value: rows.length },
  ...counts(rows, {
    potentialCount: "商机",
    unfollowPotentialCount: "未跟进商机",
    followTimes: "跟进次数",
  }),
];
