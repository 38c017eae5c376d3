/*
 * Makes the requests of the task progress and checks their answers. Each list has a reader that
 * names the fields it keeps, and the row types are derived from these readers, so changing a
 * reader changes the type the table code works with. Counts are read as numbers with zero in place
 * of a missing one, which lets the table subtract and add them up.
 */
import {
  asFlag,
  asId,
  asNumber,
  asNumberOrZero,
  asPage,
  asTextOrEmpty,
  type Checked,
  type Id,
  required,
} from "@/core/reading/answer";
import * as gateway from "@/session/api/gateway";
import { accepted, withData } from "@/session/api/request";

const readRuleCards = asPage({
  taskRuleId: required(asNumber),
  taskName: asTextOrEmpty,
  finishItemNum: asNumberOrZero,
  itemNum: asNumberOrZero,
});

/**
 * The id is required because it becomes part of the card's own id and, later, the groupId of the
 * clue request.
 */
const readStateGroups = asPage({
  groupId: required(asId),
  groupName: asTextOrEmpty,
  followPotentialCount: asNumberOrZero,
  potentialCount: asNumberOrZero,
});

const readStaffTasks = asPage({
  taskId: asId,
  staffId: asId,
  staffName: asTextOrEmpty,
  itemNum: asNumberOrZero,
  finishItemNum: asNumberOrZero,
  taskStatus: asFlag,
});

const readClues = asPage({
  staffName: asTextOrEmpty,
  potentialCount: asNumberOrZero,
  unfollowPotentialCount: asNumberOrZero,
  followTimes: asNumberOrZero,
});

export type StateGroup = Checked<typeof readStateGroups>["rows"][number];
export type StaffTask = Checked<typeof readStaffTasks>["rows"][number];
export type ClueRow = Checked<typeof readClues>["rows"][number];

export const fetchRuleCards = (taskDate: string) =>
  gateway.fetchDeptTaskStat({ taskDate }).then(withData(readRuleCards));

export const fetchStaffTasks = (taskDate: string, taskRuleId: Id) =>
  gateway.fetchDeptStaffTaskStat({ taskDate, taskRuleId }).then(withData(readStaffTasks));

export const fetchStateGroups = (filter: object) =>
  gateway.getCustomerStateList(filter).then(withData(readStateGroups));

export const fetchClues = (filter: object) =>
  gateway.getFollowGroupSimpleStat(filter).then(withData(readClues));

/**
 * Nothing is read from this answer except whether the server accepted it.
 */
export const urgeTask = (taskId: Id) => gateway.pressFinish({ taskId }).then(accepted);
