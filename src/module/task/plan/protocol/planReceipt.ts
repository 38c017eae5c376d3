import {
  asId,
  asNumberOrZero,
  asOptionalRecord,
  asRecord,
  asText,
  type Checked,
  count,
  list,
  maybe,
  oneOf,
  record,
} from "@/core/reading/answer";
import type { PlanActionEntry } from "./planEntry";

/** How today's arrangement stands. */
export const planSummary = record({
  effectiveCount: count,
  closedCount: count,
  followedCount: count,
  pendingCount: count,
  handledCount: count,
  extraHandledCount: asNumberOrZero,
});

export type PlanSummary = Checked<typeof planSummary>;

/** Malformed fields count as missing, and an incomplete receipt settles nothing. */
export const readPlanReceipt = asRecord({
  idempotencyKey: asText,
  /** "NOT_FOUND": no write with this key has reached the server. */
  receiptStatus: maybe(oneOf(["COMMITTED", "REJECTED", "NOT_FOUND", "UNKNOWN"])),
  planTaskRef: asText,
  /** Why the write was refused. */
  reasonCode: asText,
  completionOpportunityId: asId,
  /** Today's summary after the write; the larger event id marks the later one. */
  summary: maybe(planSummary),
  eventId: asText,
  /** The rest concerns visit records. */
  recordRef: asText,
  recordRevision: asText,
  taskResults: maybe(
    list(asRecord({ planTaskRef: asText, completionDisposition: asText, reason: asText })),
  ),
  /** The plan task on which a saved visit's follow-up continues. */
  followupSubjectRef: asText,
  followupSubject: asOptionalRecord({ planTaskRef: asText }),
});

export type PlanReceipt = Checked<typeof readPlanReceipt>;

/** Whether the receipt is about this write, and final. */
export function concludes(receipt: PlanReceipt, { idempotencyKey, payload }: PlanActionEntry) {
  const { receiptStatus, planTaskRef } = receipt;
  return (
    receipt.idempotencyKey === idempotencyKey &&
    (!planTaskRef || !payload.planTaskRef || planTaskRef === payload.planTaskRef) &&
    (receiptStatus === "COMMITTED" || receiptStatus === "REJECTED")
  );
}
