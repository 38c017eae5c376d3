import {
  anything,
  asDate,
  asFlag,
  asId,
  asList,
  asOptionalRecord,
  asRecord,
  asRows,
  asText,
  type Checked,
  isRecord,
  maybe,
  required,
  text,
  where,
} from "@/core/reading/answer";

/** What the plan itself needs of a card; the other fields stay for the card that draws them. */
const card = asOptionalRecord({
  taskType: asText,
  subType: asText,
  taskTitle: asText,
  nickname: asText,
  generationMode: asText,
  opportunityId: asId,
  bizData: asOptionalRecord({
    employeeContactActionsVersion: anything,
    completionVersion: anything,
  }),
});

/** What the AI has read from the chat: new progress, or a day to look again. */
const proposal = asOptionalRecord({
  kind: asText,
  proposalId: asId,
  summary: asText,
  evidenceRefs: asRows({ label: asText }),
  suggestedNextCheckAt: asDate,
});

const followup = asOptionalRecord({
  status: asText,
  lastAction: asOptionalRecord({ label: asText, note: asText, occurredAt: asDate }),
  waitingType: asText,
  nextCheckAt: asDate,
  newProgress: asText,
  revalidationReason: asText,
  proposalStatus: asText,
  proposal,
});

/** A task of the plan, invalid without its reference or its card. */
export const planItem = asRecord({
  planTaskRef: where(text, (ref) => ref !== ""),
  card: required(card),
  /** The versions that a write names as the ones it expects. */
  subjectRevision: maybe(text),
  itemRevision: asId,
  allowedActions: asList(text),
  sourceStatus: asText,
  origin: asText,
  selectionReason: (reason) => asText(isRecord(reason) ? reason.text : reason),
  /** A follow-up that stands in today's arrangement too. */
  todayLinked: asFlag,
  followup,
});

export type PlanItem = Checked<typeof planItem>;
type PlanFollowup = NonNullable<PlanItem["followup"]>;
export type PlanProposal = NonNullable<PlanFollowup["proposal"]>;
