import type { VisitEntry } from "../../plan/protocol/planEntry";
import type { PlanReceipt } from "../../plan/protocol/planReceipt";
import type { PurchaseFollowupFlow } from "../../plan/writes/PurchaseFollowupWorkflow";

/**
 * Where the visit sheet stands.
 *
 *     verifying ──► editing ──save──► saved
 *         │            ▲  │             ▲
 *         │     refused│  │no answer    │query, keep
 *         │            │  ▼             │
 *         ├──────────► awaiting ────────┘
 *         ├──► saved (an earlier save has arrived)
 *         └──► locked (customer or stages unknown: it can only be closed)
 *
 * A failed save of which not even the journal can tell goes back to "verifying", for good.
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
