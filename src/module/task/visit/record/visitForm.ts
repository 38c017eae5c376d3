import { followupDateTime, shanghaiDay } from "@/core/date/businessDay";
import { isoTime } from "@/core/date/parse";
import type { VisitEntry } from "../../plan/protocol/planEntry";
import type { PurchaseFollowupFlow } from "../../plan/writes/PurchaseFollowupWorkflow";
import {
  type ActivityDraft,
  initialActivityDraft,
  requirementKey,
  restoreActivityDraft,
} from "../../visitModel/activityDraft";
import type { ActivityPayload, VisitCustomer } from "../../visitModel/activityPayload";
import { PLAIN_RESULTS } from "../../visitModel/contactCodes";
import type { PurchaseFollowupNode } from "../../visitModel/purchaseFollowup";
import type { Correction } from "../pendingPurchaseActivities";

/** What the visit sheet is opened for. It never changes while the sheet is open. */
export interface VisitForm {
  wxContactId: string;
  customerId?: string | undefined;
  customerName?: string | undefined;
  /** The stages that it starts from; none for a record about the customer as a whole. */
  nodes: readonly PurchaseFollowupNode[];
  correction?: Correction | undefined;
  /** Confirms by hand that the stages are done. */
  quickCompletion?: boolean;
  /** An earlier save to go on with. */
  pendingOperation?: VisitEntry | undefined;
}

type VisitMode = "correction" | "completion" | "record";

export function modeOf({ correction, quickCompletion }: VisitForm): VisitMode {
  if (correction) return "correction";
  return quickCompletion ? "completion" : "record";
}

/**
 * Whether the form is about the customer as a whole. It then picks the stage itself, until the
 * employee does.
 */
export const isCustomerLevel = (form: VisitForm) =>
  modeOf(form) === "record" && form.nodes.length === 0;

/** Corrections of corrections all name the record as it was first written. */
export const rootOf = ({ rootRecordRef, recordRef }: Correction) => rootRecordRef || recordRef;

/** Contacts that WeChat recorded, and results that the app doesn't offer, can't be changed. */
export const hasFixedContact = ({ correction }: VisitForm) =>
  !!correction &&
  (correction.contactChannel === "WECHAT" || !PLAIN_RESULTS.includes(correction.contactResult));

/** A save fits only a form for the same thing: a new visit, or the same record's correction. */
export const belongsInForm = (
  payload: ActivityPayload,
  { correction }: VisitForm,
  { customerId }: VisitCustomer,
) =>
  payload.correctionOfRecordRef === (correction && rootOf(correction)) &&
  (payload.customerId ?? customerId) === customerId;

export const refsOf = (stages: readonly { planTaskRef: string }[]) =>
  stages.map((stage) => stage.planTaskRef);

export function startingDraft(form: VisitForm): ActivityDraft {
  if (form.correction) return restoreActivityDraft(form.correction);
  const draft = initialActivityDraft(form.nodes);
  if (!form.quickCompletion) return draft;
  return {
    ...draft,
    contactChannel: "WECHAT",
    contactResult: "COMMUNICATED",
    content: "店员手动确认已完成本次消费回访。",
    involved: refsOf(form.nodes),
  };
}

export const draftOfFlow = ({ activity, followup }: PurchaseFollowupFlow): ActivityDraft => ({
  ...restoreActivityDraft(activity.payload),
  followupEnabled: true,
  waitingType: followup.waitingType,
  nextDate: shanghaiDay(followup.nextCheckAt),
});

/** Those of the customer's `known` stages that a record is linked to. */
export function stagesOfRecord(
  record: Pick<Correction, "taskRefs" | "links">,
  known: readonly PurchaseFollowupNode[],
): PurchaseFollowupNode[] {
  const linked = refsOf([...(record.taskRefs ?? []), ...(record.links ?? [])]);
  return known.filter((stage) => linked.includes(stage.planTaskRef));
}

/** Which of the customer's present stages this form shows. */
export function stagesOfForm(
  form: VisitForm,
  known: readonly PurchaseFollowupNode[],
): readonly PurchaseFollowupNode[] {
  if (form.correction) return stagesOfRecord(form.correction, known);
  if (form.quickCompletion) {
    return form.nodes.map((own) => known.find((one) => one.planTaskRef === own.planTaskRef) ?? own);
  }
  const own = refsOf(form.nodes);
  return own.length > 0 ? known.filter((stage) => own.includes(stage.planTaskRef)) : known;
}

/** The first open stage that was due at the time of the contact. */
export function dueActivityRefs(
  stages: readonly PurchaseFollowupNode[],
  contactTime: string,
): string[] {
  const isDue = ({ status = "", dueDate }: PurchaseFollowupNode) =>
    ["ACTIVE", "PENDING", "pending"].includes(status) &&
    typeof dueDate === "string" &&
    isoTime(followupDateTime(dueDate) || dueDate) <= isoTime(contactTime);
  return refsOf(stages.filter(isDue).slice(0, 1));
}

/** Fits a draft to stages that were just read. `hasChosen`: the employee chose its stages. */
export function fitToStages(
  form: VisitForm,
  draft: ActivityDraft,
  stages: readonly PurchaseFollowupNode[],
  hasChosen: boolean,
): ActivityDraft {
  const involved = involvedAmong(form, draft, stages, hasChosen);
  const keys = stages.flatMap(({ planTaskRef, requirements }) =>
    requirements.map(({ requirementRef }) => requirementKey(planTaskRef, requirementRef)),
  );
  return {
    ...draft,
    involved,
    reached: draft.reached.filter((ref) => involved.includes(ref)),
    covered: modeOf(form) === "completion" ? [] : draft.covered.filter((key) => keys.includes(key)),
  };
}

function involvedAmong(
  form: VisitForm,
  draft: ActivityDraft,
  stages: readonly PurchaseFollowupNode[],
  hasChosen: boolean,
): string[] {
  if (modeOf(form) === "completion") return refsOf(form.nodes);
  if (isCustomerLevel(form) && !hasChosen) return dueActivityRefs(stages, draft.contactTime);
  // A refused save from another form may lack the card's own stage, which has no checkbox here.
  const own = form.correction ? [] : refsOf(form.nodes.slice(0, 1));
  const wanted = [...new Set(form.correction || hasChosen ? [...own, ...draft.involved] : own)];
  return wanted.filter((ref) => refsOf(stages).includes(ref));
}
