/*
 * Answers what the task view reads, each time for the desk of the session's own staff member. A
 * list request narrows the open tasks in two steps: first by withholding and track, then by type
 * and subtype. The counts come from the first step; the page, the total and the snapshot state
 * come from the second. The desk's mode decides how much is added: a LEGACY_QNDA desk gets no
 * date, snapshot or proof.
 */
import { dayOf } from "../businessTime";
import { type Call, count, type Fields, type Handlers, Malformed, page } from "../call";
import { cardOf } from "../world/taskCards";
import { countBySubType, ofType, renkaCategoryCounts } from "../world/taskFilters";
import {
  CATEGORIES,
  type Desk,
  deskOf,
  type EmptyState,
  isRuleTask,
  modeOf,
  openTasks,
  snapshotVersionOf,
  TASK_TYPES,
  type Task,
  type TaskType,
} from "../world/tasks";
import type { World } from "../world/world";
import { taskLoadProof } from "./usage";

// What the AI task view reads.

const ownDesk = ({ world, session }: Call) => deskOf(world, session.staff.staffId);

function versions(call: Call) {
  const desk = ownDesk(call);
  // One version per category, because a snapshot completion is checked against the version of its
  // task's category.
  const entries = CATEGORIES.map((one) => [one, snapshotVersionOf(call.world, desk, one)]);
  return { ...dayAndContract(call.world, desk), versions: Object.fromEntries(entries) };
}

const dayAndContract = (world: World, desk: Desk) => ({
  businessDate: dayOf(world.now()),
  ...(modeOf(desk) === "UNIFIED_V1" && { taskContract: desk.contract }),
});

/**
 * `total` counts all matches, not just the page: with 45 found, page 3 of size 20 shows 5 cards
 * and a total of 45.
 */
function list(call: Call) {
  const { world, session, body } = call;
  if (body.status !== "pending") throw new Malformed('status: "pending" expected');
  const desk = ownDesk(call);
  const offered = offeredTasks(call, desk);
  const found = ofType(offered, body.type, body.subType);
  const shown = page(found, count(body, "pageIndex", 1), count(body, "pageSize", 20));
  // The proof covers only the tasks on this page, and rule tasks are left out of it.
  const ids = shown.filter((one) => !isRuleTask(one)).map(({ id }) => String(id));
  return {
    list: shown.map((task) => cardOf(world, task)),
    total: found.length,
    ...countsOf(offered, desk),
    ...(modeOf(desk) !== "LEGACY_QNDA" && {
      ...dayAndContract(world, desk),
      ...snapshotOf(call, desk, found),
      ...(body.taskLoadReceiptVersion === 1 && {
        taskLoadProof: taskLoadProof(world, session.phoneSn, ids),
      }),
    }),
    ...(found.some(isRuleTask) && sourcesOf(desk, found)),
  };
}

/** The legacy `track` separates friends bound to a customer from those who haven't bought yet. */
function offeredTasks({ world, session, body }: Call, { withheld }: Desk): Task[] {
  const bound = new Set(world.bindings.map((one) => one.wxContactId));
  const trackOf = (task: Task) => (bound.has(task.wxContactId ?? "") ? "bound" : "unclosed");
  // While tasks are withheld, nothing is offered except rule tasks, and those only if
  // `ruleTasksStay` is set. Without a track, both groups pass.
  return openTasks(world, session.staff.staffId)
    .filter((task) => !withheld || (withheld.ruleTasksStay && isRuleTask(task)))
    .filter((task) => !body.track || trackOf(task) === body.track);
}

/**
 * Expects the tasks before the type filter, so that the figures of the other types don't vanish
 * when one type is selected. Types without tasks are omitted, not reported as 0.
 */
function countsOf(tasks: Task[], { contract }: Desk) {
  return {
    countByType: Object.entries(TASK_TYPES)
      .map(([taskType, { name }]) => ({
        taskType,
        taskTypeName: name,
        cnt: ofType(tasks, taskType).length,
      }))
      .filter(({ cnt }) => cnt > 0),
    subTypeCounts: countBySubType(tasks)
      .filter(({ subType }) => subType)
      .map(({ count: cnt, ...pair }) => ({ ...pair, cnt })),
    ...(contract.taskCategoryProfile && { renkaCategoryCounts: renkaCategoryCounts(tasks) }),
  };
}

/**
 * The order of the checks matters: rule tasks that stay make a list non-empty even while others
 * are withheld, and withholding outranks any count of completed tasks. A missing or unknown type
 * gets the version of FULFILLMENT.
 */
function snapshotOf({ world, body }: Call, desk: Desk, found: Task[]): Fields {
  const category = TASK_TYPES[body.type as TaskType]?.category ?? "FULFILLMENT";
  const snapshotVersion = snapshotVersionOf(world, desk, category);
  if (found.length > 0) return { snapshotVersion, snapshotState: "READY_NONEMPTY" };
  if (desk.withheld) return { snapshotVersion, ...emptyState(desk.withheld.state) };
  const today = dayOf(world.now());
  const done = desk.tasks.filter((one) => one.completedAt && dayOf(one.completedAt) === today);
  const completedInFilterCount = ofType(done, body.type, body.subType).length;
  // Work done today under another filter doesn't count as a reason. With 3 tasks completed today,
  // 1 of them matching, the figures are 3 and 1; with none matching, the answer is NO_ELIGIBLE
  // without figures.
  if (completedInFilterCount === 0) return { snapshotVersion, ...emptyState("NO_ELIGIBLE") };
  const figures = { completedTodayCount: done.length, completedInFilterCount };
  return { snapshotVersion, ...emptyState("COMPLETED_TODAY"), ...figures };
}

/**
 * The two states that pass by themselves carry no `reasonCode`. SYSTEM_ERROR appears as both state
 * and reason; the others are a READY_EMPTY with their reason.
 */
function emptyState(state: EmptyState) {
  if (state === "COMPUTING") return { snapshotState: state };
  if (state === "BINDING_REFRESH") return { snapshotState: "COMPUTING", transitionCode: state };
  return { snapshotState: state === "SYSTEM_ERROR" ? state : "READY_EMPTY", reasonCode: state };
}

/** A list with rule tasks reports the state of each of its two sources. */
function sourcesOf({ withheld }: Desk, found: Task[]) {
  // Called only when a rule task was found, so the rule source is non-empty by definition. The
  // other source is empty if nothing but rule tasks was found.
  const ready = found.every(isRuleTask) ? "READY_EMPTY" : "READY_NONEMPTY";
  const modelState = withheld ? emptyState(withheld.state).snapshotState : ready;
  return { mixedSources: true, modelState, ruleState: "READY_NONEMPTY" };
}

export const aiTasks: Handlers = {
  "/api/workphone/tab/task/context": (call) => ownDesk(call).contract,
  "/api/workphone/tab/task/list": list,
  "/api/workphone/ai-task/snapshot/version": versions,
};
