import { isFollowupDay } from "@/core/date/businessDay";
import { isPositiveWhole, isRecord, isTrimmedText } from "@/core/reading/answer";
import { isId64, isUuid } from "@/core/reading/ids";
import { sha256Hex } from "@/core/text/sha256";

// What is stored of a completion before it is sent. Phones hold these: never change the format.

interface Entry {
  state: "PENDING";
  createdAt: string;
  actorScope: string;
  idempotencyKey: string;
  requestHash: string;
}

/** Of the mode UNIFIED_V1. */
export interface ManagedEntry extends Entry {
  schemaVersion: 1;
  taskRef: string;
  visibleVersion: string;
}

/** Of the mode GOVERNED_MVR. */
export interface SnapshotEntry extends Entry {
  schemaVersion: 2;
  protocol: "SNAPSHOT_V1";
  opportunityId: number;
  snapshotVersion: string;
  businessDate: string;
}

export type PendingCompletionEntry = ManagedEntry | SnapshotEntry;

/** The server computes the same hash, so the order of the fields matters. */
export const completionRequestHash = (taskRef: string, visibleVersion: string): string =>
  sha256Hex(JSON.stringify({ taskRef, visibleVersion }));

export const snapshotCompletionRequestHash = (opportunityId: number, snapshotVersion: string) =>
  sha256Hex(JSON.stringify({ protocol: "SNAPSHOT_V1", opportunityId, snapshotVersion }));

/** "20260305-7" is version 7 of that day; any other string has no identity. */
export function snapshotCompletionIdentity(text: unknown) {
  const parts = typeof text === "string" && /^(\d{4})(\d\d)(\d\d)-(\d+)$/.exec(text);
  if (!parts) return undefined;
  const businessDate = parts.slice(1, 4).join("-");
  const version = parts[4];
  return isFollowupDay(businessDate) && isId64(version) ? { businessDate, version } : undefined;
}

export const isManagedRequest = (taskRef: unknown, visibleVersion: unknown): boolean =>
  isTrimmedText(taskRef, 256) && isTrimmedText(visibleVersion, 128);

/** The task that an entry is about; a journal holds one entry for each. */
export const subjectOf = (entry: PendingCompletionEntry): string =>
  entry.schemaVersion === 1 ? `managed:${entry.taskRef}` : `snapshot:${entry.opportunityId}`;

/** Checks an entry that was read from storage, whose type is unproven until then. */
export function isSoundEntry(entry: PendingCompletionEntry, actorScope: string): boolean {
  return (
    isRecord(entry) &&
    entry.state === "PENDING" &&
    typeof entry.createdAt === "string" &&
    !Number.isNaN(Date.parse(entry.createdAt)) &&
    entry.actorScope === actorScope &&
    isUuid(entry.idempotencyKey) &&
    (entry.schemaVersion === 1 ? isSoundManaged(entry) : isSoundSnapshot(entry))
  );
}

const isSoundManaged = ({ taskRef, visibleVersion, requestHash }: ManagedEntry) =>
  isManagedRequest(taskRef, visibleVersion) &&
  requestHash === completionRequestHash(taskRef, visibleVersion);

function isSoundSnapshot(entry: SnapshotEntry): boolean {
  const identity = snapshotCompletionIdentity(entry.snapshotVersion);
  return (
    entry.protocol === "SNAPSHOT_V1" &&
    isPositiveWhole(entry.opportunityId) &&
    identity !== undefined &&
    entry.businessDate === identity.businessDate &&
    entry.requestHash === snapshotCompletionRequestHash(entry.opportunityId, entry.snapshotVersion)
  );
}

type Receipt = Readonly<Record<string, unknown>>;

export const isReceiptOfManaged = (receipt: Receipt, entry: ManagedEntry): boolean =>
  receipt.taskRef === entry.taskRef && receipt.requestHash === entry.requestHash;

/** The server may send the id and the version's number as strings or as numbers. */
export const isReceiptOfSnapshot = (receipt: Receipt, entry: SnapshotEntry): boolean =>
  wholeText(receipt.opportunityId) === String(entry.opportunityId) &&
  receipt.businessDate === entry.businessDate &&
  wholeText(receipt.requestSnapshotVersion) === versionNumberOf(entry);

export const versionNumberOf = ({ snapshotVersion }: SnapshotEntry): string =>
  snapshotVersion.slice(snapshotVersion.indexOf("-") + 1);

export const wholeText = (value: unknown): string | undefined =>
  typeof value === "string" || Number.isSafeInteger(value) ? String(value) : undefined;
