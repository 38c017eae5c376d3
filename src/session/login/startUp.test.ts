import { expect, test, vi } from "vitest";
import { logLines } from "@/testing/logLines";
import { startDemo } from "../demo/startDemo";
import { createSessionRelay, type SessionRelayResult } from "../relay";
import type { SessionUser } from "../user";
import { type StartUpNeeds, startUp } from "./startUp";

const user = { sessionId: "s-1" } as SessionUser;

/** Runs the start-up and returns its steps in order. */
async function started(session: SessionRelayResult | Error, changes: Partial<StartUpNeeds> = {}) {
  const steps: string[] = [];
  const step = (name: string) => () => void steps.push(name);
  await startUp({
    isDemo: false,
    getSerialNumber: async () => {},
    sessionSettled: async () => {},
    validateSession: async () => {
      if (session instanceof Error) throw session;
      return session;
    },
    startPushMessages: async () => step("push")(),
    hideSplash: step("splash"),
    openMainStack: step("tabs"),
    openLoginEntry: step("guide"),
    ...changes,
  });
  return steps;
}

test.each<[string, SessionRelayResult | Error, steps: string[], log: string[]]>([
  [
    "a valid session leads to the tabs",
    { status: "applied", user },
    ["splash", "push", "tabs"],
    [],
  ],
  [
    "an ended one to the guide",
    { status: "invalid", user },
    ["splash", "guide"],
    ["start: invalid"],
  ],
  [
    "a phone without serial number too",
    { status: "skipped", reason: "PHONE_SN_MISSING" },
    ["splash", "guide"],
    ["start: PHONE_SN_MISSING"],
  ],
  ["a failure too", new Error("网络未连接"), ["guide", "splash"], ["start: Error 网络未连接"]],
])("%s", async (_, session, steps, log) => {
  logLines();
  expect(await started(session)).toEqual(steps);
  expect(logLines()).toEqual(log);
});

test("an employee who switches apps while the server is slow still gets to the tabs", async () => {
  const overtaken: SessionRelayResult = { status: "discarded", user };
  const validateSession = vi
    .fn(async (): Promise<SessionRelayResult> => ({ status: "applied", user }))
    .mockResolvedValueOnce(overtaken);
  expect(await started(overtaken, { validateSession })).toEqual(["splash", "push", "tabs"]);
});

test("two start-ups at once, as after a change of the font size, both get to the tabs", async () => {
  const store = {
    user: undefined,
    phoneSn: "WP1",
    loadUserFromCache: async () => undefined,
    setBusinessUser: () => user,
  };
  const validateSession = () =>
    new Promise<{ data: unknown }>((resolve) => setTimeout(() => resolve({ data: user })));
  const relay = createSessionRelay({ store, validateSession, isDemo: false });
  const needs = { validateSession: relay.refreshOnColdStart, sessionSettled: relay.settled };
  const both = [1, 2].map(() => started({ status: "applied", user }, needs));
  expect(await Promise.all(both)).toEqual(Array(2).fill(["splash", "push", "tabs"]));
});

test("the loading view closes even if push messages or the serial number fail", async () => {
  const fail = async () => {
    throw new Error("failed");
  };
  const session = { status: "applied", user } as const;
  expect(await started(session, { startPushMessages: fail })).toEqual([
    "splash",
    "guide",
    "splash",
  ]);
  expect(await started(session, { getSerialNumber: fail })).toEqual(["guide", "splash"]);
});

test.each<[string, object]>([
  [
    "演示账号未设置密码",
    { extErrorInfo: { msg: "authc_cred_pass_null" }, message: "demo_login_disabled" },
  ],
  ["演示配置异常", new Error("demoConfig 未返回 workphoneUrl")],
  ["演示登录未开启", { extErrorInfo: { msgId: "demo_login_mobile_not_allowed" } }],
  ["演示配置获取失败", new Error("网络未连接")],
  ["演示配置获取失败", new Error()],
])("a failed demo login says %s", async (title, error) => {
  const tell = vi.fn();
  const openMainStack = vi.fn();
  const steps = { hideSplash: vi.fn(), startPushMessages: async () => {}, openMainStack };
  await startDemo(steps, () => Promise.reject(error), tell);
  expect(tell).toHaveBeenCalledExactlyOnceWith(title, expect.any(String));
  expect(steps.hideSplash).toHaveBeenCalled();
  expect(openMainStack).not.toHaveBeenCalled();
});
