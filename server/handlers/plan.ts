/*
 * Answers the reads of the task plan: its context, three list views, a single item and a write's
 * receipt. Each handler goes through `plannerOf`, which refuses a phone that isn't the session's
 * own. The list views share `pageOf` for the type filter, paging and counts. `today` and
 * `tracking` also return a revision; the client sends it back with later pages, so a list that
 * changed in between is refused instead of being mixed.
 */
import { dayOf } from "../businessTime";
import { type Call, count, type Handlers, Malformed, page, text } from "../call";
import { company } from "../world/people";
import {
  batchOf,
  findPlanTask,
  followupStatus,
  marksOf,
  planOf,
  planRevisionOf,
  planTasks,
  summaryOf,
} from "../world/plan";
import { planItemOf } from "../world/planItems";
import { countBySubType, ofType, renkaCategoryCounts } from "../world/taskFilters";
import { deskOf, isRuleTask, type Task } from "../world/tasks";
import { PlanRefusal, plannerOf, planReceipt } from "./planReceipts";
import { taskLoadProof } from "./usage";

// What the task plan reads.

const asOf = ({ world }: Call) => new Date(world.now()).toISOString();

function context(call: Call) {
  const { world } = call;
  const staffId = plannerOf(call);
  const { offered, defaultView } = planOf(world, staffId);
  const { contract } = deskOf(world, staffId);
  return {
    capabilities: { taskPlan: offered },
    tenantRef: `tenant:${company.cid}`,
    actorRef: `staff:${staffId}`,
    defaultView,
    taskContract: contract,
    taskCategoryProfile: contract.taskCategoryProfile,
    businessDate: dayOf(world.now()),
    asOf: asOf(call),
  };
}

/** A later page must come from the same revision of the list as the first. */
function expectRevision(expected: unknown, revision: string): string {
  // A first page has no expected revision and simply learns the current one.
  if (expected === undefined || expected === revision) return revision;
  throw new PlanRefusal("REVISION_CHANGED", "任务已更新，请刷新");
}

function today(call: Call) {
  const { world, body } = call;
  const staffId = plannerOf(call);
  const { day, status } = batchOf(world, staffId);
  // A missing date counts as the current day. The date is checked before the revision, so after a
  // change of day the client hears about the date.
  if ((body.businessDate ?? day) !== day) {
    throw new PlanRefusal("BUSINESS_DAY_CHANGED", "业务日期已变化，请刷新");
  }
  const revision = expectRevision(body.expectedBatchRevision, planRevisionOf(world, staffId));
  return {
    ...pageOf(call, "today", planTasks(world, staffId, "today")),
    summary: summaryOf(world, staffId),
    batch: { batchId: `${day}:${staffId}`, revision, businessDate: day, status },
  };
}

const FILTERS = ["ALL", "ACTION_REQUIRED", "WAITING", "PROPOSAL_PENDING", "REVALIDATION_REQUIRED"];

function tracking(call: Call) {
  const { world, body } = call;
  const staffId = plannerOf(call);
  const filter = text(body, "filter");
  if (!FILTERS.includes(filter)) throw new Malformed("filter: unknown");
  // A pending proposal is judged by its presence, whatever the status of the followup. The other
  // filters compare that status, so a task without a followup fits only "ALL".
  const fits = (task: Task) => {
    const { followup } = marksOf(world, task);
    if (filter === "PROPOSAL_PENDING") return !!followup?.proposal;
    return filter === "ALL" || (!!followup && followupStatus(world, followup) === filter);
  };
  // This is the same staff revision that `today` checks, so a change to it interrupts paging in
  // both views.
  return {
    trackingRevision: expectRevision(body.expectedTrackingRevision, planRevisionOf(world, staffId)),
    ...pageOf(call, "tracking", planTasks(world, staffId, "tracking").filter(fits)),
  };
}

const other = (call: Call) =>
  pageOf(call, "other", planTasks(call.world, plannerOf(call), "other"));

/** The counts are those of the whole view, whichever category is asked for. */
function pageOf(call: Call, view: string, tasks: Task[]) {
  const { world, session, body } = call;
  // `totalCount` and the pages use this filtered list, while the category counts use the
  // unfiltered `tasks`. Swapping them would make the other categories' counts depend on the chosen
  // one.
  const found = ofType(tasks, body.taskType, body.subType);
  const shown = page(found, count(body, "page", 1), count(body, "pageSize", 20));
  // The load proof covers only the tasks on this page and leaves out rule tasks.
  const ids = shown.filter((task) => !isRuleTask(task)).map(({ id }) => String(id));
  // Without the profile, `renkaCategoryCounts` carries this falsy value instead of counts.
  const isRenka = deskOf(world, session.staff.staffId).contract.taskCategoryProfile;
  return {
    items: shown.map((task) => planItemOf(world, task, view)),
    totalCount: found.length,
    categoryCounts: countBySubType(tasks),
    renkaCategoryCounts: isRenka && renkaCategoryCounts(tasks),
    ...(body.taskLoadReceiptVersion === 1 && {
      taskLoadProof: taskLoadProof(world, session.phoneSn, ids),
    }),
    asOf: asOf(call),
  };
}

function detail(call: Call) {
  const planTaskRef = text(call.body, "planTaskRef");
  const task = findPlanTask(call.world, plannerOf(call), planTaskRef);
  if (!task) throw new PlanRefusal("SOURCE_VERSION_CHANGED", "任务已变化，请刷新");
  // The reference comes last in the object, so the client gets back exactly the one it asked with.
  return { item: { ...planItemOf(call.world, task), planTaskRef } };
}

export const plan: Handlers = {
  "/api/workphone/tab/task/plan/context": context,
  "/api/workphone/tab/task/plan/today": today,
  "/api/workphone/tab/task/plan/tracking": tracking,
  "/api/workphone/tab/task/plan/other": other,
  "/api/workphone/tab/task/plan/detail": detail,
  "/api/workphone/tab/task/plan/receipt": planReceipt,
};
