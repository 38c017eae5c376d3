/*
 * Renders the view for snapshots that differ in reason, counts and selected key, and searches the
 * text of the whole view, in which title and text join without a gap.
 */
import { render } from "@testing-library/react";
import { expect, it } from "vitest";
import { AiTaskSnapshotStateView } from "./AiTaskSnapshotStateView";
import { type AiTaskSnapshotMeta, systemErrorMeta } from "./snapshotMeta";

const done = { reasonCode: "COMPLETED_TODAY" } as const;
const counted = { ...done, completedTodayCount: 12 };

it.each<[Partial<AiTaskSnapshotMeta>, string, string]>([
  [{ snapshotState: "COMPUTING", transitionCode: "BINDING_REFRESH" }, "all", "绑定关系更新中"],
  [{ reasonCode: null }, "all", "任务生成遇到问题"],
  [{ reasonCode: "SHARED_CAPACITY" }, "all", "当前暂无可展示的待办"],
  [{ reasonCode: "DATA_REVIEW" }, "unreplied", "部分未回复提醒数据待核验"],
  [done, "all", "今天的待办都完成了辛苦了，歇口气吧。"],
  [done, "bossAssigned:清库存", "清库存已全部完成"],
  [counted, "all", "今天已完成 12 项任务今天的待办都完成了，辛苦了！"],
  [counted, "rkC", "C 类拿货后回访已全部完成，辛苦了！"],
  [{ ...counted, completedInFilterCount: 3 }, "activation", "其中新客激活 3 项，已全部完成。"],
])("an empty list says why: %o under %s", (change, key, words) => {
  // `change` is spread last, so the first case replaces READY_EMPTY with COMPUTING, while the
  // others keep it and vary the remaining fields.
  const empty = { ...systemErrorMeta("2026-03-05"), snapshotState: "READY_EMPTY" } as const;
  const view = <AiTaskSnapshotStateView snapshot={{ ...empty, ...change }} presentationKey={key} />;
  expect(render(view).container.textContent).toContain(words);
});
