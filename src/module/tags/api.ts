/*
 * Reads and saves the CRM tags of one contact over HTTP. getCrmTags and saveCrmTags check their
 * arguments, then go through exchange, which sends the request and turns the answer into a checked
 * snapshot or a CrmTagError. They share runningReads: a read joins one that has the same key, and
 * a save that has ended, well or badly, removes that key so that later reads ask the server again.
 */
import { JxError } from "@/core/http/jxFetch";
import { type Id, isFilledText, isRecord } from "@/core/reading/answer";
import { isId } from "@/core/reading/ids";
import { appendQueryParam, readFrom, writeWithKey } from "@/session/api/request";
import { CRM_TAG_CODE, CrmTagError, invalidTagData } from "./CrmTagError";
import { type CrmTagSnapshot, isCrmTagScopeRef, parseCrmTagSnapshot } from "./snapshot";

/** A choice of tags, with what the employee saw while making it. */
export interface CrmTagSubmission {
  readonly wxContactId: Id;
  readonly tagIds: readonly string[];
  readonly expectedVersion: number;
  readonly expectedCatalogVersion: number;
  readonly expectedTagScopeRef: string;
  /** The same for every resend of one submission. */
  readonly requestId: string;
}

type Given = string | undefined;

/** Several task cards can show one contact: they share the read that is under way. */
const runningReads = new Map<string, Promise<CrmTagSnapshot>>();
/**
 * An array in JSON keeps the parts apart whatever characters they hold, which plain joining
 * wouldn't.
 */
const readKey = (...parts: [wxContactId: string, sessionId: Given, phoneSn: Given]) =>
  JSON.stringify(parts);

export async function getCrmTags(
  contactId: Id,
  sessionId: Given,
  phoneSn: Given,
): Promise<CrmTagSnapshot> {
  // The text form lets 42 and "42" share a read. An unusable id or serial throws before the map is
  // touched.
  const wxContactId = requireContactId(contactId);
  const key = readKey(wxContactId, sessionId, requirePhoneSn(phoneSn));
  const running = runningReads.get(key);
  if (running) return running;
  const read = exchange("get", { wxContactId }, sessionId, phoneSn).finally(() => {
    // After a save, a newer read may stand under this key: the old one must not remove it when it
    // ends.
    if (runningReads.get(key) === read) runningReads.delete(key);
  });
  runningReads.set(key, read);
  return read;
}

export async function saveCrmTags(
  submission: CrmTagSubmission,
  sessionId: Given,
  phoneSn: Given,
): Promise<CrmTagSnapshot> {
  if (!isCrmTagScopeRef(submission.expectedTagScopeRef)) throw invalidTagData();
  const wxContactId = requireContactId(submission.wxContactId);
  const saved = await exchange("save", { ...submission, wxContactId }, sessionId, phoneSn).finally(
    // A read that began earlier may bring the old tags: nobody joins it any more.
    () => runningReads.delete(readKey(wxContactId, sessionId, phoneSn)),
  );
  // An unsupported answer has a null scope, so only supported ones are compared. A mismatch is an
  // error even though the server answered with code 0.
  if (saved.supported && saved.tagScopeRef !== submission.expectedTagScopeRef) {
    throw new CrmTagError(CRM_TAG_CODE.outdated, "标签编辑目标已变化，请重新打开后确认");
  }
  return saved;
}

async function exchange(action: "get" | "save", body: object, sessionId: Given, phoneSn: Given) {
  if (!sessionId) throw new CrmTagError(CRM_TAG_CODE.loggedOut, "请重新登录");
  const path = `/api/workphone/crm-tags/contact/${action}`;
  const url = appendQueryParam(path, "phoneSn", requirePhoneSn(phoneSn));
  const send = action === "save" ? writeWithKey("requestId") : readFrom;
  const answer: unknown = await send(url, { ...body, sessionId }).catch((error) => {
    // An error with extErrorInfo is handled like an answer, so that a code and msg in it reach the
    // CrmTagError below. Others are thrown on as they came.
    if (error instanceof JxError && error.extErrorInfo) return error.extErrorInfo;
    throw error;
  });
  const { code, msg, data } = isRecord(answer) ? answer : ({} as Record<string, unknown>);
  if (code === 0) return parseCrmTagSnapshot(data);
  throw new CrmTagError(
    typeof code === "number" ? code : CRM_TAG_CODE.unknown,
    isFilledText(msg) ? msg : "标签暂时无法保存或读取，请重试",
  );
}

function requireContactId(value: Id): string {
  // A number outside the safe range stays a number, and is left for isId to refuse.
  const id = Number.isSafeInteger(value) ? String(value) : value;
  if (!isId(id)) throw invalidTagData();
  return id;
}

/** What phones return instead of a serial number that they don't reveal. */
const NO_SERIAL = /^(unknown|null|undefined)$/i;
const isControl = (character: string) => character < " " || character === "\x7f";

function requirePhoneSn(phoneSn: Given): string {
  const isUsable =
    isFilledText(phoneSn) &&
    phoneSn === phoneSn.trim() &&
    phoneSn.length <= 128 &&
    !NO_SERIAL.test(phoneSn) &&
    ![...phoneSn].some(isControl);
  if (isUsable) return phoneSn;
  throw new CrmTagError(CRM_TAG_CODE.invalid, "工作机信息尚未就绪，请重新进入后重试");
}
