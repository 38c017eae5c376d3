import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { overlays } from "../../component/overlay/overlays";
import { jxFetch } from "../../core/http/jxFetch";
import { navigationRef } from "../../core/navigation";
import { workPhone } from "../../core/platform/workPhone.web";
import { CommonStore } from "../../session/commonStore";
import { answerCalls } from "../../testing/answerCalls";
import { initJxFetch } from "./initJxFetch";

const dispatch = vi.fn();
const container = { dispatch, getCurrentRoute: () => ({ name: "MainTabs" }), getRootState() {} };
const call = () => jxFetch.post("/x").catch(() => {});

/** What has happened to the login. */
const effects = () => [
  ...(CommonStore.querySessionActive ? [] : ["logged out"]),
  ...(dispatch.mock.calls.length > 0 ? ["guide"] : []),
  ...(workPhone.calls.some(({ method }) => method === "quit") ? ["app closed"] : []),
];

beforeEach(() => {
  initJxFetch();
  navigationRef.current = container as never;
  CommonStore.setUser({ sessionId: "mine" });
  workPhone.calls.length = 0;
});
afterEach(() => {
  vi.clearAllMocks();
  workPhone.answer("QuillonKeyboard", "replaceAccount", true);
});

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

test.each([{ code: -9 }, { code: -1, errorCode: "BUSINESS_SESSION_INVALID" }])(
  "a late refusal of the session before leaves the present login alone: %o",
  async (refusal) => {
    answerCalls(() => {
      CommonStore.setUser({ sessionId: "renewed" });
      return refusal;
    });
    await call();
    expect(effects()).toEqual([]);
  },
);

test("when the keyboard keeps the account, one alert says so for all refused calls", async () => {
  workPhone.answer("QuillonKeyboard", "replaceAccount", false);
  answerCalls({ code: -9 });
  await Promise.all([call(), call(), call()]);
  expect(overlays.layers).toHaveLength(1);
  expect(effects()).toEqual([]);
});
