import { bizDataOf } from "./taskCards";
import type { Task } from "./tasks";

// How both task views narrow and count their lists.

const TIERS = { A: "A类客户回访", B: "B类客户回访", C: "拿货后回访" };

/** Sub types that only filters use: no task has them, and each stands for several. */
const GROUPS = new Map<unknown, (task: Task) => boolean>([
  ["__exclude_invite_visit__", ({ subType }) => subType !== "邀约到店"],
  ["__renka_revisit__", ({ subType }) => Object.values(TIERS).includes(subType ?? "")],
  ["__renka_purchase__", (task) => bizDataOf(task).renkaRequired === true],
]);

/** An absent type or sub type doesn't narrow the list. */
export function ofType(tasks: Task[], taskType: unknown, subType?: unknown): Task[] {
  const fits = GROUPS.get(subType) ?? ((task: Task) => !subType || task.subType === subType);
  return tasks.filter((task) => (!taskType || task.taskType === taskType) && fits(task));
}

/** One row for each pair of type and sub type that occurs. */
export function countBySubType(tasks: Task[]) {
  const rows = new Map<string, Pick<Task, "taskType" | "subType"> & { count: number }>();
  for (const { taskType, subType } of tasks) {
    const key = `${taskType}|${subType}`;
    rows.set(key, { taskType, subType, count: (rows.get(key)?.count ?? 0) + 1 });
  }
  return [...rows.values()];
}

export function renkaCategoryCounts(tasks: Task[]) {
  const visits = (subType: string) => ofType(tasks, "customer_service_followup", subType).length;
  return {
    revisit: visits("__renka_revisit__"),
    dormant: visits("沉睡客户激活"),
    newCustomer: ofType(tasks, "new_customer_profile").length,
    purchase: ofType(tasks, "customer_purchase_order", "__renka_purchase__").length,
    A: visits(TIERS.A),
    B: visits(TIERS.B),
    C: visits(TIERS.C),
  };
}
