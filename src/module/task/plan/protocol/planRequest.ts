import { isRefusal } from "@/core/http/errors";
import { type Envelope, jxFetch } from "@/core/http/jxFetch";
import { refusedByCode } from "@/core/log/failure";
import { fieldsOf, isFilledText, isRecord } from "@/core/reading/answer";
import { isVersion } from "@/core/reading/ids";
import { sessionOfCall } from "@/session/api/request";
import type { PlanIdentity } from "@/session/identity";
import { TaskPlanError } from "./planError";

const TIMEOUT_MS = 15_000;

interface PlanCall {
  /** The whole path under the server's base address. */
  path: string;
  body?: object;
  /** If set, a refusal that comes with a receipt resolves with it instead of throwing. */
  givesReceipt?: boolean;
  /** Runs once it is certain that the call goes out. */
  onSend?: () => void;
}

/**
 * One exchange with the task plan service or a service that shares its rules. It is never repeated
 * here: after a lost answer the caller reads the receipt first.
 */
export async function planRequest(identity: PlanIdentity, call: PlanCall): Promise<unknown> {
  const url = addressOf(identity, call.path);
  call.onSend?.();
  const answer = await exchange(identity, url, call.body ?? {});
  const { code, msg, data }: Envelope = fieldsOf(answer);
  const { receiptStatus, reasonCode } = fieldsOf(data);
  const isRefusedWrite = call.givesReceipt && code === -1 && receiptStatus === "REJECTED";
  if (isRefusedWrite || (code === 0 && data)) return normalizePlanResponse(data);
  const reason = isFilledText(reasonCode) ? reasonCode : "SOURCE_UNAVAILABLE";
  throw refusedByCode(code, new TaskPlanError(reason, msg));
}

function addressOf({ sessionId, phoneSn }: PlanIdentity, path: string): string {
  if (!sessionId) throw new TaskPlanError("NO_PERMISSION", "请重新登录");
  if (!phoneSn) throw new TaskPlanError("IDENTITY_UNAVAILABLE", "工作机身份暂不可用，请稍后重试");
  const { baseURL } = jxFetch.getRequestConfig();
  if (!/^https?:\/\//.test(baseURL)) {
    throw new TaskPlanError("CONFIG_UNAVAILABLE", "任务服务地址暂不可用");
  }
  const query = `sessionId=${encodeURIComponent(sessionId)}&phoneSn=${encodeURIComponent(phoneSn)}`;
  return `${baseURL.replace(/\/$/, "")}${path}?${query}`;
}

/** Returns the envelope, even that of a refusal. */
async function exchange(identity: PlanIdentity, url: string, body: object): Promise<unknown> {
  const { loginCount } = await sessionOfCall(identity.sessionId);
  let cancel = () => {};
  let timer: ReturnType<typeof setTimeout> | undefined;
  // The client's own time-out covers the transfer only, not what it asks the phone afterwards.
  const timeUp = new Promise<never>((_resolve, reject) => {
    timer = setTimeout(() => {
      reject(new TaskPlanError("REQUEST_TIMEOUT", "任务请求超时，请重试"));
      cancel();
    }, TIMEOUT_MS);
  });
  const answered = jxFetch.postFullUrl(url, body, {
    timeout: TIMEOUT_MS,
    repeatTimes: 0,
    loginCount,
    cancelHandle: (handle) => {
      cancel = handle;
    },
  });
  try {
    return await Promise.race([answered, timeUp]);
  } catch (error) {
    if (isRefusal(error) && error.extErrorInfo) return error.extErrorInfo;
    throw error;
  } finally {
    clearTimeout(timer);
  }
}

const RULE_CARD_IDS = ["wxContactId", "customerId", "wxUserId"];
const CARD_IDS = ["wxContactId", "customerId", "id", "aiTaskId", "opportunityId"];

/** The plan sends a card's ids as strings; the card, as in the AI task view, needs numbers. */
export function normalizePlanResponse(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(normalizePlanResponse);
  if (!isRecord(value)) return value;
  return Object.fromEntries(
    Object.entries(value).map(([name, field]) => [name, normalizeField(name, field)]),
  );
}

function normalizeField(name: string, field: unknown): unknown {
  if (name === "bizData") return field;
  return name === "card" && isRecord(field) ? withNumericIds(field) : normalizePlanResponse(field);
}

function withNumericIds(sent: Record<string, unknown>): Record<string, unknown> {
  const card = { ...sent };
  for (const name of card.generationMode === "RULE" ? RULE_CARD_IDS : CARD_IDS) {
    if (card[name] === undefined || card[name] === null) continue;
    const id = isVersion(card[name]) ? Number(card[name]) : card[name];
    if (Number.isSafeInteger(id) && Number(id) >= 0) card[name] = id;
    else delete card[name];
  }
  return card;
}
