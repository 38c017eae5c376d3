/*
 * Answers the panels on staff tasks and on open opportunities, each first as summary cards and
 * then as rows for the card that was chosen. The task handlers start from one day's tasks of the
 * staff the call covers and narrow them by rule or by task id. The opportunity handlers share one
 * filtered list and one function for figures, so a state's card and its rows by person count in
 * the same way. Reminding someone of a task appends to the world's list of urges; the other
 * handlers only gather figures.
 */
import { dayStart } from "../../../businessTime";
import { type Call, count, type Handlers, jsonParam, Refusal, text } from "../../../call";
import { factsOf } from "../../../world/crm/facts";
import { countWhere } from "../../../world/crm/opportunityFigures";
import type { Opportunity } from "../../../world/crm/records";
import {
  chosenId,
  chosenPeriod,
  periodOf,
  select,
  sumOf,
  whoseOf,
} from "../../../world/crm/select";
import { customerStates } from "../../../world/dictionaries";
import {
  crmTasksOf,
  dayOfTask,
  isFinished,
  TASK_RULES,
  tasksOn,
} from "../../../world/staff/crmTasks";

function tasksAskedFor(call: Call) {
  // The same field serves as both ends of the period, so its start is the one day asked for.
  const { start: day } = periodOf(jsonParam(call), "taskDate", "taskDate");
  return tasksOn(call.world, day, whoseOf(call));
}

function ruleCards(call: Call) {
  const all = tasksAskedFor(call);
  // Going through the rules, not the tasks, keeps the rows in the order of TASK_RULES. A rule
  // without items sums to 0 and is dropped at the end.
  const rows = TASK_RULES.map(({ id, type, name }) => {
    const tasks = all.filter(({ ruleId }) => ruleId === id);
    return {
      taskRuleId: id,
      taskType: type,
      taskName: name,
      itemNum: sumOf(tasks, (one) => one.itemNum),
      finishItemNum: sumOf(tasks, (one) => one.finishItemNum),
    };
  });
  return { rows: rows.filter(({ itemNum }) => itemNum > 0) };
}

function staffTasks(call: Call) {
  const asked = count(jsonParam(call), "taskRuleId", 0);
  const tasks = tasksAskedFor(call).filter(({ ruleId }) => ruleId === asked);
  return {
    rows: tasks.map((task) => ({
      taskId: task.taskId,
      staffId: task.staff.staffId,
      staffName: task.staff.name,
      itemNum: task.itemNum,
      finishItemNum: task.finishItemNum,
      taskStatus: isFinished(task),
    })),
  };
}

function urge(call: Call) {
  const taskId = text(jsonParam(call), "taskId");
  const day = dayOfTask(taskId);
  // The day is read out of the task id. An id without a valid day gives an empty list, and so the
  // same refusal as a task that is unknown or belongs to staff outside the call.
  const tasks = Number.isNaN(dayStart(day)) ? [] : tasksOn(call.world, day, whoseOf(call));
  const task = tasks.find((one) => one.taskId === taskId);
  if (!task) throw new Refusal("任务不存在");
  if (isFinished(task)) throw new Refusal("任务已完成，无需催办");
  crmTasksOf(call.world).urges.push({ taskId, urgedBy: call.session.staff.staffId });
  return {};
}

/** The open opportunities that match the filter, and a function for the figures of some of them. */
function cluesOf(call: Call) {
  const fields = jsonParam(call);
  const { opportunities, followUps } = factsOf(call.world);
  const period = chosenPeriod(fields, "createdDateBegin", "createdDateEnd");
  // Undefined switches a filter off. A contactFlag of 1 keeps those with contact, any other id
  // those without.
  const [contact, order] = [chosenId(fields, "contactFlag"), chosenId(fields, "followOrder")];
  const clues = select(opportunities, { period, whose: whoseOf(call) })
    .filter(({ outcome }) => outcome === "open")
    .filter(({ hasContact }) => contact === undefined || hasContact === (contact === 1))
    .filter(({ followOrder }) => order === undefined || followOrder === order);

  // Counts the follow-ups of each opportunity within their own period, whoever made them.
  // Follow-ups of 7, 7 and 9 give 7 a count of 2 and 9 a count of 1; for opportunities 7 and 8 the
  // figures are then one followed, one not, and 2 times.
  const times = new Map<number | undefined, number>();
  const followed = chosenPeriod(fields, "followDateBegin", "followDateEnd");
  for (const { opportunityId } of select(followUps, { period: followed })) {
    times.set(opportunityId, (times.get(opportunityId) ?? 0) + 1);
  }
  const figures = (some: Opportunity[]) => ({
    potentialCount: some.length,
    followPotentialCount: countWhere(some, ({ id }) => times.has(id)),
    unfollowPotentialCount: countWhere(some, ({ id }) => !times.has(id)),
    followTimes: sumOf(some, ({ id }) => times.get(id) ?? 0),
  });
  return { clues, figures };
}

function stateCards(call: Call) {
  const { clues, figures } = cluesOf(call);
  return {
    rows: customerStates.map(({ codeValue, codeName }) => ({
      groupId: codeValue,
      groupName: codeName,
      ...figures(clues.filter(({ customerStateId }) => customerStateId === codeValue)),
    })),
  };
}

function staffClues(call: Call) {
  // Text that is no number becomes NaN, which equals no state, so the answer has no rows.
  const stateId = Number(text(jsonParam(call), "groupId"));
  const { clues, figures } = cluesOf(call);
  const inState = clues.filter(({ customerStateId }) => customerStateId === stateId);
  const rows = call.world.staff.map(({ staffId, name }) => ({
    staffId,
    staffName: name,
    ...figures(inState.filter((one) => one.staffId === staffId)),
  }));
  return { rows: rows.filter(({ potentialCount }) => potentialCount > 0) };
}

export const taskProgress: Handlers = {
  "tq-brivo-task-getDeptTaskStat": ruleCards,
  "tq-brivo-task-getDeptStaffTaskStat": staffTasks,
  "tq-brivo-task-pressFinish": urge,
  "tq-brivo-stat-customerStateList": stateCards,
  "tq-brivo-stat-followGroupSimpleStat": staffClues,
};
