/*
 * Sends calls through the real `jxFetch` setup with prepared answers and checks what a refusal
 * does to the login as a whole. `effects` reads this from three places: the session in
 * `CommonStore`, the dispatches of a fake navigation container and the calls to the phone. Answers
 * are used up in the order of the requests, so the order in which a test starts its calls and
 * session checks matters.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { overlays } from "@/component/overlay/overlays";
import { jxFetch } from "@/core/http/jxFetch";
import { navigationRef } from "@/core/navigation/NavigationService";
import { workPhone } from "@/core/platform/workPhone.web";
import { VALIDATE_SESSION_PATH } from "@/session/api/workphone";
import { CommonStore } from "@/session/commonStore";
import { SessionRelayCoordinator } from "@/session/relay";
import { answerCalls } from "@/testing/answerCalls";
import { heldCall } from "@/testing/heldCall";
import { initJxFetch } from "./initJxFetch";

const dispatch = vi.fn();
const container = { dispatch, getCurrentRoute: () => ({ name: "MainTabs" }), getRootState() {} };
/**
 * The caller gets its error in any case; these tests only look at the side effects.
 */
const call = () => jxFetch.post("/x").catch(() => {});

const record = {
  sessionId: "s-1",
  businessContractVersion: 1,
  providerType: "MVR",
  providerName: "Mivra",
  capabilities: ["CUSTOMER"],
  businessSessionStatus: "VALID",
  staffIdText: "1",
  customerIdText: "2",
  regIdText: "3",
  deviceIdText: "4",
};
const logIn = () => CommonStore.setBusinessUser({ ...record, contractMode: "V1" });

/** What has happened to the login. */
const effects = () => [
  ...(CommonStore.querySessionActive ? [] : ["logged out"]),
  ...(dispatch.mock.calls.length > 0 ? ["guide"] : []),
  ...(workPhone.calls.some(({ method }) => method === "quit") ? ["app closed"] : []),
];

// The login comes before the list is emptied, so that its own calls to the phone aren't taken for
// effects of the test.
beforeEach(() => {
  initJxFetch();
  navigationRef.current = container as never;
  logIn();
  workPhone.calls.length = 0;
});
afterEach(() => {
  vi.clearAllMocks();
  // One test makes the phone refuse to replace the account; the next one needs it to agree again.
  workPhone.answer("QuillonKeyboard", "replaceAccount", true);
});

// An ended business session leads to the guide but leaves the user logged in; the other two ended
// states log out first.
test.each([
  ["an ended session", { code: -9 }, ["logged out", "guide"]],
  ["an ended business session", { code: -1, errorCode: "BUSINESS_SESSION_INVALID" }, ["guide"]],
  ["an unknown device", { code: -404 }, ["logged out", "app closed"]],
  ["a failure of the page's own", { code: -1 }, []],
])("%s", async (_, refusal, expected) => {
  answerCalls(refusal);
  await call();
  expect(effects()).toEqual(expected);
});

test.each([
  { code: -9 },
  { code: -1, errorCode: "BUSINESS_SESSION_INVALID" },
  { code: -1, errorCode: "BUSINESS_CAPABILITY_UNSUPPORTED" },
])("a late refusal of the previous login leaves the current one alone: %o", async (refusal) => {
  // The answer is worked out while the call is under way, so the new login falls between its start
  // and its refusal. The error then carries an older login count than the current one. A refused
  // device is not in this list, because it counts under any login.
  answerCalls(() => {
    CommonStore.exit();
    logIn();
    return refusal;
  });
  await call();
  expect(effects()).toEqual([]);
  expect(CommonStore.user?.capabilities).toEqual(["CUSTOMER"]);
});

test.each([
  ["a new session", { code: 0, data: { ...record, sessionId: "s-2" } }, []],
  ["none", { code: -9 }, ["logged out", "guide"]],
])("a refusal waits for the session check that is under way, which brings %s", async (...check) => {
  const [, answer, expected] = check;
  const validation = heldCall<void, object>();
  answerCalls(validation.call, { code: -9 });
  await CommonStore.getSerialNumber();
  const refresh = SessionRelayCoordinator.refreshOnForeground().catch(() => {});
  // The call returns its error while the interceptor still waits for the check, so nothing has
  // happened yet. With session s-2 the refusal then belongs to an earlier login and is dropped.
  await call();
  expect(effects()).toEqual([]);
  await validation.answer(answer);
  await refresh;
  expect(effects()).toEqual(expected);
});

describe("a refused business session", () => {
  const refusal = { code: -1, errorCode: "BUSINESS_SESSION_INVALID" };
  // The answer keeps session s-1, so the login count can't tell old from new here; only the
  // confirmation count can.
  const valid = { code: 0, data: record };
  const check = () => SessionRelayCoordinator.refreshOnForeground().catch(() => {});
  beforeEach(() => CommonStore.getSerialNumber());

  test.each([
    ["is ignored if the running check succeeds", valid, []],
    ["counts if the running check fails", { code: -1 }, ["guide"]],
  ])("%s", async (_, answer, expected) => {
    const validation = heldCall<void, object>();
    answerCalls(validation.call, refusal);
    void check();
    await call();
    await validation.answer(answer);
    expect(effects()).toEqual(expected);
  });

  // The refusal arrives during the first check, and a second one starts before that is answered.
  // Judging the refusal before the second has ended could send the user to the guide too early.
  test("waits for a check that takes the place of the running one", async () => {
    const validation = heldCall<void, object>();
    answerCalls(validation.call, refusal, validation.call);
    void check();
    await call();
    void check();
    await validation.answer(valid);
    await validation.answer(valid);
    expect(effects()).toEqual([]);
  });

  // The slow call starts before the check and is refused after it, so its confirmation count is
  // the lower one and the refusal is dropped. The next call starts with the current count, and its
  // refusal stands.
  test("counts only for a call that began after the last valid check", async () => {
    const slow = heldCall<void, object>();
    answerCalls(slow.call, valid, refusal);
    void call();
    await check();
    await slow.answer(refusal);
    expect(effects()).toEqual([]);
    await call();
    // The interceptor may still be running when the call has returned, hence the wait.
    await vi.waitFor(() => expect(effects()).toEqual(["guide"]));
  });
});

test("a refused capability starts one check, and a refused check starts none", async () => {
  const refusal = { code: -1, errorCode: "BUSINESS_CAPABILITY_UNSUPPORTED" };
  // The first answer refuses the page's call, the second the check which that starts, the third
  // the cold start check. The fourth would be used only if a refused check started another.
  const sent = answerCalls(refusal, refusal, refusal, { code: -1 });
  await CommonStore.getSerialNumber();
  await call();
  await SessionRelayCoordinator.settled();
  expect(sent.map(({ path }) => path.split("?")[0])).toEqual(["/x", VALIDATE_SESSION_PATH]);
  await expect(SessionRelayCoordinator.refreshOnColdStart()).rejects.toThrow();
  expect(sent).toHaveLength(3);
});

test("a capability that is refused after a logout logs nobody in", async () => {
  await CommonStore.getSerialNumber();
  // The call starts after the logout and so belongs to the current login; it is the inactive
  // session that keeps the check from starting.
  CommonStore.exit();
  answerCalls({ code: -1, errorCode: "BUSINESS_CAPABILITY_UNSUPPORTED" }, { code: -1 });
  await call();
  expect(effects()).toEqual(["logged out"]);
});

test("when the keyboard keeps the account, one alert says so for all refused calls", async () => {
  // The refusal makes `CommonStore.exit` throw, so the user stays logged in and isn't sent to the
  // guide.
  workPhone.answer("QuillonKeyboard", "replaceAccount", false);
  answerCalls({ code: -9 });
  await Promise.all([call(), call(), call()]);
  expect(overlays.layers).toHaveLength(1);
  expect(effects()).toEqual([]);
});
