import type { VisitEntry } from "../../plan/protocol/planEntry";
import type { PlanReceipt } from "../../plan/protocol/planReceipt";
import type { PurchaseFollowupFlow } from "../../plan/writes/PurchaseFollowupWorkflow";

/**
 * The states of the visit sheet.
 *
 *     verifying ──► editing ──save──► saved
 *         │            ▲  │             ▲
 *         │     refused│  │no answer    │query, keep
 *         │            │  ▼             │
 *         ├──────────► awaiting ────────┘
 *         ├──► saved (an earlier save has arrived)
 *         └──► locked (customer or stages unknown: it can only be closed)
 *
 * After a failed save, if the journal can't be read, it goes to "verifying" and stays there.
 */
export type VisitPhase =
  | { name: "verifying" | "editing" | "locked" }
  | { name: "awaiting"; operation: VisitEntry; flow?: undefined }
  | { name: "awaiting"; flow: PurchaseFollowupFlow }
  | { name: "saved"; receipt: PlanReceipt };

/** Which of a flow's two steps are known to have taken effect. */
export function progressOf({ activityReceipt, followupReceipt }: PurchaseFollowupFlow) {
  if (followupReceipt) return "COMMITTED";
  return activityReceipt ? "PARTIAL" : "PENDING";
}
