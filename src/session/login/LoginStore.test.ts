import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { jxFetch } from "@/core/http/jxFetch";
import { envConfig } from "@/core/settings/config";
import { appStorage } from "@/core/storage/appStorage";
import { resolveR1DataRoute } from "../capability";
import { LoginStore } from "./LoginStore";

const PHONE = "13800001001";
const legacy = { sessionId: "s-1", staffId: 1, customerId: 2, regId: 3, deviceId: 4 };
const config = { workphoneUrl: "https://demo.example/workphone/", mobile: PHONE, password: "pw" };

const FIRST_SERVER = "https://first.example/workphone/";

/** The current and the configured server. */
const servers = () => [jxFetch.getBaseUrl(), jxFetch.getRequestConfig().baseURL];

function form(answer: object = { code: 0 }) {
  const call = () => vi.fn(async (_: object) => answer);
  const calls = {
    demoConfig: vi.fn(async () => ({ data: config })),
    demoLogin: call(),
    fetchVerifyCode: call(),
    loginByCode: call(),
    staffLogin: call(),
  };
  const common = { phoneSn: "WP1", setUser: vi.fn(), setBusinessUser: vi.fn() };
  jxFetch.setServer(FIRST_SERVER);
  const store = new LoginStore({
    calls: calls as never,
    common: common as never,
    assertCredentialsAllowed: () => {},
    reviewPhoneNumbers: ["13900000000"],
  });
  return { store, calls, common };
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test("outside the demo build no credentials are sent", async () => {
  const { calls } = form();
  const store = new LoginStore({ calls: calls as never });
  for (const send of [store.sendVerifyCode, store.login, store.staffLoginFlow]) {
    await expect(send()).rejects.toThrow("FORMAL_EXTERNAL_CREDENTIAL_LOGIN_DISABLED");
  }
  expect(calls.fetchVerifyCode).not.toHaveBeenCalled();
});

test("another code can be asked for after a minute", async () => {
  const { store } = form();
  store.setAccount("138");
  expect(store.enableGetVerifyCode).toBe(false);
  store.setAccount(PHONE);
  await store.sendVerifyCode();
  expect([store.verifyBtnTitle, store.enableGetVerifyCode]).toEqual(["获取验证码", false]);
  vi.advanceTimersByTime(1000);
  expect(store.verifyBtnTitle).toBe("59秒后重发");
  vi.advanceTimersByTime(58_000);
  expect(store.verifyBtnTitle).toBe("1秒后重发");
  vi.advanceTimersByTime(1000);
  expect([store.verifyBtnTitle, store.enableGetVerifyCode]).toEqual(["获取验证码", true]);

  store.setVerifyCode("246810");
  store.setAccount("1380000100");
  expect(store.verifyCode).toBe("");
});

test("a login by code stores the user and clears the form", async () => {
  const data = { ...legacy, userName: "小林", extProps: { cid: 9 } };
  const { store, calls, common } = form({ data });
  store.setAccount("13900000000");
  store.setVerifyCode("246810");
  expect(store.enableLogin).toBe(true);
  expect(await store.login()).toEqual(data);
  expect(servers()).toEqual([envConfig.testServerUrl, envConfig.testServerUrl]);
  expect(common.setUser).toHaveBeenCalledWith({});
  const sent = { mobile: "13900000000", captcha: "246810", phoneSn: "WP1" };
  expect(calls.loginByCode).toHaveBeenCalledWith(sent);
  const user = { ...legacy, staffName: "小林", cid: 9, mobile: "13900000000", providerType: "MVR" };
  expect(common.setBusinessUser).toHaveBeenCalledWith(expect.objectContaining(user));
  expect([store.account, store.verifyCode]).toEqual(["", ""]);
});

test("a refused login stores nobody and says why, and a refused code can be retried", async () => {
  for (const code of [0, 500]) {
    const { store, common } = form({ code, msg: "登录失败", data: { error: "账号已停用" } });
    expect(await store.staffLoginFlow()).toEqual({ error: "账号已停用" });
    expect(common.setBusinessUser).not.toHaveBeenCalled();
  }
  const { store } = form({ code: 500, msg: "今日次数已用完" });
  for (const send of [store.sendVerifyCode, store.login, store.staffLoginFlow]) {
    await expect(send()).rejects.toThrow("今日次数已用完");
  }
  expect(store.sendingVerifyCode).toBe(false);
  const bad = form({ data: { sessionId: "s-1" } });
  await expect(bad.store.login()).rejects.toThrow("validate_session_contract_invalid");
});

test("the form opens as the last login left it", async () => {
  const first = form({ data: legacy }).store;
  first.setLoginTab("staff");
  first.setStaffCode("A01");
  expect(first.enableLogin).toBe(false);
  first.setStaffPwd("pw");
  await first.staffLoginFlow();
  const next = form().store;
  await next.restoreLoginMemory();
  expect([next.loginTab, next.staffCode, next.staffPwd]).toEqual(["staff", "A01", ""]);
  await appStorage.save({ key: "lastLoginType", data: "captcha" });
  const last = form().store;
  await last.restoreLoginMemory();
  expect([last.loginTab, last.staffCode]).toEqual(["captcha", ""]);
});

test("the demo logs in on the server that its configuration names", async () => {
  const { store, calls, common } = form({ data: legacy });
  await store.demoLoginFlow();
  expect(servers()).toEqual([config.workphoneUrl, config.workphoneUrl]);
  expect(calls.demoLogin).toHaveBeenLastCalledWith({ mobile: PHONE, password: "pw" });
  expect(common.setUser).toHaveBeenCalledWith(expect.objectContaining(legacy));
  await store.demoLoginFlow({ mobile: "1", password: "" });
  expect(calls.demoLogin).toHaveBeenLastCalledWith({ mobile: "1", password: "" });

  calls.demoLogin.mockResolvedValue({});
  await expect(store.demoLoginFlow()).rejects.toThrow();
  calls.demoConfig.mockResolvedValue({ data: { ...config, workphoneUrl: "" } });
  await expect(store.demoLoginFlow()).rejects.toThrow("demoConfig 未返回 workphoneUrl");
  expect(servers()).toEqual([config.workphoneUrl, config.workphoneUrl]);
  expect(common.setUser).toHaveBeenCalledTimes(2);
});

test.each([
  ["numeric ids only", legacy, "LEGACY_MVR"],
  ["a business system", { sessionId: "s-1", providerType: "MVR" }, "LEGACY_MVR"],
  ["what it grants", { providerType: "QNDA", capabilities: ["CUSTOMER"] }, "BFF"],
])("a demo login that names %s can read customers", async (_, data, route) => {
  const { store, common } = form({ data });
  await store.demoLoginFlow();
  expect(resolveR1DataRoute(common.setUser.mock.lastCall?.[0], "CUSTOMER")).toBe(route);
});

test("of two simultaneous demo logins the later choice stays", async () => {
  const { store, calls, common } = form();
  const slow = new Promise<object>((done) => setTimeout(done, 1000, { data: { staffId: 1 } }));
  calls.demoLogin.mockReturnValueOnce(slow).mockResolvedValueOnce({ data: { staffId: 2 } });
  const logins = [store.demoLoginFlow(), store.demoLoginFlow({ mobile: "2" })];
  await vi.advanceTimersByTimeAsync(1000);
  await Promise.all(logins);
  expect(common.setUser.mock.lastCall).toMatchObject([{ staffId: 2 }]);
});
