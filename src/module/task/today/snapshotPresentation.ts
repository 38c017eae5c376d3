/*
 * Turns the state of an empty task list into the title, text and tone to show in its place. The
 * snapshot's state is looked at first; the reason code counts only once the snapshot is ready and
 * empty. Fixed wordings come from one table, while the others are built around the label of the
 * chosen category. Nothing is kept between calls.
 */
import { bossTypeName, isBossTypeKey } from "../categories/bossTypes";
import { CATEGORIES } from "../categories/categories";
import { PRIMARY, TIERS } from "../categories/renkaCategories";
import type { AiTaskSnapshotMeta } from "./snapshotMeta";

// Why a list is empty, in words.

export type Tone = "normal" | "binding" | "review" | "complete" | "error";

export interface SnapshotPresentation {
  title: string;
  text: string;
  note?: string;
  tone: Tone;
  completedTodayCount?: number;
}

/** The categories' titles; two of them read differently in a sentence. */
const LABELS = new Map<string, string>([
  ...CATEGORIES.map(({ key, title }) => [key, title] as const),
  ...[...PRIMARY, ...TIERS].map(([key, title]) => [key, title] as const),
  ["all", "待办"],
  ["unreplied", "未回复提醒"],
]);

/**
 * A boss type key is named by its own module, any other key by the map. A key without a name reads
 * as 待办, the same word as "all".
 */
const labelOf = (key: string) =>
  (isBossTypeKey(key) ? bossTypeName(key) : LABELS.get(key)) ?? "待办";

const STATES = {
  rebinding: {
    title: "绑定关系更新中",
    text: "系统正在按当前绑定准备今日任务，完成后会自动显示。",
    note: "无需手动操作",
    tone: "binding",
  },
  computing: {
    title: "今日任务正在生成",
    text: "系统正在检查客户并生成今日任务，完成后会自动显示。",
    note: "无需手动操作",
    tone: "normal",
  },
  failed: {
    title: "任务生成遇到问题",
    text: "当前任务暂未生成成功，恢复后会自动显示。",
    note: "无需退出登录或反复刷新",
    tone: "error",
  },
  syncing: { title: "正在同步最新任务", text: "任务版本已更新，请稍候。", tone: "normal" },
  nobody: {
    title: "没有符合条件的客户",
    text: "今天已经检查完成，这一类暂时没有需要跟进的客户。",
    note: "这是检查完成后的结果",
    tone: "normal",
  },
} satisfies Record<string, SnapshotPresentation>;

export function getSnapshotPresentation(
  meta: AiTaskSnapshotMeta,
  key = "all",
): SnapshotPresentation {
  if (meta.snapshotState === "COMPUTING") {
    return meta.transitionCode === "BINDING_REFRESH" ? STATES.rebinding : STATES.computing;
  }
  if (meta.snapshotState === "READY_NONEMPTY") return STATES.syncing;
  const label = labelOf(key);
  // The value is `false` unless the state is READY_EMPTY, so any other state that gets this far
  // ends in the default, as does an unknown reason code. SYSTEM_ERROR gives the failed wording
  // whatever its reason says.
  switch (meta.snapshotState === "READY_EMPTY" && meta.reasonCode) {
    case "NO_ELIGIBLE":
      return STATES.nobody;
    case "COMPLETED_TODAY":
      return { ...praise(meta, key === "all" ? undefined : label), tone: "complete" };
    case "SHARED_CAPACITY":
      return {
        title: `当前暂无可展示的${label}`,
        text: "有新的待办时会自动显示。",
        tone: "normal",
      };
    case "DATA_REVIEW": {
      const text = "相关客户信息正在核验，完成后会自动更新。";
      return { title: `部分${label}数据待核验`, text, tone: "review" };
    }
    default:
      return STATES.failed;
  }
}

/** Without a label it is about all tasks. */
function praise(meta: AiTaskSnapshotMeta, label: string | undefined) {
  const { completedTodayCount, completedInFilterCount } = meta;
  // Zero and a missing count are treated alike, and no figure is shown. With 5 done today and 2 of
  // them in the filter, the last line names the 2; with 5 and 0 it praises the category without a
  // number.
  if (!completedTodayCount) {
    return label
      ? { title: `${label}已全部完成`, text: "辛苦了，今天这组任务的处理结果已记录。" }
      : { title: "今天的待办都完成了", text: "辛苦了，歇口气吧。新任务来了会在这里显示。" };
  }
  const counted = { title: "今天已完成", completedTodayCount };
  if (!label) return { ...counted, text: "今天的待办都完成了，辛苦了！" };
  if (!completedInFilterCount) return { ...counted, text: `${label}已全部完成，辛苦了！` };
  return { ...counted, text: `其中${label} ${completedInFilterCount} 项，已全部完成。` };
}
