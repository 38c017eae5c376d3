import type { AppStateName } from "@/core/platform/types";
import { IS_DEMO } from "@/core/settings/config";
import { countConfirmation, loginCount } from "@/core/storage/login";
import { loginBySN } from "./api/workphone";
import { CommonStore } from "./commonStore";
import { parseValidateSessionResponse } from "./contract";
import type { CurrentUser, SessionUser } from "./user";

/** After this time the context of the business system counts as stale. */
export const CAPABILITY_REFRESH_TTL_SECONDS = 600;

export const SESSION_RELAY_REASON = {
  COLD_START: "COLD_START",
  FOREGROUND: "FOREGROUND",
  CAPABILITY_NAVIGATION: "CAPABILITY_NAVIGATION",
  CAPABILITY_UNSUPPORTED: "CAPABILITY_UNSUPPORTED",
} as const;

type SessionRelayReason = keyof typeof SESSION_RELAY_REASON;

export type SessionRelayResult =
  /** Nothing was asked. */
  | { status: "skipped"; reason: "DEMO" | "PHONE_SN_MISSING" }
  /** The last answer is still fresh. */
  | { status: "fresh"; user: CurrentUser | undefined }
  | { status: "applied"; user: SessionUser }
  /** The session of the business system has ended. */
  | { status: "invalid"; user: CurrentUser | undefined }
  /** A newer refresh or another login began meanwhile, or the user logged out; nothing was stored. */
  | { status: "discarded"; user: CurrentUser | undefined };

type OnInvalid = (user: CurrentUser | undefined) => void;

interface Refresh {
  reason: SessionRelayReason;
  /** Asks even if the last answer is still fresh. */
  force?: boolean;
  onBusinessSessionInvalid?: OnInvalid | undefined;
}

interface Needs {
  validateSession: (device: { phoneSn: string }) => Promise<{ data?: unknown } | null | undefined>;
  store: Pick<typeof CommonStore, "user" | "phoneSn" | "loadUserFromCache" | "setBusinessUser">;
  now: () => number;
  isDemo: boolean;
}

/**
 * Learns the session of this work phone from the server, which knows the phone by its serial
 * number. Refreshes may overlap: only the newest one changes anything, and none after a logout.
 */
export function createSessionRelay(needs: Partial<Needs> = {}) {
  const { validateSession, store, now, isDemo } = {
    validateSession: loginBySN,
    store: CommonStore,
    now: () => Date.now(),
    isDemo: IS_DEMO,
    ...needs,
  };
  let generation = 0;
  let lastSuccessfulRefreshAt = 0;
  let running: Promise<unknown> = Promise.resolve();

  const isCapabilityContextStale = (time = now()): boolean =>
    lastSuccessfulRefreshAt <= 0 ||
    time - lastSuccessfulRefreshAt >= CAPABILITY_REFRESH_TTL_SECONDS * 1000;

  function refresh(options: Refresh): Promise<SessionRelayResult> {
    const result = validate(options);
    const earlier = running;
    const end = () => earlier;
    running = result.then(end, end);
    return result;
  }

  async function validate(options: Refresh): Promise<SessionRelayResult> {
    if (isDemo) return { status: "skipped", reason: "DEMO" };
    const phoneSn = store.phoneSn?.trim();
    if (!phoneSn) return { status: "skipped", reason: "PHONE_SN_MISSING" };
    if (!options.force && !isCapabilityContextStale()) return { status: "fresh", user: store.user };

    generation += 1;
    const own = generation;
    const login = loginCount();
    const isLate = () => own !== generation || login !== loginCount();
    const discarded = () => ({ status: "discarded" as const, user: store.user });
    const invalid = (user: CurrentUser | undefined) => {
      lastSuccessfulRefreshAt = now();
      options.onBusinessSessionInvalid?.(user);
      return { status: "invalid" as const, user };
    };

    const cached = store.user ?? (await store.loadUserFromCache());
    let data: unknown;
    try {
      data = (await validateSession({ phoneSn }))?.data;
    } catch (error) {
      const refusal = businessSessionRefusal(error);
      // Thrown also after a logout: a refused device is logged out before its error arrives here.
      if (own === generation && !refusal) throw error;
      if (isLate()) return discarded();
      const ended = sameAccount(refusal?.data, cached);
      return invalid(ended ? store.setBusinessUser(ended) : cached);
    }
    if (isLate()) return discarded();
    const user = store.setBusinessUser(data);
    if (user.businessSessionStatus === "INVALID") return invalid(user);
    lastSuccessfulRefreshAt = now();
    countConfirmation();
    return { status: "applied", user };
  }

  /** Resolves once no refresh is running, not even one that began meanwhile; never rejects. */
  async function settled(): Promise<void> {
    const awaited = running;
    await awaited;
    if (running !== awaited) await settled();
  }

  return {
    refresh,
    settled,
    refreshOnColdStart: (onBusinessSessionInvalid?: OnInvalid) =>
      refresh({ reason: "COLD_START", force: true, onBusinessSessionInvalid }),
    refreshOnForeground: (onBusinessSessionInvalid?: OnInvalid) =>
      refresh({ reason: "FOREGROUND", force: true, onBusinessSessionInvalid }),
    /** Call before opening a screen of the business system; asks only if the last answer is old. */
    refreshBeforeCapabilityNavigation: (onBusinessSessionInvalid?: OnInvalid) =>
      refresh({ reason: "CAPABILITY_NAVIGATION", onBusinessSessionInvalid }),
    /** The business system refused something: until the answer comes, nothing counts as granted. */
    async refreshAfterCapabilityUnsupported(): Promise<SessionRelayResult> {
      if (store.user) store.setBusinessUser({ ...store.user, capabilities: [] });
      return refresh({ reason: "CAPABILITY_UNSUPPORTED", force: true });
    },
    /** The business system is down: the user stays as it is. */
    preserveContextAfterUpstreamUnavailable: (): CurrentUser | undefined => store.user,
    isCapabilityContextStale,
  };
}

export const SessionRelayCoordinator = createSessionRelay();

interface Refusal {
  errorCode?: unknown;
  data?: CurrentUser | null;
}

function businessSessionRefusal(error: unknown): Refusal | undefined {
  const refusal = (error as { extErrorInfo?: Refusal } | null | undefined)?.extErrorInfo;
  return refusal?.errorCode === "BUSINESS_SESSION_INVALID" ? refusal : undefined;
}

const ACCOUNT_IDS = ["staffIdText", "customerIdText", "regIdText", "deviceIdText"] as const;

/** The refused record under the known session, when it belongs to the account that we know. */
function sameAccount(data: Refusal["data"], known: CurrentUser | undefined): unknown {
  if (!known?.sessionId || data?.businessSessionStatus !== "INVALID") return undefined;
  if (ACCOUNT_IDS.some((id) => data[id] !== known[id])) return undefined;
  const answer = { code: 0, data: { ...data, sessionId: known.sessionId } };
  return parseValidateSessionResponse(answer).data;
}

/** "inactive" doesn't count: it can be just a system dialog. */
export const isBackgroundToActive = (previous: AppStateName, next: AppStateName): boolean =>
  previous === "background" && next === "active";
