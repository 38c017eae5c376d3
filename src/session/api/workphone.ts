import { type Envelope, jxFetch, type RequestOptions } from "@/core/http/jxFetch";
import { demoConfigUrl } from "@/core/settings/config";
import { parseValidateSessionResponse } from "../contract";
import { appendQueryParam, endpoint, ONCE } from "./request";

/**
 * The older REST calls of the work-phone server. Only the answer that makes the session is checked
 * here; the others are passed on as they come.
 */

export const VALIDATE_SESSION_PATH = "/api/workphone/validateSession";

/** Asks for the session of this work phone, which the management app has registered. */
export async function loginBySN({ phoneSn }: { phoneSn?: string }) {
  const url = appendQueryParam(VALIDATE_SESSION_PATH, "phoneSn", phoneSn);
  return parseValidateSessionResponse(await jxFetch.post(url, {}));
}

/** A call that goes out before anybody has logged in. */
const withoutSession =
  (url: string, options?: RequestOptions) =>
  <Data = unknown>(fields: object = {}): Promise<Envelope<Data>> =>
    jxFetch.post(url, fields, options);

export const fetchVerifyCode = withoutSession("/api/workphone/sendCaptcha", ONCE);
export const staffLogin = withoutSession("/api/workphone/staffLogin");
export const demoLogin = withoutSession("/api/workphone/demoLogin");
/** Names the demo server and its accounts. */
export const demoConfig = withoutSession(demoConfigUrl);
/** Sent once: the first attempt that arrives uses up the captcha. */
export const loginByCode = endpoint("login", ONCE);

export const checkUpdate = <Data = unknown>(parameters: object): Promise<Envelope<Data>> =>
  jxFetch.get("/api/workphone/versionInfo", parameters);

export const callRecordsRequest = endpoint("callRecord/list");
export const contactUserlist = endpoint("customerServeLog/list");
export const customerListRequest = endpoint("customer/list");
export const customerSaleListRequest = endpoint("customer/sale-list");
export const customerBindRequest = endpoint("customer/bind", ONCE);
export const customerUnbindRequest = endpoint("customer/unbind", ONCE);
export const customerUnboundContactsRequest = endpoint("customer/unbound-contacts");
export const fetchWxCustomerContacts = endpoint("wxContact/list");
export const fetchWxTalkerMessage = endpoint("wxMessage/list");
