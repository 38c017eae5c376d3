import { createHash } from "node:crypto";
import { dayOf } from "../businessTime";
import { type Call, count, type Handlers, isFields, Malformed, Refusal, text } from "../call";
import {
  categoryOf,
  completeTask,
  deskOf,
  findTask,
  isOpen,
  isRuleTask,
  snapshotVersionOf,
  taskRefOf,
} from "../world/tasks";

// The three ways in which the AI task view completes a task. The answer that `once` keeps for a key
// is its receipt, so a known key gets its first answer before any version is checked. Visitors of
// the demo share one company, so nothing changes here: the app itself remembers what they complete.

function complete(call: Call) {
  if ("taskRef" in call.body) return completeManaged(call);
  return "opportunityId" in call.body ? completeSnapshot(call) : completeLegacy(call);
}

/** Without a key the server can't recognise a repeat: every request takes effect. */
function completeLegacy({ world, session, body }: Call) {
  const task = findTask(world, session.staff.staffId, count(body, "aiTaskId", 0));
  if (!task || isRuleTask(task)) throw new Refusal("任务不存在或已失效");
  if (!session.isDemo) completeTask(world, task);
  return null;
}

function completeSnapshot({ world, session, body, once }: Call) {
  const { staff, isDemo } = session;
  const idempotencyKey = text(body, "idempotencyKey");
  const opportunityId = count(body, "opportunityId", 0);
  const sentVersion = text(body, "snapshotVersion");
  return once(idempotencyKey, () => {
    const task = findTask(world, staff.staffId, opportunityId);
    const desk = deskOf(world, staff.staffId);
    const version = () => task && snapshotVersionOf(world, desk, categoryOf(task));
    if (!task || !isOpen(task) || isRuleTask(task) || sentVersion !== version()) {
      const conflict = { code: 409, errorCode: "SNAPSHOT_VERSION_CONFLICT" };
      throw new Refusal("任务版本已更新，请刷新后重试", conflict, 409);
    }
    if (!isDemo) completeTask(world, task);
    return {
      protocol: "SNAPSHOT_V1",
      status: "COMMITTED",
      idempotencyKey,
      opportunityId,
      businessDate: dayOf(world.now()),
      requestSnapshotVersion: sentVersion.split("-")[1],
      result: { opportunityId, status: "COMPLETED", snapshotVersion: version() },
    };
  }).result;
}

function completeManaged({ world, session, body, once }: Call) {
  const { staff, isDemo } = session;
  const idempotencyKey = text(body, "idempotencyKey");
  const taskRef = text(body, "taskRef");
  const visibleVersion = text(body, "visibleVersion");
  const request = JSON.stringify({ taskRef, visibleVersion });
  const requestHash = createHash("sha256").update(request).digest("hex");
  if (body.requestHash !== requestHash) throw new Malformed("requestHash: not of this request");
  return once(idempotencyKey, () => {
    const { tasks, contract } = deskOf(world, staff.staffId);
    const task = tasks.find((one) => taskRefOf(one) === taskRef && !isRuleTask(one));
    const holds = task && isOpen(task) && visibleVersion === contract.visibleVersion;
    if (holds && !isDemo) completeTask(world, task);
    return { status: holds ? "COMMITTED" : "REJECTED", idempotencyKey, taskRef, requestHash };
  });
}

/** A snapshot completion that was refused has left no receipt. */
function receipt({ body, outcomeOf }: Call) {
  const idempotencyKey = text(body, "idempotencyKey");
  const outcome = outcomeOf(idempotencyKey);
  if (outcome && !outcome.refusal && isFields(outcome.answer)) return outcome.answer;
  return { protocol: "SNAPSHOT_V1", status: "NOT_FOUND", idempotencyKey };
}

export const aiTaskCompletions: Handlers = {
  "/api/workphone/ai-task/complete": complete,
  "/api/workphone/ai-task/complete/receipt": receipt,
};
