import {
  followupDateTime,
  type Instant,
  isFollowupDay,
  shanghaiDay,
} from "@/core/date/businessDay";
import type { Id } from "@/core/reading/answer";
import type { WaitingType } from "../../visitModel/activityDraft";
import { type PlanActionEntry, type PlanPayload, samePlanIntent } from "../protocol/planEntry";
import type { PlanItem, PlanProposal } from "../protocol/planItem";

export const LONGEST_NOTE = 2000;

export interface FollowupValues {
  waitingType?: WaitingType;
  /** A day, or empty. */
  day: string;
  note: string;
  noteOpen: boolean;
  confirmedContact: boolean;
  /** The AI's proposal whose day was adopted. */
  acceptedProposalId?: Id | undefined;
}

/** What a form is about. */
export interface FollowupSubject {
  item: PlanItem;
  /** Only the day of the next reminder is changed. */
  reminderOnly?: boolean;
  /** The employee says by a check box whether the customer was reached. */
  canConfirmContact?: boolean;
  pendingOperation?: PlanActionEntry | undefined;
}

export const initialValues = (subject: FollowupSubject): FollowupValues => {
  const { followup } = subject.item;
  return {
    day: shanghaiDay(followup?.nextCheckAt ?? ""),
    note: (subject.reminderOnly && followup?.lastAction?.note) || "",
    noteOpen: false,
    confirmedContact: subject.pendingOperation?.payload.confirmedContact === true,
  };
};

/** Only waiting for the warehouse needs no contact with the customer. */
export const impliesContact = (type: WaitingType | undefined): boolean =>
  type === "WAIT_CUSTOMER" || type === "APPOINTMENT";

export function proposedDay({ item, reminderOnly }: FollowupSubject): PlanProposal | undefined {
  const proposal = item.followup?.proposal;
  return !reminderOnly && proposal?.kind === "APPOINTMENT" ? proposal : undefined;
}

/** While a write is open, its own value counts, so that the same save repeats that request. */
export function confirmsContact(values: FollowupValues, subject: FollowupSubject): boolean {
  const { canConfirmContact, pendingOperation } = subject;
  if (!canConfirmContact) return impliesContact(values.waitingType);
  return (pendingOperation?.payload ?? values).confirmedContact === true;
}

function validateFollowup(instant: Instant, note: string): string {
  if (!shanghaiDay(instant)) return "请选择跟进日期";
  return note.length > LONGEST_NOTE ? "备注不能超过2000字" : "";
}

/** Why the values can't be saved; empty when they can. */
export const objectionTo = (values: FollowupValues, { reminderOnly }: FollowupSubject): string =>
  reminderOnly || values.waitingType ? validateFollowup(values.day, values.note) : "请选择这次进展";

const followupTime = (value: Instant) => followupDateTime(shanghaiDay(value));

export function valuesToSave(values: FollowupValues, subject: FollowupSubject): PlanPayload {
  const reminder = { nextCheckAt: followupTime(values.day), note: values.note.trim() };
  if (subject.reminderOnly) return reminder;
  const { waitingType, acceptedProposalId } = values;
  const isAdopted = !!acceptedProposalId && acceptedProposalId === proposedDay(subject)?.proposalId;
  return {
    ...reminder,
    waitingType,
    confirmedContact: confirmsContact(values, subject),
    ...(isAdopted && { acceptedProposalId }),
  };
}

/** Whether the write is what a save of these values would send. */
export function isWriteOf(
  entry: PlanActionEntry,
  values: FollowupValues,
  subject: FollowupSubject,
): boolean {
  const { planTaskRef, businessDate } = entry.payload;
  const saved = valuesToSave(values, { ...subject, pendingOperation: entry });
  const action = subject.reminderOnly ? "reminder/change" : "followup/save";
  return samePlanIntent(entry, action, { planTaskRef, businessDate, ...saved });
}

/** Today or an earlier day may be saved, but with a warning. */
export function dayWarning(day: string, today: string, trackingAvailable: boolean): string {
  if (!isFollowupDay(day) || day > today) return "";
  if (trackingAvailable) return "日期已到，保存后会在往期跟踪提醒。";
  return day < today ? "所选跟进日期已过。" : "所选跟进日期是今天。";
}
