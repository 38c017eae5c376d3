import { plainTime } from "@/core/date/parse";
import { isFilledText, isRecord } from "@/core/reading/answer";
import { isId } from "@/core/reading/ids";
import { isActivityAction } from "./planEntry";

type Members = Record<string, unknown>;

const isRef = (value: unknown) => typeof value === "string" && value !== "";
const isIdOrAbsent = (value: unknown) => value === undefined || isId(value);

/** Whether a payload may be recorded, and whether a recorded one can be trusted. */
export function isValidPayload(action: unknown, payload: unknown): boolean {
  if (!isRecord(payload)) return false;
  if (isActivityAction(action)) return validActivity(payload);
  const isConfirmation = action === "progress/confirm" && namesCompletionItem(payload);
  return isRef(payload.planTaskRef) || isConfirmation;
}

/** The AI task view knows no plan task: it names the opportunity and its item. */
const namesCompletionItem = (payload: Members) =>
  isId(payload.completionOpportunityId) &&
  isRef(payload.completionItemRef) &&
  isRef(payload.completionItemAction) &&
  typeof payload.expectedCompletionVersion === "string" &&
  /^[0-9a-f]{64}$/.test(payload.expectedCompletionVersion);

const isStage = (stage: unknown): stage is Members =>
  isRecord(stage) &&
  [stage.planTaskRef, stage.expectedRevision, stage.opportunityVersion].every(
    (member) => typeof member === "string",
  );

function validActivity(visit: Members): boolean {
  const { planTaskRef, contactTime, taskRefs, reachedTaskRefs, requirementResults } = visit;
  if (!Array.isArray(taskRefs) || !taskRefs.every(isStage)) return false;
  const isNamed = (ref: unknown) => taskRefs.some((stage) => stage.planTaskRef === ref);
  return (
    isRef(visit.recordRef) &&
    isFilledText(visit.content) &&
    typeof contactTime === "string" &&
    !Number.isNaN(plainTime(contactTime)) &&
    isIdOrAbsent(visit.wxContactId) &&
    isIdOrAbsent(visit.customerId) &&
    // A visit belongs to one of its stages, or else to a contact.
    (planTaskRef ? isNamed(planTaskRef) : isId(visit.wxContactId)) &&
    Array.isArray(reachedTaskRefs) &&
    reachedTaskRefs.every(isNamed) &&
    Array.isArray(requirementResults) &&
    requirementResults.every((result) => isNamed(result?.planTaskRef))
  );
}
