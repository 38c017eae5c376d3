/*
 * Applies a staff member's changes to a plan item: completing it, saving a followup, moving the
 * reminder and confirming progress. Each path wraps its effect in `write`, so `withReceipt` runs
 * it under the body's idempotency key. Most effects get their task from `subjectOf`, which refuses
 * outdated requests before anything changes. The followup, reminder and proposal writes then
 * update the task's marks and announce that with `taskChanged`.
 */
import { dayOf } from "../businessTime";
import { type Call, type Fields, type Handlers, Malformed, text } from "../call";
import { batchOf, findPlanTask, itemRevisionOf, marksOf, subjectRevisionOf } from "../world/plan";
import { allowedActionsOf } from "../world/planItems";
import { confirmProgress } from "../world/taskCards";
import { completeTask, findTask, type Task, taskChanged } from "../world/tasks";
import { PlanRefusal, plannerOf, withReceipt } from "./planReceipts";

// The writes on a plan item. A known key gets its first receipt before anything is checked.

const WAITING_TYPES = ["WAIT_CUSTOMER", "WAIT_WAREHOUSE", "APPOINTMENT"];

const changed = () => new PlanRefusal("REVISION_CHANGED", "事项已变化，请刷新后重试");

/** The task that a write names. Refused if it has changed meanwhile or doesn't allow the action. */
function subjectOf(call: Call, action: string): Task {
  const { world, body } = call;
  const staffId = plannerOf(call);
  const task = findPlanTask(world, staffId, text(body, "planTaskRef"));
  // The day is judged before a missing task, so a reference that vanished with the old day is
  // refused for its date.
  if (text(body, "businessDate") !== batchOf(world, staffId).day) {
    throw new PlanRefusal("BUSINESS_DAY_CHANGED", "业务日期已变化，请刷新");
  }
  // A task that can't be found is treated like one with a different revision: in both cases the
  // client's view is out of date.
  const isAsSeen =
    task &&
    text(body, "expectedSubjectRevision") === subjectRevisionOf(world, task) &&
    text(body, "expectedItemRevision") === itemRevisionOf(world, task);
  if (!isAsSeen) throw changed();
  if (allowedActionsOf(world, task).includes(action)) return task;
  throw new PlanRefusal("ACTION_NOT_ALLOWED", "该事项现在不能这样处理");
}

function nextCheckOf(body: Fields): string {
  // The text only has to be readable by `Date.parse` and is kept as it was sent, without
  // conversion.
  const nextCheckAt = text(body, "nextCheckAt");
  if (Number.isNaN(Date.parse(nextCheckAt))) throw new Malformed("nextCheckAt: time expected");
  return nextCheckAt;
}

const lastAction = ({ world, body }: Call, label: string) => ({
  label,
  note: String(body.note ?? ""),
  occurredAt: new Date(world.now()).toISOString(),
});

function complete(call: Call) {
  // `subjectOf` runs first as an argument, so a refusal is thrown before `completeTask` is called.
  completeTask(call.world, subjectOf(call, text(call.body, "completionAction")));
  return {};
}

function saveFollowup(call: Call) {
  const { world, body } = call;
  const waitingType = text(body, "waitingType");
  if (!WAITING_TYPES.includes(waitingType)) throw new Malformed("waitingType: unknown");
  // A `Malformed` thrown here isn't a `PlanRefusal`, so `withReceipt` passes it on without making
  // a "REJECTED" receipt of it.
  const nextCheckAt = nextCheckOf(body);
  const task = subjectOf(call, "FOLLOWUP_SAVE");
  // Replaces the whole followup, so a proposal still pending on the old one is gone.
  Object.assign(marksOf(world, task), {
    followup: { waitingType, nextCheckAt, lastAction: lastAction(call, "保存跟进") },
    followedOn: dayOf(world.now()),
  });
  taskChanged(world, task, "followup");
  return {};
}

function changeReminder(call: Call) {
  const nextCheckAt = nextCheckOf(call.body);
  const task = subjectOf(call, "REMINDER_CHANGE");
  const { followup = {} } = marksOf(call.world, task);
  // Edits the followup in place, so its `waitingType` and proposal survive, unlike in
  // `saveFollowup`.
  Object.assign(followup, { nextCheckAt, lastAction: lastAction(call, "修改提醒") });
  taskChanged(call.world, task, "reminder");
  return {};
}

function confirmProposal(call: Call) {
  const task = subjectOf(call, "PROGRESS_CONFIRM");
  const { followup } = marksOf(call.world, task);
  // The id must be that of the pending proposal; otherwise the user could confirm a newer one than
  // the one on screen.
  if (!followup || followup.proposal?.proposalId !== call.body.proposalId) throw changed();
  Object.assign(followup, { proposal: undefined, lastAction: lastAction(call, "确认新进展") });
  taskChanged(call.world, task, "progress");
  return {};
}

/** The AI task view names a card by its opportunity, the plan by its plan task. */
function confirmCompletionItem(call: Call) {
  const { world, body } = call;
  const { completionOpportunityId } = body;
  // A card found by its opportunity doesn't pass through `subjectOf`, so here `confirmProgress`
  // decides whether it can still be confirmed.
  const task = completionOpportunityId
    ? findTask(world, plannerOf(call), completionOpportunityId)
    : subjectOf(call, "CONFIRM_COMPLETION_ITEM");
  if (!task || !confirmProgress(world, task, body)) throw changed();
  return { completionOpportunityId };
}

/**
 * The presence of the key decides, even if its value is null.
 */
const confirm = (call: Call) =>
  "proposalId" in call.body ? confirmProposal(call) : confirmCompletionItem(call);

const write = (effect: (call: Call) => Fields) => (call: Call) =>
  withReceipt(call, () => effect(call));

export const planWrites: Handlers = {
  "/api/workphone/tab/task/plan/complete": write(complete),
  "/api/workphone/tab/task/plan/followup/save": write(saveFollowup),
  "/api/workphone/tab/task/plan/reminder/change": write(changeReminder),
  "/api/workphone/tab/task/plan/progress/confirm": write(confirm),
};
