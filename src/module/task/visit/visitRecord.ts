/*
 * Checks a row of the service log and gives it the shape of a visit's payload. `visitRecord` first
 * moves the log's field names to the payload's. If the row has links, they are checked next, and
 * the stages, the outcome of an only stage, and the coverage are derived from them. The completed
 * row then goes through `fields`, and coverage is added last, as it is built from links already
 * checked.
 */
import {
  asId,
  asOptionalRecord,
  asRecord,
  asRows,
  asText,
  asTextOrEmpty,
  type Checked,
  filledText,
  type Id,
  isFilledText,
  isPositiveWhole,
  isRecord,
  list,
  maybe,
  mismatch,
  oneOf,
  optional,
  text,
} from "@/core/reading/answer";
import { isId, isVersion } from "@/core/reading/ids";
import { isSameJson } from "@/core/reading/json";
import type { StageRef } from "../visitModel/purchaseFollowup";

/**
 * A guard that converts nothing: a numeric id stays a number.
 */
export const isPositiveId = (value: unknown): value is Id => isId(value) || isPositiveWhole(value);

/** Ties a record to a stage: that the contact concerned it, or that a requirement was confirmed. */
const link = asRecord({
  planTaskRef: filledText,
  linkKind: oneOf(["CONTACT", "REQUIREMENT"]),
  coverageResult: asText,
  requirementRef: maybe(text),
  expectedRevision: maybe(text),
  opportunityVersion: maybe(text),
});

type Link = Checked<typeof link>;
type Row = Record<string, unknown>;

const fields = asRecord({
  recordRef: filledText,
  content: text,
  /** A record without one can't be corrected. */
  recordRevision: asText,
  rootRecordRef: asText,
  rootRecordRevision: asText,
  correctionOfRecordRef: asText,
  correctionOfRef: asText,
  wxContactId: asId,
  // The number 42 becomes "42", so that it can be compared with `===` to ids held as text.
  customerId: (id) => (isPositiveId(id) ? String(id) : asId(id)),
  contactChannel: asTextOrEmpty,
  contactResult: asTextOrEmpty,
  contactTime: asTextOrEmpty,
  recordOrigin: asText,
  executorName: asText,
  customerFeedback: asText,
  anchorMessageId: maybe(text),
  links: optional(list(link)),
  planTaskRef: asText,
  completionDisposition: asText,
  reason: asText,
  problem: asOptionalRecord({ summary: asText }),
  followupSubjectRef: asText,
  taskRefs: optional(asRows({ planTaskRef: text })),
});

/**
 * The coverage fields are absent if the row has no links. Empty lists mean something else: links
 * were read, and none showed a stage reached or a requirement confirmed.
 */
export type PurchaseActivityRecord = Checked<typeof fields> & Partial<ReturnType<typeof coverage>>;

/** A row of the service log, under the names that a visit's payload has. */
export function visitRecord(row: unknown): PurchaseActivityRecord {
  if (!isRecord(row)) return mismatch();
  // The log's names win over the payload's. With `??` an empty text in the log's field is kept;
  // only null or undefined falls back.
  const renamed: Row = {
    ...row,
    content: row.serveContent ?? row.content,
    contactChannel: row.channel ?? row.contactChannel,
    contactResult: row.result ?? row.contactResult,
    recordOrigin: row.origin ?? row.recordOrigin,
    executorName: row.staffName ?? row.executorName,
  };
  const links = optional(list(link))(row.links);
  // An empty list of links is truthy and goes on below, where `taskRefs` becomes empty too.
  if (!links) return fields(renamed);
  const taskRefs = stagesOf(links);
  // `||` lets an empty ref give way to the first linked stage as well.
  const planTaskRef = row.planTaskRef || taskRefs[0]?.planTaskRef;
  // The order matters: `taskRefs` from the links replaces what the row itself sent, even when it
  // is empty.
  const completed = { ...renamed, ...outcomeOfOnlyStage(links, row), planTaskRef, taskRefs };
  return { ...fields(completed), ...coverage(links) };
}

/** None when a link lacks its versions, or two links of one stage disagree about them. */
function stagesOf(links: Link[]): StageRef[] {
  const stages = new Map<string, StageRef>();
  for (const { planTaskRef, expectedRevision, opportunityVersion } of links) {
    if (!isVersion(expectedRevision) || !isVersion(opportunityVersion)) return [];
    const stage = { planTaskRef, expectedRevision, opportunityVersion };
    // A stage's first link is compared with itself and passes. If stage A has links with revisions
    // "3" and "4", the whole result is empty, even if stage B's links agree.
    if (!isSameJson(stages.get(planTaskRef) ?? stage, stage)) return [];
    stages.set(planTaskRef, stage);
  }
  return [...stages.values()];
}

function coverage(links: Link[]) {
  const reached = new Set<string>();
  const confirmed = new Map<string, { planTaskRef: string; requirementRef: string }>();
  for (const { planTaskRef, linkKind, coverageResult, requirementRef } of links) {
    if (linkKind === "CONTACT" && coverageResult === "REACHED") reached.add(planTaskRef);
    const isConfirmation = linkKind === "REQUIREMENT" && coverageResult === "CONFIRMED";
    if (isConfirmation && isFilledText(requirementRef)) {
      // Keyed by the pair, so a requirement confirmed twice is listed once. JSON keeps pairs apart
      // that a plain join could mix up, such as "a,b" with "c" and "a" with "b,c".
      confirmed.set(JSON.stringify([planTaskRef, requirementRef]), { planTaskRef, requirementRef });
    }
  }
  return {
    reachedTaskRefs: [...reached],
    requirementResults: [...confirmed.values()].map((requirement) => ({
      ...requirement,
      coverageResult: "CONFIRMED" as const,
    })),
  };
}

const OUTCOME = ["completionDisposition", "reason", "problem", "followupSubjectRef"];

/** For a record with one stage: outcome fields that it lacks come from its links, if they agree. */
function outcomeOfOnlyStage(links: Link[], row: Row): Row {
  // With several stages, a link's outcome can't stand for the whole record. No links at all also
  // end here.
  if (new Set(links.map((one) => one.planTaskRef)).size !== 1) return {};
  const contacts: Row[] = links.filter((one) => one.linkKind === "CONTACT");
  const agreed = (name: string) => {
    const first = contacts[0]?.[name];
    // Without contact links `every` holds for the empty list, and `first` is undefined, so nothing
    // is filled in.
    return contacts.every((contact) => isSameJson(contact[name], first)) ? first : undefined;
  };
  // The row's own value comes first; links only fill in for null or undefined.
  return Object.fromEntries(OUTCOME.map((name) => [name, row[name] ?? agreed(name)]));
}
