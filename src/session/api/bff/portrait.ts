/*
 * Fetches a contact's portrait and checks the answer in three steps: its shape, whether it is
 * about the expected contact, and whether its fields agree with each other. `getContactPortrait`
 * turns a failed answer into one of two errors. `isPortraitReadRevoked` recognises the first of
 * them again by its message, so a caller can tell a lost right from a passing failure.
 */
import type { Envelope } from "@/core/http/jxFetch";
import { refused } from "@/core/log/failure";
import {
  type Checked,
  flag,
  isFilledText,
  isRecord,
  list,
  nullable,
  oneOf,
  optional,
  parse,
  record,
  rule,
  text,
  where,
} from "@/core/reading/answer";
import { isId } from "@/core/reading/ids";
import { appendQueryParam, readFrom } from "../request";

// The AI portrait of a WeChat friend, as the portrait poller reads it.

export const PORTRAIT_GENERATION_STATES = [
  "IDLE",
  "QUEUED",
  "RUNNING",
  "RETRY_WAIT",
  "SUCCEEDED",
  "FAILED",
  "INSUFFICIENT_DATA",
  "CANCELLED",
  "NOT_GENERATED",
  "NOT_APPLICABLE",
] as const;

const idText = rule(isId);
/**
 * Refuses just "": text made of spaces passes here, although a finished portrait's text must be
 * filled.
 */
const sentText = where(text, (value) => value !== "");
/** Stays null where null was sent, because the data is handed on as it came. */
const maybeText = optional(nullable(text));

const contactPortrait = record({
  status: oneOf([0, 1, 2, 3, 4]),
  portraitText: text,
  tags: list(text),
  generationState: oneOf(PORTRAIT_GENERATION_STATES),
  generatedAt: maybeText,
  lastSuccessAt: maybeText,
  nextRetryAt: maybeText,
  resultVersion: maybeText,
  appliedKnowledgeRevision: maybeText,
  resultOrigin: optional(nullable(oneOf(["legacy", "verified"]))),
});

const portraitRead = record({
  wxContactId: idText,
  unitId: idText,
  staffId: idText,
  ownerWxUserId: idText,
  phoneSn: sentText,
  scopeVersion: sentText,
  visible: flag,
  portraitStatus: oneOf(["present", "missing", "not_applicable"]),
  reasonCode: maybeText,
  viewVersion: maybeText,
  portrait: nullable(contactPortrait),
});

export type ContactPortrait = Checked<typeof contactPortrait>;
export type PortraitRead = Checked<typeof portraitRead>;

/**
 * A portrait that isn't applicable must be hidden and absent. Without a portrait the status has to
 * be "missing", whether visible or not.
 */
function isConsistent({ portrait, portraitStatus, visible }: PortraitRead): boolean {
  if (portraitStatus === "not_applicable") return !visible && !portrait;
  if (!portrait) return portraitStatus === "missing";
  // Status 1 and "present" must occur together. Status 4 with "missing" is consistent; status 4
  // with "present", or status 1 with blank text, is not.
  const isPresent = portrait.status === 1;
  return (
    visible &&
    isPresent === (portraitStatus === "present") &&
    (!isPresent || isFilledText(portrait.portraitText))
  );
}

/** An id in the form that the portrait calls take. */
export function portraitRequestId(value: unknown): string {
  // 12 becomes "12". A number beyond the safe range isn't converted, as its digits may already
  // have been rounded. 0 and "012" are refused.
  const id = Number.isSafeInteger(value) ? String(value) : value;
  if (!isId(id)) throw new Error("portrait_identity_invalid");
  return id;
}

type Expected = Partial<
  Record<"wxContactId" | "unitId" | "staffId", string | number | null> & { phoneSn: string | null }
>;

/** Returns the data as sent; throws if it breaks the contract or isn't about `expected`. */
export function parsePortraitRead(data: unknown, expected: Expected): PortraitRead {
  const failure = () => new Error("portrait_contract_invalid");
  const read = parse(portraitRead, data, failure);
  // Null or undefined in `expected` means that the caller makes no demand. The ids are brought
  // into request form first, so 2 equals "2", while the phone is compared exactly as given.
  for (const name of ["wxContactId", "unitId", "staffId", "phoneSn"] as const) {
    const value = expected[name];
    if (value === null || value === undefined) continue;
    if ((name === "phoneSn" ? value : portraitRequestId(value)) !== read[name]) {
      throw refused(name, new Error("portrait_identity_mismatch"));
    }
  }
  // Comes after the identity check, so an answer about somebody else is reported as a mismatch
  // even if it is inconsistent too.
  if (!isConsistent(read)) throw refused("portraitStatus", failure());
  return data as PortraitRead;
}

const REVOKED =
  /PORTRAIT_SCOPE_INVALID|CONSOLE_PHONE_(ASSIGNMENT|BINDING|STAFF|OWNER_SNAPSHOT)_INVALID/;

/** Whether an answer or error says that this phone may no longer read the portrait. */
export function isPortraitReadRevoked(value: unknown): boolean {
  if (!isRecord(value)) return false;
  const { code, status, response, msg } = value;
  // The first value that isn't null or undefined decides. `{ code: 500, response: { status: 403 }
  // }` counts as 500, and then only the message can still revoke.
  const known = code ?? status ?? (isRecord(response) ? response.status : undefined);
  if (known === 401 || known === 403) return true;
  // An Error is judged by its message, which is how the PORTRAIT_SCOPE_INVALID thrown by
  // `getContactPortrait` is recognised. Other objects are judged by `msg`, if it is text.
  return REVOKED.test(value instanceof Error ? value.message : typeof msg === "string" ? msg : "");
}

export async function getContactPortrait(
  contactId: string | number,
  sessionId: string,
  phoneSn: string,
): Promise<Envelope<PortraitRead>> {
  // Both this check and the next one run before the request, so a bad contact or an empty session
  // or phone sends nothing.
  const wxContactId = portraitRequestId(contactId);
  if (!sessionId || !phoneSn) throw new Error("PORTRAIT_SCOPE_INVALID");
  const path = appendQueryParam("/api/workphone/wx-friend/portrait", "phoneSn", phoneSn);
  const answer = await readFrom(path, { wxContactId, sessionId });
  if (answer.code === 0) {
    return { ...answer, data: parsePortraitRead(answer.data, { wxContactId }) };
  }
  // The answer's own code and message are replaced here. Callers can rely on these two texts, the
  // first of which matches `REVOKED`.
  throw new Error(isPortraitReadRevoked(answer) ? "PORTRAIT_SCOPE_INVALID" : "画像状态暂不可用");
}
