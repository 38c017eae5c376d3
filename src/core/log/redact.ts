import type { NetworkLogInfo } from "../http/settings";

const HIDDEN = "***";

/** Compared with keys that have lost their "_" and "-" and are in lower case. */
const SENSITIVE_KEYS = new Set([
  ...["password", "pwd", "captcha", "verifycode", "searchtoken", "ticket", "credential"],
  ...["phonesn", "phone", "mobile", "mobilelike", "phonenumber", "calleenum", "calleenumber"],
  ...["customerphone", "customerphones", "customername", "address", "wxaccount", "vipcode"],
  ...["totalamount", "balanceamount"],
  ...["authorization", "cookie", "setcookie", "headers", "secretid", "secretkey"],
  ...["mediaref", "puturl", "uploadurl", "formfields"],
]);
/** "X-Phone-Sn" and "X-Token" are as telling as the plain names. */
const SENSITIVE_ENDINGS = /(sessionid|phonesn|token|secretid|secretkey|credential)$/;

const SENSITIVE_PARAMETERS =
  /\b(sessionId|password|pwd|captcha|verifyCode|token|phoneSn|mobile|mobileLike|phone|phoneNumber|calleeNum|calleeNumber|customerPhones?|searchToken|authorization|signature|securityToken|x-cos-security-token|x-amz-signature|x-amz-credential)=[^&#\s]*/gi;

const ADDRESS = /https?:\/\/\S*/gi;
/** An address that carries its own right of access. */
const SIGNED =
  /[?&](signature|q-signature|q-ak|x-cos-security-token|x-amz-signature|x-amz-credential|authorization)=/i;

export function isSensitiveField(key: string): boolean {
  const plain = key.replace(/[_-]/g, "").toLowerCase();
  return SENSITIVE_KEYS.has(plain) || SENSITIVE_ENDINGS.test(plain);
}

/** Replaces signed addresses and the values of telling parameters in a text by "***". */
export function sanitizeLogText<T>(value: T): T {
  if (typeof value !== "string") return value;
  return value
    .replace(ADDRESS, (address) => (SIGNED.test(address) ? HIDDEN : address))
    .replace(SENSITIVE_PARAMETERS, (_pair, name) => `${name}=${HIDDEN}`) as T & string;
}

/** A copy for the log; what was met before becomes "[Circular]". */
export function sanitizeLogValue(value: unknown): unknown {
  return copy(value, new Set());
}

function copy(value: unknown, met: Set<object>): unknown {
  if (value === null || typeof value !== "object") return sanitizeLogText(value);
  if (value instanceof Error) {
    return { name: value.name, message: sanitizeLogText(value.message) };
  }
  if (met.has(value)) return "[Circular]";
  met.add(value);
  if (Array.isArray(value)) return value.map((item) => copy(item, met));
  const entries = Object.entries(value).map(([key, inner]) => [
    key,
    isSensitiveField(key) ? HIDDEN : copy(inner, met),
  ]);
  return Object.fromEntries(entries);
}

export function sanitizeNetworkLogInfo(info: Partial<NetworkLogInfo> = {}): NetworkLogInfo {
  return sanitizeLogValue(info) as NetworkLogInfo;
}
