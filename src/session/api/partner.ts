/*
 * Sends named operations to the Pelmar system by one of two routes, picked by the build flags when
 * the client is created. One route identifies itself by the session and serial number in the
 * store, the other by a session that a login puts into the closure. Both note the identity before
 * they wait and compare it afterwards, so an answer is handed out only if the login is still the
 * same. The partner route needs `loginPelmarPartner` to succeed before `requestPelmar`.
 */
import { openDeadline } from "@/core/async/deadline";
import { type Envelope, jxFetch } from "@/core/http/jxFetch";
import { envConfig } from "@/core/settings/config";
import { settings } from "@/core/settings/settings";
import { joinUrl } from "@/core/text/url";
import { CommonStore } from "../commonStore";

// The editions for the Pelmar business system. The partner test build reaches it from an assigned
// work phone; the partner build has a login of its own.

export const isPelmarTestBuild = settings.PELMAR_TEST_BUILD === true;
export const isPelmarPartnerBuild = settings.PELMAR_PARTNER_BUILD === true;

const TIMEOUT_MS = 35_000;
/**
 * `??` turns to the second origin only if the first is null or undefined.
 */
const TEST_SERVICE = joinUrl(
  settings.serverOrigin ?? settings.pelmarServiceOrigin,
  "/workphone/api/workphone/pelmar/v1",
);
const PARTNER_SERVICE = joinUrl(envConfig.testServerUrl, "api/workphone/pelmar/partner/v1");

interface Needs {
  isTestBuild: boolean;
  isPartnerBuild: boolean;
  store: Pick<typeof CommonStore, "user" | "phoneSn">;
}

export function createPelmarRequests(needs: Partial<Needs> = {}) {
  const { isTestBuild, isPartnerBuild, store } = {
    isTestBuild: isPelmarTestBuild,
    isPartnerBuild: isPelmarPartnerBuild,
    store: CommonStore,
    ...needs,
  };
  /** Held in memory only. */
  let partnerSession = "";

  /** Whatever comes back after a logout or another login belongs to nobody. */
  async function requestPartner<T>(operation: string, body: object): Promise<T> {
    // Copied before the wait, because a login or logout may replace the shared variable meanwhile.
    // A call sent with "p" fails the comparison below once the variable is "".
    const session = partnerSession;
    const answer = await postPartner(operation, body, session);
    if (session !== partnerSession) throw new Error("请重新进入测试页面");
    // A null answer becomes an empty object, so its missing code ends in the general error instead
    // of a crash.
    const { code, data, msg } = answer ?? {};
    if (code !== 0 || data === null || data === undefined) {
      throw new Error((typeof msg === "string" && msg) || "Pelmar自测服务暂未返回结果");
    }
    return data as T;
  }

  async function requestFromWorkPhone<T>(operation: string, body: object): Promise<T> {
    // Both values are read once, so the query and the comparison after the wait use the same pair.
    const { phoneSn } = store;
    const sessionId = store.user?.sessionId;
    if (!isTestBuild || !sessionId || !phoneSn) {
      throw new Error("请先在已分配的测试工作机登录Lunoa");
    }
    const identity = `sessionId=${encodeURIComponent(sessionId)}&phoneSn=${encodeURIComponent(phoneSn)}`;
    const { data } = await jxFetch.postFullUrl(`${TEST_SERVICE}/${operation}?${identity}`, body, {
      timeout: TIMEOUT_MS,
      repeatTimes: 0,
    });
    // Comes before the check for data, so a changed account is reported as such even if the answer
    // is empty.
    if (store.user?.sessionId !== sessionId || store.phoneSn !== phoneSn) {
      throw new Error("账号已切换，请重新进入Pelmar");
    }
    // Only null and undefined count as no result; `false`, 0 or an empty list are passed on.
    if (data === null || data === undefined) throw new Error("Pelmar服务暂未返回结果");
    return data as T;
  }

  return {
    /** Runs one operation of the Pelmar system and returns the data of its answer. */
    async requestPelmar<T = unknown>(operation: string, body: object = {}): Promise<T> {
      // The partner flag is tested first, so it wins if both flags are set.
      if (!isPartnerBuild) return requestFromWorkPhone(operation, body);
      if (!partnerSession) throw new Error("请先登录Lunoa测试账号");
      return requestPartner(operation, body);
    },
    async loginPelmarPartner(username: string, password: string): Promise<void> {
      if (!isPartnerBuild) throw new Error("请使用Pelmar测试包");
      const login = { username, password };
      const { session } = await requestPartner<{ session?: string }>("login", login);
      if (!session) throw new Error("测试服务未返回登录会话");
      // Reached only with a usable session; a failed login leaves the previous one in place.
      partnerSession = session;
    },
    endPelmarPartnerSession(): void {
      // Also invalidates calls under way, since `requestPartner` compares their session with this
      // variable.
      partnerSession = "";
    },
  };
}

/** Bypasses the app's HTTP client: these answers say nothing about the work phone's login. */
async function postPartner(
  operation: string,
  body: object,
  session: string,
): Promise<Envelope | null> {
  // One deadline covers both the connection and the reading of the body.
  const deadline = openDeadline(TIMEOUT_MS);
  try {
    const response = await fetch(`${PARTNER_SERVICE}/${operation}`, {
      method: "POST",
      headers: {
        "Content-Type": "application/json",
        ...(session ? { "X-Pelmar-Test-Session": session } : {}),
      },
      body: JSON.stringify(body),
      signal: deadline.signal,
    });
    // `fetch` resolves for statuses such as 500 too, so they have to be turned into errors here.
    if (!response.ok) throw new Error("Pelmar自测服务暂不可用");
    // The `await` matters: without it `finally` would close the deadline while the body is still
    // being read.
    return await response.json();
  } finally {
    deadline.close();
  }
}

/**
 * The app's shared client. The methods rely on the closure and not on `this`, so they can be taken
 * apart.
 */
export const { requestPelmar, loginPelmarPartner, endPelmarPartnerSession } =
  createPelmarRequests();
