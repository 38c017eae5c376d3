import { type Id, isRecord } from "@/core/reading/answer";
import type { ActivityPayload } from "../../visitModel/activityPayload";

export const PLAN_ACTIONS = [
  "complete",
  "followup/save",
  "reminder/change",
  "progress/confirm",
  "activity/save",
  "activity/correct",
] as const;

export type PlanAction = (typeof PLAN_ACTIONS)[number];
/** Writes a visit record. */
export type ActivityAction = Extract<PlanAction, `activity/${string}`>;
export type TaskAction = Exclude<PlanAction, ActivityAction>;

export const isActivityAction = (action: unknown): action is ActivityAction =>
  typeof action === "string" && action.startsWith("activity/");

/** The body of a write without its key. Each action has some of these members. */
export interface PlanPayload {
  planTaskRef?: string | undefined;
  expectedSubjectRevision?: string | undefined;
  expectedItemRevision?: Id | undefined;
  batchId?: Id | undefined;
  businessDate?: string | undefined;

  completionAction?: string;
  confirmedContact?: boolean;

  waitingType?: string;
  nextCheckAt?: string;
  note?: string | undefined;
  acceptedProposalId?: Id;

  proposalId?: Id | undefined;
  completionOpportunityId?: Id;
  completionItemRef?: string;
  completionItemAction?: string;
  expectedCompletionVersion?: unknown;

  recordRef?: string;
  wxContactId?: string | undefined;
  customerId?: string | undefined;
  taskRefs?: readonly { planTaskRef: string }[];
}

/** Whether a journal can be kept under this employee's scope. */
export const isJournalScope = (scope: string): boolean => scope !== "" && scope.length <= 512;

/** A write whose outcome the server hasn't confirmed yet. */
export interface PlanActionEntry<Payload extends PlanPayload = PlanPayload> {
  schemaVersion: 1;
  actorScope: string;
  action: PlanAction;
  payload: Payload;
  idempotencyKey: string;
  createdAt: string;
}

/** A visit's save or correction in the journal, which has checked its payload. */
export type VisitEntry = PlanActionEntry<ActivityPayload>;

export const isVisitEntry = (entry: PlanActionEntry): entry is VisitEntry =>
  isActivityAction(entry.action);

type Write = Pick<PlanActionEntry, "action" | "payload">;

/** The tasks and the opportunity that a write is about. */
function subjectsOf({ planTaskRef, completionOpportunityId, taskRefs }: PlanPayload): string[] {
  return [
    planTaskRef,
    completionOpportunityId ? `opportunity:${completionOpportunityId}` : undefined,
    ...(taskRefs ?? []).map((task) => task.planTaskRef),
  ].filter((subject): subject is string => !!subject);
}

/**
 * Whether the one write has to be settled before the other may be sent: two visits of one
 * customer, or two writes about one task. Writes of different customers never compete.
 */
export function competes(one: Write, other: Write): boolean {
  const [a, b] = [one.payload, other.payload];
  const bothNameCustomer = !!a.customerId && !!b.customerId;
  if (bothNameCustomer && a.customerId !== b.customerId) return false;
  const isSameCustomer = bothNameCustomer || (!!a.wxContactId && a.wxContactId === b.wxContactId);
  if (isSameCustomer && isActivityAction(one.action) && isActivityAction(other.action)) return true;
  const subjects = subjectsOf(a);
  return subjectsOf(b).some((subject) => subjects.includes(subject));
}

/**
 * The same values sent again are the same request, even with a newer revision or batch, and with or
 * without the AI's proposal, which the server drops once its day is saved.
 */
export const samePlanIntent = (operation: Write, action: PlanAction, payload: PlanPayload) =>
  operation.action === action && intentText(operation.payload) === intentText(payload);

function intentText(payload: PlanPayload): string {
  const { expectedSubjectRevision, expectedItemRevision, batchId, acceptedProposalId, ...intent } =
    payload;
  return JSON.stringify(intent, (_name, value) =>
    isRecord(value)
      ? Object.fromEntries(Object.entries(value).sort(([a], [b]) => (a < b ? -1 : 1)))
      : value,
  );
}
