import { type Envelope, jxFetch } from "@/core/http/jxFetch";
import { demoConfigUrl } from "@/core/settings/config";
import { parseValidateSessionResponse } from "../contract";
import { appendQueryParam, endpoint, readFrom, withoutSession, writeOnce } from "./request";

// The older REST calls of the work-phone server. Only the answer that opens the session is checked
// here; the others are passed on as they come.

export const VALIDATE_SESSION_PATH = "/api/workphone/validateSession";

/** Asks for the session of this work phone, which the management app has registered. */
export async function loginBySN({ phoneSn }: { phoneSn?: string }) {
  const url = appendQueryParam(VALIDATE_SESSION_PATH, "phoneSn", phoneSn);
  return parseValidateSessionResponse(await withoutSession.readFrom(url));
}

export const fetchVerifyCode = endpoint(withoutSession.writeOnce, "sendCaptcha");
/** A login that needs no captcha may be repeated. */
export const staffLogin = endpoint(withoutSession.readFrom, "staffLogin");
export const demoLogin = endpoint(withoutSession.readFrom, "demoLogin");
/** Names the demo server and its accounts. */
export const demoConfig = () => withoutSession.readFrom(demoConfigUrl);
/** Sent once: the first attempt that arrives uses up the captcha. */
export const loginByCode = endpoint(writeOnce, "login");

export const checkUpdate = <Data = unknown>(parameters: object): Promise<Envelope<Data>> =>
  jxFetch.get("/api/workphone/versionInfo", parameters);

export const callRecordsRequest = endpoint(readFrom, "callRecord/list");
export const contactUserlist = endpoint(readFrom, "customerServeLog/list");
export const customerListRequest = endpoint(readFrom, "customer/list");
export const customerSaleListRequest = endpoint(readFrom, "customer/sale-list");
export const customerBindRequest = endpoint(writeOnce, "customer/bind");
export const customerUnbindRequest = endpoint(writeOnce, "customer/unbind");
export const customerUnboundContactsRequest = endpoint(readFrom, "customer/unbound-contacts");
export const fetchWxCustomerContacts = endpoint(readFrom, "wxContact/list");
export const fetchWxTalkerMessage = endpoint(readFrom, "wxMessage/list");
