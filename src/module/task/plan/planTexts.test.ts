/*
 * Holds the wording of the plan's screen to fixed list states. A base state, a finished day with
 * nothing pending, is overlaid with a few changed fields per row, and the resulting text is
 * compared. The last test feeds category counts through a real plan context to see which options
 * appear.
 */
import { expect, it } from "vitest";
import type { PlanLists } from "./PlanLists";
import { asPlanPage } from "./planPage";
import { emptyText, isTodayDone, planCategoryOptions, todayCaption } from "./planTexts";
import { readPlanContext } from "./protocol/planContext";

const counts = { effectiveCount: 3, closedCount: 1, followedCount: 2, handledCount: 3 };
const done = asPlanPage({ summary: { ...counts, pendingCount: 0 } });
const lists = (change: Partial<PlanLists>) =>
  ({ view: "today", category: "all", error: "", data: done, today: done, ...change }) as PlanLists;

// Error and loading together must show the error. A page without a summary doesn't count as a
// finished day, so it gets the general text.
it.each<[Partial<PlanLists>, string]>([
  [{}, "今日暂无安排"],
  [{ error: "断网", loading: true }, "断网"],
  [{ loading: true }, "正在加载…"],
  [{ data: undefined }, "正在加载…"],
  [{ today: { ...done, batch: { status: "PARTIAL" } } }, "今日任务仍在准备，准备好后会显示在这里"],
  [{ today: asPlanPage({}) }, "当前分类暂无事项"],
  [{ category: "invite" }, "当前分类暂无事项"],
  [{ view: "other" }, "暂无其他任务"],
  [{ view: "tracking" }, "暂无往期跟踪"],
  [{ view: "tracking", category: "invite" }, "当前分类暂无事项"],
])("an empty list says why (%#)", (state, text) => {
  expect(emptyText(lists(state))).toBe(text);
  // The completion check must hold for exactly the rows that show this text, so the two can't
  // drift apart.
  expect(isTodayDone(lists(state))).toBe(text === "今日暂无安排");
});

// The first row keeps the count although a load failed: a known summary outranks the error.
it.each<[Partial<PlanLists>, string]>([
  [{ error: "断网" }, "已跟进 2"],
  [{ today: undefined, error: "断网" }, "今日安排加载失败，请重试"],
  [{ today: asPlanPage({}) }, "统计信息暂不可用，任务可正常处理"],
  [{ today: undefined }, "正在读取今日安排"],
])("today's card says what it knows (%#)", (state, text) => {
  expect(todayCaption(lists(state))).toBe(text);
});

it("counts invitations apart from other promises, and names the boss's types when unified", () => {
  const categoryCounts = [
    { taskType: "promise_followup", subType: "邀约到店", count: 1 },
    { taskType: "promise_followup", subType: "售后", count: 2 },
    { taskType: "promise_followup", count: 4 },
    { taskType: "boss_assigned_followup", subType: "清库存", count: 8 },
  ];
  const countsUnder = (transitionState: string) => {
    const versions = { schemaVersion: 1, modeEpoch: "1", visibleVersion: "1" };
    const context = readPlanContext({
      taskContract: { ...versions, mode: "GOVERNED", transitionState },
    });
    return planCategoryOptions(lists({ context, categoryCounts, categoryTotalCount: 15 }))
      .filter((option) => option.count)
      .map(({ title, count }) => `${title} ${count}`);
  };
  // The follow-ups make 2 + 4 = 6, because the row without a subtype counts too; the one
  // invitation stands apart.
  expect(countsUnder("UNMANAGED")).toEqual(["全部 15", "老板安排 8", "邀约客户 1", "履约跟进 6"]);
  expect(countsUnder("ACTIVE")).toContain("清库存 8");
});
