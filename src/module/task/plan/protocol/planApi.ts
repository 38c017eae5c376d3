/*
 * Gives each call of the plan service and the reminders its path and body, and leaves sending,
 * time-outs and refusals to `planRequest`. Context, detail and receipts then pass through a reader
 * that shapes the answer, while pages and reminder answers go back unread. A write carries an
 * idempotency key, and the receipt query uses that key to learn the outcome when the answer was
 * lost.
 */
import { asRecord, maybe } from "@/core/reading/answer";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackUse } from "@/core/usage/usageTracker";
import type { PlanIdentity } from "@/session/identity";
import { readPlanContext } from "./planContext";
import type { PlanAction, PlanPayload } from "./planEntry";
import { planItem } from "./planItem";
import { readPlanReceipt } from "./planReceipt";
import { planRequest } from "./planRequest";

// The task plan service, and the task reminders, which follow its rules.

export const PLAN_SERVICE = "/api/workphone/tab/task/plan";
const REMINDERS = "/api/workphone/task-reminders";

/**
 * Each name is also the last part of the page's path, so renaming one changes the address.
 */
export type PlanView = "today" | "tracking" | "other";

export const planContext = (identity: PlanIdentity) =>
  planRequest(identity, { path: `${PLAN_SERVICE}/context` }).then(readPlanContext);

/** The caller has to check the page: what it must contain depends on the pages before it. */
export const planPage = (identity: PlanIdentity, view: PlanView, query: object) =>
  planRequest(identity, {
    path: `${PLAN_SERVICE}/${view}`,
    body: { ...query, taskLoadReceiptVersion: 1 },
  });

/**
 * An invalid item counts as missing, so callers must expect an answer without one.
 */
export const planDetail = (identity: PlanIdentity, planTaskRef: string) =>
  planRequest(identity, { path: `${PLAN_SERVICE}/detail`, body: { planTaskRef } }).then(
    asRecord({ item: maybe(planItem) }),
  );

type PlanWriteBody = PlanPayload & { idempotencyKey: string; manualCompletion?: boolean };

/** A write that the server refuses resolves too, with a receipt of the status "REJECTED". */
export function planWrite(identity: PlanIdentity, action: PlanAction, body: PlanWriteBody) {
  const completes =
    action === "complete" || (action === "activity/save" && body.manualCompletion === true);
  return planRequest(identity, {
    path: `${PLAN_SERVICE}/${action}`,
    body,
    givesReceipt: true,
    // Runs after the identity and address checks but before sending: a write stopped by them isn't
    // counted, one that times out is.
    onSend: () => completes && trackUse(UsageFeature.TASK_PLAN_COMPLETE_SUBMIT),
  }).then(readPlanReceipt);
}

/**
 * A write found to be rejected resolves here too, so the caller can settle it.
 */
export const planReceipt = (identity: PlanIdentity, idempotencyKey: string) =>
  planRequest(identity, {
    path: `${PLAN_SERVICE}/receipt`,
    body: { idempotencyKey },
    givesReceipt: true,
  }).then(readPlanReceipt);

export const pollTaskReminders = (identity: PlanIdentity) =>
  planRequest(identity, { path: `${REMINDERS}/poll` });

export interface TaskReminderReport {
  reminderId: string;
  result: "SENT" | "FAILED";
  reasonCode?: string;
}

export const reportTaskReminder = (identity: PlanIdentity, body: TaskReminderReport) =>
  planRequest(identity, { path: `${REMINDERS}/report`, body });
