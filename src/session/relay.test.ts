/*
 * Runs session relays against a fake store, a mocked server call and a clock that the tests move
 * by hand. Each relayOf call creates its own relay, so freshness and the numbering of refreshes
 * start anew, while the login count lives in a shared module and is raised to imitate a logout.
 * The cases go through skipped, fresh, overlapping, late and refused refreshes, and compare the
 * returned status with what reached the store.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { raiseLoginCount } from "@/core/storage/login";
import { createSessionRelay } from "./relay";
import type { CurrentUser, SessionUser } from "./user";

const record = {
  sessionId: "s-new",
  businessContractVersion: 1,
  providerType: "MVR",
  providerName: "Mivra",
  capabilities: ["CUSTOMER"],
  businessSessionStatus: "VALID",
  staffIdText: "12",
  customerIdText: "34",
  regIdText: "56",
  deviceIdText: "78",
};
/**
 * Shares all four account ids with `record`, so a refusal that carries them counts as the same
 * account; the different session id shows which of the two was kept.
 */
const cached = { ...record, sessionId: "s-old", contractMode: "V1" } as SessionUser;
const refusal = (data?: object) => ({
  extErrorInfo: { code: -1, errorCode: "BUSINESS_SESSION_INVALID", data },
});

let now = 0;
beforeEach(() => {
  // Must be above zero: the relay reads a last success at 0 or below as no success, so an answer
  // at time 0 would never be fresh.
  now = 1_000_000;
});

/**
 * The padded default shows that the serial number is trimmed before it is sent. Passing undefined
 * selects this default too, so a missing number is tested with blanks.
 */
function relayOf(user?: CurrentUser, phoneSn: string | undefined = " WP1 ", isDemo = false) {
  const store = {
    user,
    phoneSn,
    loadUserFromCache: async () => undefined,
    setBusinessUser: vi.fn((data: unknown) => {
      store.user = { ...(data as SessionUser) };
      return store.user as SessionUser;
    }),
  };
  const validateSession = vi.fn(async (): Promise<{ data?: unknown }> => ({ data: record }));
  const relay = createSessionRelay({ store, validateSession, now: () => now, isDemo });
  return { relay, store, validateSession };
}

test("nothing is asked in the demo or without a serial number", async () => {
  const demo = relayOf(undefined, "WP1", true);
  expect(await demo.relay.refreshOnColdStart()).toEqual({ status: "skipped", reason: "DEMO" });
  const blank = relayOf(undefined, "  ");
  expect(await blank.relay.refreshOnForeground()).toEqual({
    status: "skipped",
    reason: "PHONE_SN_MISSING",
  });
  expect(demo.validateSession).not.toHaveBeenCalled();
});

test("an answer stays fresh for ten minutes, a failure doesn't", async () => {
  const { relay, validateSession } = relayOf();
  validateSession.mockRejectedValueOnce(new Error("网络未连接"));
  await expect(relay.refreshBeforeCapabilityNavigation()).rejects.toThrow("网络未连接");
  expect(await relay.refreshBeforeCapabilityNavigation()).toEqual({
    status: "applied",
    user: record,
  });
  expect(validateSession).toHaveBeenLastCalledWith({ phoneSn: "WP1" });
  // The success was at 1,000,000. At 1,599,999 its age is 599,999 ms, still under 600,000; one
  // more millisecond reaches the limit and asks again. With the failed call that makes three.
  now += 599_999;
  expect((await relay.refreshBeforeCapabilityNavigation()).status).toBe("fresh");
  now += 1;
  expect((await relay.refreshBeforeCapabilityNavigation()).status).toBe("applied");
  expect(validateSession).toHaveBeenCalledTimes(3);
});

test.each([
  ["first", [0, 1]],
  ["last", [1, 0]],
])(
  "of two refreshes only the newer one counts, though the older is answered %s",
  async (_, order) => {
    const { relay, store, validateSession } = relayOf();
    const answers: ((answer: { data?: unknown }) => void)[] = [];
    validateSession.mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
    // The first refresh pauses at the cache lookup, so the second takes its higher number before
    // either request goes out.
    const both = Promise.all([relay.refreshOnColdStart(), relay.refreshOnForeground()]);
    await vi.waitFor(() => expect(answers).toHaveLength(2));
    for (const index of order) answers[index]?.({ data: { ...record, sessionId: `s-${index}` } });
    expect((await both).map(({ status }) => status)).toEqual(["discarded", "applied"]);
    expect(store.setBusinessUser).toHaveBeenCalledTimes(1);
    expect(store.user?.sessionId).toBe("s-1");
  },
);

test("an overtaken refresh is discarded even when it fails", async () => {
  const { relay, validateSession } = relayOf();
  validateSession.mockRejectedValueOnce(refusal());
  const results = await Promise.all([relay.refreshOnColdStart(), relay.refreshOnForeground()]);
  expect(results.map(({ status }) => status)).toEqual(["discarded", "applied"]);
});

test.each([
  ["a session", async () => ({ data: record })],
  ["a refusal", () => Promise.reject(refusal({ ...record, businessSessionStatus: "INVALID" }))],
])("%s that arrives after a logout logs nobody in", async (_, answer) => {
  const { relay, store, validateSession } = relayOf(cached);
  // Raises the count after the relay has noted it and before the answer arrives, as a logout
  // during the request would.
  validateSession.mockImplementation(() => {
    raiseLoginCount();
    return answer();
  });
  expect((await relay.refreshOnForeground()).status).toBe("discarded");
  expect(store.setBusinessUser).not.toHaveBeenCalled();
});

test("a refused device fails the refresh, although it is logged out before the error arrives", async () => {
  const { relay, validateSession } = relayOf(cached);
  // This error carries no business-session code and no newer refresh has begun, so it is thrown
  // before the login count is compared.
  validateSession.mockImplementation(() => {
    raiseLoginCount();
    return Promise.reject(new Error("设备未登记"));
  });
  await expect(relay.refreshOnColdStart()).rejects.toThrow("设备未登记");
});

test("an ended business session is stored and reported", async () => {
  const { relay, store, validateSession } = relayOf();
  const ended = { ...record, businessSessionStatus: "INVALID" };
  validateSession.mockResolvedValueOnce({ data: ended });
  const onInvalid = vi.fn();
  expect(await relay.refreshOnForeground(onInvalid)).toEqual({ status: "invalid", user: ended });
  expect(onInvalid).toHaveBeenCalledExactlyOnceWith(ended);
  expect(store.user).toEqual(ended);
  // An ended session is an answer too: its time is noted, so the context counts as fresh for ten
  // minutes.
  expect(relay.isCapabilityContextStale()).toBe(false);
});

test("a refused business session is stored only for the account that is known", async () => {
  const ended = { ...record, businessSessionStatus: "INVALID" };
  const known = relayOf(cached);
  known.validateSession.mockRejectedValue(refusal(ended));
  // The refused record is stored under the known session id, s-old, not the s-new it came with.
  expect(await known.relay.refreshOnForeground()).toMatchObject({
    status: "invalid",
    user: { sessionId: "s-old", businessSessionStatus: "INVALID" },
  });

  const other = relayOf(cached);
  // 13 against the known 12: one differing id is enough to keep the cached user and store nothing.
  other.validateSession.mockRejectedValue(refusal({ ...ended, staffIdText: "13" }));
  expect(await other.relay.refreshOnForeground()).toEqual({ status: "invalid", user: cached });
  expect(other.store.setBusinessUser).not.toHaveBeenCalled();
});

test("a refused capability clears all capabilities until the refresh is answered", async () => {
  const { relay, store } = relayOf(cached);
  // Not awaited yet: the capabilities are emptied synchronously, before the answer can restore
  // them.
  const running = relay.refreshAfterCapabilityUnsupported();
  expect(store.user?.capabilities).toEqual([]);
  expect((await running).status).toBe("applied");
  expect(store.user?.capabilities).toEqual(["CUSTOMER"]);
});
