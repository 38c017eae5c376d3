import type { NetworkLogInfo } from "../http/clientSettings";

const HIDDEN = "***";

/** In lower case and without "_" and "-", as `isSensitiveField` compares them. */
const SENSITIVE_KEYS = new Set([
  ...["password", "pwd", "captcha", "verifycode", "searchtoken", "ticket", "credential"],
  ...["phonesn", "phone", "mobile", "mobilelike", "phonenumber", "calleenum", "calleenumber"],
  ...["customerphone", "customername", "address", "detailaddress", "wxaccount", "vipcode"],
  ...["content", "portraittext", "arrears", "totalarrears", "prepaid"],
  // What customers and employees have said or written.
  ...["text", "label", "taskreason", "newprogress", "customerfeedback", "servecontent"],
  ...["quotedcontent", "recognizedtext", "voicetranscript", "note", "summary", "value", "detail"],
  ...["assetnumber", "accountnumber", "bindmobile"],
  ...["totalamount", "balanceamount", "realmobile", "searchkeyword"],
  ...["authorization", "cookie", "setcookie", "headers", "secretid", "secretkey"],
  ...["mediaref", "targetref", "puturl", "uploadurl", "formfields"],
  // The phone's address for pushes. Some answers use the same name for a company's id.
  "cid",
]);
/** Also matches longer names, such as "X-Phone-Sn" and "X-Token". */
const SENSITIVE_ENDINGS = /(sessionid|phonesn|token|secretid|secretkey|credential)$/;

const SENSITIVE_PARAMETERS =
  /\b(sessionId|password|pwd|captcha|verifyCode|token|phoneSn|mobile|mobileLike|phone|phoneNumber|calleeNum|calleeNumber|customerPhones?|realMobile|searchToken|searchKeyWord|authorization|signature|securityToken|x-cos-security-token|x-amz-signature|x-amz-credential)=[^&#\s]*/gi;

const ADDRESS = /https?:\/\/\S*/gi;
/** A signed URL: whoever has it can open it. */
const SIGNED =
  /[?&](signature|q-signature|q-ak|x-cos-security-token|x-amz-signature|x-amz-credential|authorization)=/i;

/** Also with China's code in front. Longer ids and times aren't numbers to call. */
const MOBILE = /(?<!\d)(86)?1[3-9]\d{9}(?!\d)/g;

export function isSensitiveField(key: string): boolean {
  const plain = key.replace(/[_-]/g, "").toLowerCase();
  // "customerPhones" is as secret as "customerPhone".
  const single = plain.replace(/s$/, "");
  return SENSITIVE_KEYS.has(plain) || SENSITIVE_KEYS.has(single) || SENSITIVE_ENDINGS.test(single);
}

/** Replaces mobile numbers, signed URLs and the values of secret parameters in a string by "***". */
export function sanitizeLogText<T>(value: T): T {
  if (typeof value !== "string") return value;
  const text = value.replace(MOBILE, HIDDEN);
  // The server's answers pass here, string by string. One without a "=" has nothing else to hide.
  if (!text.includes("=")) return text as T & string;
  return text
    .replace(ADDRESS, (address) => (SIGNED.test(address) ? HIDDEN : address))
    .replace(SENSITIVE_PARAMETERS, (_pair, name) => `${name}=${HIDDEN}`) as T & string;
}

const TOO_LONG = Symbol();

/**
 * A redacted copy for the log; an object that was met before becomes "[Circular]". Gives undefined
 * once keys and values reach `longest` characters: the log has no room for a long answer, and
 * redacting one takes longer than reading it.
 */
export function sanitizeLogValue(value: unknown, longest = Number.POSITIVE_INFINITY): unknown {
  let room = longest;
  const take = (text: string): void => {
    room -= text.length;
    if (room <= 0) throw TOO_LONG;
  };
  const met = new Set<object>();
  // The rows of a list share their keys, so each key is judged once.
  const judged = new Map<string, boolean>();

  const hides = (key: string): boolean => {
    const known = judged.get(key) ?? isSensitiveField(key);
    judged.set(key, known);
    return known;
  };
  const copy = (part: unknown): unknown => {
    if (part === null || typeof part !== "object") {
      const text = sanitizeLogText(part);
      take(String(text ?? ""));
      return text;
    }
    if (part instanceof Error) return { name: part.name, message: sanitizeLogText(part.message) };
    if (met.has(part)) return "[Circular]";
    met.add(part);
    if (Array.isArray(part)) return part.map(copy);
    const entries = Object.entries(part);
    return Object.fromEntries(
      entries.map(([key, inner]) => {
        take(key);
        return [key, hides(key) ? HIDDEN : copy(inner)];
      }),
    );
  };
  try {
    return copy(value);
  } catch (error) {
    if (error === TOO_LONG) return undefined;
    throw error;
  }
}

export function sanitizeNetworkLogInfo(info: Partial<NetworkLogInfo> = {}): NetworkLogInfo {
  return sanitizeLogValue(info) as NetworkLogInfo;
}
