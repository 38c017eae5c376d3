/*
 * Looks up a correction's root record and returns a copy of the correction with the revision found
 * there, or throws if that can't be confirmed.
 */
import type { TaskIdentity } from "@/session/identity";
import type { VisitCustomer } from "../../visitModel/activityPayload";
import type { Correction } from "../pendingPurchaseActivities";
import { purchaseActivityList } from "../visitRecordApi";
import { rootOf } from "./visitForm";

/** The correction with the revision that its root record has now; every correction raises that. */
export async function presentCorrection(
  identity: TaskIdentity,
  { wxContactId, customerId }: VisitCustomer,
  correction: Correction,
): Promise<Correction> {
  const recordRef = rootOf(correction);
  const query = { wxContactId, customerId, recordRef, pageNo: 1, pageSize: 20 };
  const { rows } = await purchaseActivityList(identity, query);
  // Matched again by ref, so that another row's revision is never taken.
  const root = rows.find((row) => row.recordRef === recordRef);
  // A row without a customer passes; one that names another customer doesn't.
  if (!root?.rootRecordRevision || (root.customerId && root.customerId !== customerId)) {
    throw new Error("原记录版本待核实，请重新打开");
  }
  // Sets the root ref also where only `recordRef` named the record so far.
  return { ...correction, rootRecordRef: recordRef, rootRecordRevision: root.rootRecordRevision };
}
