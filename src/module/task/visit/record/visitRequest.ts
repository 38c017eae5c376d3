import { followupDateTime } from "@/core/date/businessDay";
import type { Arrangement } from "../../plan/writes/PurchaseFollowupWorkflow";
import type { ActivityDraft } from "../../visitModel/activityDraft";
import {
  type ActivityPayload,
  activityPayload,
  type VisitCustomer,
} from "../../visitModel/activityPayload";
import type { PurchaseFollowupNode } from "../../visitModel/purchaseFollowup";
import { modeOf, type VisitForm } from "./visitForm";

export interface VisitRequest {
  payload: ActivityPayload;
  followup?: Arrangement | undefined;
}

/** What a press of save sends; throws a message for the employee if something is missing. */
export function visitRequest(
  form: VisitForm,
  draft: ActivityDraft,
  stages: readonly PurchaseFollowupNode[],
  customer: VisitCustomer | undefined,
): VisitRequest {
  const mode = modeOf(form);
  const arranges = mode === "record" && draft.followupEnabled;
  // A problem that was typed before the switch was turned off is hidden, and isn't sent.
  const problem = arranges || mode === "correction" ? draft.problem : "";
  // Whoever was reached was reached for every stage named. Only an older record may say otherwise.
  const reached = mode === "correction" ? draft.reached : draft.involved;
  const payload = activityPayload(
    stages,
    { ...draft, problem, reached },
    form.correction,
    undefined,
    customer,
    mode === "completion",
  );
  if (!arranges) return { payload };

  if (draft.contactResult === "COMMUNICATED" && !problem.trim()) {
    throw new Error("请填写需要继续跟进的问题");
  }
  if (!payload.planTaskRef) throw new Error("当前没有可安排后续的回访阶段");
  if (!waitingTypeOf(draft)) throw new Error("请选择后续在等什么");
  const followup = arrangementOf(draft);
  if (!followup) throw new Error("请选择下次跟进日期");
  return { payload, followup };
}

const waitingTypeOf = ({ contactResult, waitingType }: ActivityDraft) =>
  contactResult === "NOT_REACHED" ? "APPOINTMENT" : waitingType;

/** Undefined while the day or the waiting type is missing. */
export function arrangementOf(draft: ActivityDraft): Arrangement | undefined {
  const waitingType = waitingTypeOf(draft);
  const nextCheckAt = followupDateTime(draft.nextDate);
  const note = draft.problem.trim();
  if (!waitingType || !nextCheckAt) return undefined;
  return { waitingType, nextCheckAt, ...(note && { note }) };
}
