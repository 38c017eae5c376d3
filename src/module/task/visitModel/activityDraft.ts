import { contactTimestamp } from "@/core/date/businessDay";
import type { StageRef } from "./purchaseFollowup";

export const WAITING_TYPES = ["WAIT_CUSTOMER", "WAIT_WAREHOUSE", "APPOINTMENT"] as const;
export type WaitingType = (typeof WAITING_TYPES)[number];

/** A visit record while the employee writes it. */
export interface ActivityDraft {
  contactChannel: string;
  contactTime: string;
  /** Empty until one is chosen. */
  contactResult: string;
  content: string;
  customerFeedback: string;
  /** The stages that this contact concerned, in the order of choice. */
  involved: string[];
  /** Those of them for which the customer was reached. Only a correction uses it. */
  reached: string[];
  /** What was confirmed, by `requirementKey`. */
  covered: string[];
  /** A problem to keep tracking; it is the note of the next follow-up too. */
  problem: string;
  followupEnabled: boolean;
  nextDate: string;
  waitingType?: WaitingType;
}

/** What a payload, a listed record and a pending correction all say about a visit. */
export interface WrittenVisit {
  contactChannel: string;
  contactTime: string;
  contactResult: string;
  content: string;
  customerFeedback?: string | null;
  problem?: { summary?: string | null } | null;
  taskRefs?: readonly Pick<StageRef, "planTaskRef">[];
  reachedTaskRefs?: readonly string[];
  requirementResults?: readonly { planTaskRef: string; requirementRef: string }[];
  links?: readonly VisitLink[] | null;
}

interface VisitLink {
  planTaskRef: string;
  linkKind: string;
  coverageResult?: string;
  requirementRef?: string;
}

export const requirementKey = (planTaskRef: string, requirementRef: string): string =>
  JSON.stringify([planTaskRef, requirementRef]);

export const toggle = (values: readonly string[], value: string): string[] =>
  values.includes(value) ? values.filter((other) => other !== value) : [...values, value];

export const initialActivityDraft = (
  nodes: readonly StageRef[],
  now = Date.now(),
): ActivityDraft => ({
  contactChannel: "PHONE",
  contactTime: contactTimestamp(now),
  contactResult: "",
  content: "",
  customerFeedback: "",
  involved: nodes.slice(0, 1).map((node) => node.planTaskRef),
  reached: [],
  covered: [],
  problem: "",
  followupEnabled: false,
  nextDate: "",
});

/** The server lists a time in any zone, but accepts it in UTC+8 only. */
const inBusinessTime = (time: string): string =>
  time.endsWith("+08:00") ? time : contactTimestamp(time) || time;

export function restoreActivityDraft(visit: WrittenVisit): ActivityDraft {
  const linksOf = (kind: string, result: string) =>
    (visit.links ?? []).filter((link) => link.linkKind === kind && link.coverageResult === result);
  const reached =
    visit.reachedTaskRefs ?? linksOf("CONTACT", "REACHED").map((link) => link.planTaskRef);
  const confirmed = visit.requirementResults ?? linksOf("REQUIREMENT", "CONFIRMED");
  return {
    contactChannel: visit.contactChannel,
    contactTime: inBusinessTime(visit.contactTime),
    contactResult: visit.contactResult,
    content: visit.content,
    customerFeedback: visit.customerFeedback ?? "",
    involved: (visit.taskRefs ?? []).map((stage) => stage.planTaskRef),
    reached: [...reached],
    covered: confirmed.flatMap(({ planTaskRef, requirementRef }) =>
      requirementRef ? [requirementKey(planTaskRef, requirementRef)] : [],
    ),
    problem: visit.problem?.summary ?? "",
    followupEnabled: false,
    nextDate: "",
  };
}
