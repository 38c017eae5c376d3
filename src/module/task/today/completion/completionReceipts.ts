import type { Envelope } from "@/core/http/jxFetch";
import { fieldsOf, isRecord } from "@/core/reading/answer";
import {
  isReceiptOfManaged,
  isReceiptOfSnapshot,
  type ManagedEntry,
  type SnapshotEntry,
  snapshotCompletionIdentity,
  wholeText,
} from "./completionEntry";

// What the server says about a completion counts only when it is about that very entry.

const unconfirmed = (code?: unknown) =>
  Object.assign(new Error("任务处理结果尚未确认，请稍后刷新"), { code });

/** The error carries the code, so that a conflict inside an HTTP 200 is recognised. */
export function confirmedData(answer: Envelope | null): unknown {
  if (answer?.code !== 0) throw unconfirmed(answer?.code);
  return answer.data;
}

const STATUSES = ["COMMITTED", "PENDING", "REJECTED", "NOT_FOUND"] as const;
export type ManagedStatus = (typeof STATUSES)[number];

export function validateManagedReceipt(receipt: unknown, entry: ManagedEntry): ManagedStatus {
  if (!isRecord(receipt) || receipt.idempotencyKey !== entry.idempotencyKey) throw unconfirmed();
  const status = STATUSES.find((one) => one === receipt.status);
  if (!status || (status !== "NOT_FOUND" && !isReceiptOfManaged(receipt, entry))) {
    throw unconfirmed();
  }
  return status;
}

export interface SnapshotResult {
  /** The version of the task's category after the completion. */
  snapshotVersion: string;
}

export function validateSnapshotResult(result: unknown, entry: SnapshotEntry): SnapshotResult {
  const { opportunityId, status, snapshotVersion } = fieldsOf(result);
  const isOwn =
    wholeText(opportunityId) === String(entry.opportunityId) &&
    status === "COMPLETED" &&
    snapshotCompletionIdentity(snapshotVersion)?.businessDate === entry.businessDate;
  if (!isOwn) throw new Error("任务完成结果尚未确认，请稍后刷新");
  return { snapshotVersion: String(snapshotVersion) };
}

/** The result of a committed completion, or nothing when the server doesn't know the key. */
export function validateSnapshotReceipt(receipt: unknown, entry: SnapshotEntry) {
  if (!isRecord(receipt)) throw unconfirmed();
  const { protocol, idempotencyKey, status } = receipt;
  if (protocol !== "SNAPSHOT_V1" || idempotencyKey !== entry.idempotencyKey) throw unconfirmed();
  if (status === "COMMITTED" && isReceiptOfSnapshot(receipt, entry)) {
    return validateSnapshotResult(receipt.result, entry);
  }
  const tellsOfOne = ["result", "opportunityId", "requestSnapshotVersion"].some(
    (field) => field in receipt,
  );
  if (status !== "NOT_FOUND" || tellsOfOne) throw unconfirmed();
  return undefined;
}

/** The version of the task's category has changed since the list was loaded. */
export function isVersionConflict(failure: unknown): boolean {
  if (!isRecord(failure)) return false;
  const body = isRecord(failure.response) ? failure.response.data : undefined;
  const code = failure.code ?? failure.errorCode ?? (isRecord(body) ? body.code : undefined);
  return code === 409 || code === "SNAPSHOT_VERSION_CONFLICT";
}
