/*
 * Turns the draft of a visit form into the body that is sent, or throws the message of the first
 * broken rule. `activityPayload` checks texts, then channel, result and time, then resolves the
 * chosen stage refs against the current nodes; the later steps work on those resolved nodes. Ticks
 * that the contact result doesn't allow are dropped, while ticks that no longer match a stage or
 * requirement are refused. The payload is put together after all checks have passed, so a refused
 * draft uses up no record key.
 */
import { isoTime } from "@/core/date/parse";
import { randomUUID } from "@/core/platform/random";
import { isId, isVersion } from "@/core/reading/ids";
import { type ActivityDraft, requirementKey } from "./activityDraft";
import {
  CONTACT_CHANNELS,
  CONTACT_RESULTS,
  canRecordRequirements,
  isReachedResult,
  PLAIN_RESULTS,
} from "./contactCodes";
import { areDistinctStages, type PurchaseFollowupNode, type StageRef } from "./purchaseFollowup";

/** The body of "activity/save" and "activity/correct", without its idempotency key. */
export type ActivityPayload = {
  manualCompletion?: true;
  /**
   * The stage chosen first; absent when a visit concerns the customer without any stage.
   */
  planTaskRef?: string;
  wxContactId?: string;
  customerId?: string;
  /** New for every payload: a second press of save is another intent. */
  recordRef: string;
  correctionOfRecordRef?: string;
  expectedRecordRevision?: string;
  contactChannel: string;
  contactTime: string;
  contactResult: string;
  content: string;
  customerFeedback?: string;
  taskRefs: StageRef[];
  reachedTaskRefs: string[];
  requirementResults: ConfirmedRequirement[];
  problem?: { summary: string };
};

interface ConfirmedRequirement {
  planTaskRef: string;
  requirementRef: string;
  coverageResult: "CONFIRMED";
}

/**
 * The earlier record that a correction replaces. The root fields are missing when the record has
 * no separate root, and then its own ref and revision are used.
 */
export interface CorrectedRecord {
  contactChannel: string;
  contactResult: string;
  recordRef: string;
  recordRevision?: string;
  rootRecordRef?: string;
  rootRecordRevision?: string;
}

export interface VisitCustomer {
  wxContactId: string;
  customerId: string;
}

export const STAGE_LIMIT = 32;
export const TOO_MANY_STAGES = "每次最多记录32个节点，请分次补录";
export const BLANK_CONTENT = "请填写实际联系内容或尝试情况，不能只输入空白";
/**
 * Tests the shape alone: "2024-02-30T10:00:00+08:00" matches, and `isoTime` has to turn it down. A
 * time ending in "Z" fails here, even if it names a valid moment.
 */
const CONTACT_TIME = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d{3})?\+08:00$/;

/** Checks a draft and builds its payload. The first broken rule throws a message for the user. */
export function activityPayload(
  nodes: readonly PurchaseFollowupNode[],
  draft: ActivityDraft,
  correction?: CorrectedRecord,
  newKey: () => string = randomUUID,
  customer?: VisitCustomer,
  manualCompletion = false,
): ActivityPayload {
  checkTexts(draft);
  checkContact(draft, correction);
  const involved = involvedNodes(nodes, draft, customer);
  demand(
    !customer || (isId(customer.wxContactId) && isId(customer.customerId)),
    "客户信息暂不可用，请重新打开补录",
  );
  // The limit holds for an ordinary new record. A correction or a manual completion may carry
  // more, such as 33 stages.
  demand(manualCompletion || !!correction || involved.length <= STAGE_LIMIT, TOO_MANY_STAGES);
  const reachedTaskRefs = reachedStages(draft);
  const requirementResults = confirmedRequirements(involved, draft);
  // The server compares these versions with its own, so a malformed one must not be sent. Stages
  // that aren't involved are not looked at.
  demand(
    involved.every(
      (node) => isVersion(node.expectedRevision) && isVersion(node.opportunityVersion),
    ),
    "节点状态待核实，请重新打开补录",
  );

  const customerFeedback = draft.customerFeedback.trim();
  const summary = draft.problem.trim();
  // Optional keys are spread in conditionally, so they are absent rather than undefined or empty.
  // A correction never carries `manualCompletion`, even if the caller asked for it.
  return {
    ...(manualCompletion && !correction && { manualCompletion }),
    ...(involved[0] && { planTaskRef: involved[0].planTaskRef }),
    ...(customer && { wxContactId: customer.wxContactId, customerId: customer.customerId }),
    recordRef: newKey(),
    ...(correction && {
      correctionOfRecordRef: correction.rootRecordRef || correction.recordRef,
      expectedRecordRevision: correction.rootRecordRevision || correction.recordRevision,
    }),
    contactChannel: draft.contactChannel,
    contactTime: draft.contactTime,
    contactResult: draft.contactResult,
    content: draft.content.trim(),
    ...(customerFeedback && { customerFeedback }),
    taskRefs: involved.map(({ planTaskRef, expectedRevision, opportunityVersion }) => ({
      planTaskRef,
      expectedRevision,
      opportunityVersion,
    })),
    reachedTaskRefs,
    requirementResults,
    ...(summary && { problem: { summary } }),
  };
}

/**
 * Returns nothing that narrows types, so a value checked here keeps its declared type afterwards.
 */
function demand(holds: boolean, message: string): void {
  if (!holds) throw new Error(message);
}

/** As the server counts: an emoji is one character. */
const characters = (text: string) => [...text].length;

/**
 * Content is measured trimmed, as it is sent. Feedback and problem are measured with their outer
 * spaces, though they are sent without them: 4000 characters and one space are refused.
 */
function checkTexts({ content, customerFeedback, problem }: ActivityDraft): void {
  demand(content.trim() !== "", BLANK_CONTENT);
  demand(characters(content.trim()) <= 10000, "实际联系内容不能超过10000字");
  demand(characters(customerFeedback) <= 4000, "客户反馈不能超过4000字");
  demand(characters(problem) <= 2000, "待跟踪问题不能超过2000字");
}

function checkContact(draft: ActivityDraft, correction: CorrectedRecord | undefined): void {
  const { contactChannel: channel, contactResult: result, contactTime } = draft;
  demand(result !== "", "请选择本次联系结果");
  // A correction may keep a result that the app doesn't offer, such as CUSTOMER_INITIATED, if the
  // channel is unchanged too. Without a correction the first comparison is already false.
  const keepsEarlier =
    channel === correction?.contactChannel &&
    result === correction.contactResult &&
    CONTACT_RESULTS.has(result);
  // An earlier WECHAT record rules out the offered results as a replacement, so it passes only
  // through `keepsEarlier`.
  const isOffered = correction?.contactChannel !== "WECHAT" && PLAIN_RESULTS.includes(result);
  demand(
    CONTACT_CHANNELS.has(channel) && (keepsEarlier || isOffered),
    "请选择实际联系渠道和结果；微信记录更正须保留原渠道与联系结果",
  );
  demand(
    CONTACT_TIME.test(contactTime) && !Number.isNaN(isoTime(contactTime)),
    "请选择有效的联系时间",
  );
}

function involvedNodes(
  nodes: readonly PurchaseFollowupNode[],
  { involved }: ActivityDraft,
  customer: VisitCustomer | undefined,
): PurchaseFollowupNode[] {
  // A ref without a node adds nothing, so the length comparison below exposes it: ["a", "gone"]
  // finds one node for two refs. The result keeps the order of choice, on which the payload's
  // `planTaskRef` depends.
  const found = involved.flatMap((ref) => nodes.find((node) => node.planTaskRef === ref) ?? []);
  demand(
    (found.length > 0 || !!customer) &&
      found.length === involved.length &&
      areDistinctStages(found) &&
      areDistinctStages(nodes),
    "请选择本次涉及的消费回访节点",
  );
  return found;
}

/**
 * Repeated ticks are merged. After a result such as NOT_REACHED the list is emptied before the
 * check, so leftover ticks can't block saving.
 */
function reachedStages({ contactResult, reached, involved }: ActivityDraft): string[] {
  const refs = isReachedResult(contactResult) ? [...new Set(reached)] : [];
  demand(
    refs.every((ref) => involved.includes(ref)),
    "触达节点必须属于本次涉及节点",
  );
  return refs;
}

function confirmedRequirements(
  involved: readonly PurchaseFollowupNode[],
  { contactResult, covered }: ActivityDraft,
): ConfirmedRequirement[] {
  // Not the same condition as for reached stages: CUSTOMER_INITIATED reaches none, but may confirm
  // requirements.
  if (!canRecordRequirements(contactResult)) return [];
  const keys = new Set(covered);
  const confirmed = involved.flatMap(({ planTaskRef, requirements }) =>
    requirements
      .filter(({ requirementRef }) => keys.has(requirementKey(planTaskRef, requirementRef)))
      .map(
        ({ requirementRef }): ConfirmedRequirement => ({
          planTaskRef,
          requirementRef,
          coverageResult: "CONFIRMED",
        }),
      ),
  );
  // A key that matches no requirement of an involved stage leaves fewer results than keys. This
  // catches a requirement that has gone, and one whose stage was deselected.
  demand(confirmed.length === keys.size, "回访事项已变化，请重新核对");
  return confirmed;
}
