import { type Fields, isFields } from "../call";
import { bindingsOf } from "./bindings";
import { completionVersionAfter } from "./completionVersion";
import { avatarUrl, displayName, findContact, wireId } from "./contacts";
import {
  categoryOf,
  deskOf,
  isOpen,
  isRuleTask,
  modeOf,
  snapshotVersionOf,
  TASK_TYPES,
  type Task,
  taskChanged,
  taskRefOf,
} from "./tasks";
import type { World } from "./world";

/** A task as it goes out: a row of the AI task list, and the `card` of a plan item. */
export function cardOf(world: World, task: Task): Fields {
  const { taskType, subType } = task;
  return {
    ...(!isRuleTask(task) && namesOf(world, task)),
    taskType,
    taskTypeName: TASK_TYPES[taskType].name,
    subType,
    status: isOpen(task) ? "pending" : "completed",
    ...friendOf(world, task),
    ...task.card,
    ...(bizDataOf(task).completionVersion !== undefined && {
      bizData: { completionOpportunityId: String(task.id), ...bizDataOf(task) },
    }),
  };
}

export const bizDataOf = ({ card }: Task): Fields => (isFields(card.bizData) ? card.bizData : {});

/** The ids and versions that a completion has to send back; they differ by mode. */
function namesOf(world: World, task: Task): Fields {
  const desk = deskOf(world, task.staffId);
  const mode = modeOf(desk);
  if (mode === "LEGACY_QNDA") return { id: task.id, aiTaskId: task.id };
  const category = categoryOf(task);
  const { visibleVersion } = desk.contract;
  return {
    opportunityId: task.id,
    category,
    snapshotVersion: snapshotVersionOf(world, desk, category),
    ...(mode === "UNIFIED_V1" && { taskRef: taskRefOf(task), visibleVersion, origin: "GOVERNED" }),
  };
}

function friendOf(world: World, { wxContactId }: Task): Fields {
  const friend = wxContactId && findContact(world, wxContactId);
  if (!friend) return {};
  return {
    wxContactId: wireId(friend.wxContactId),
    wxUserId: wireId(friend.wxUserId),
    customerId: bindingsOf(world, friend)[0]?.customerId,
    nickname: displayName(friend),
    wechatNickname: friend.nickname,
    wxAccount: friend.wxAccount,
    mobile: friend.mobile,
    avatar: avatarUrl(world, friend),
  };
}

const records = (value: unknown): Fields[] => (Array.isArray(value) ? value.filter(isFields) : []);

const METHODS: Record<string, string[]> = { transfer: ["调货"], reorder: ["补单"] };

/**
 * Confirms one of a card's completion items: a chosen method opens its business items, and "done"
 * closes one of those. False, and no change, when the card doesn't offer that (any more).
 */
export function confirmProgress(world: World, task: Task, request: Fields): boolean {
  const { completionItemRef: ref, completionItemAction: action } = request;
  const bizData = bizDataOf(task);
  if (!isOpen(task) || request.expectedCompletionVersion !== bizData.completionVersion)
    return false;
  for (const item of records(bizData.completionItems)) {
    const steps = records(item.businessItems);
    const step = steps.find((one) => one.itemRef === ref && !one.done);
    if (step && action === "done") {
      step.done = true;
      if (steps.every((one) => one.done)) item.status = "done";
    } else if (item.itemRef === ref && [item.actions].flat().includes(action)) {
      const labels = METHODS[String(action)] ?? Object.values(METHODS).flat();
      item.actions = [];
      item.businessItems = labels.map((label, n) => ({
        itemRef: `${ref}-${n}`,
        label,
        done: false,
      }));
    } else continue;
    bizData.completionVersion = completionVersionAfter(bizData.completionVersion);
    taskChanged(world, task, "progress");
    return true;
  }
  return false;
}
