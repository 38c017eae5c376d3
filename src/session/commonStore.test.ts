import { autorun } from "mobx";
import { beforeEach, expect, test, vi } from "vitest";
import { jxFetch } from "@/core/http/jxFetch";
import { envConfig } from "@/core/settings/config";
import { settings } from "@/core/settings/settings";
import { appStorage } from "@/core/storage/appStorage";
import { loginCount } from "@/core/storage/login";
import { createCommonStore } from "./commonStore";
import { CurrentLogin } from "./currentLogin";
import { DemoOverlayStore } from "./demo/DemoOverlayStore";
import { ReferenceDataStore } from "./ReferenceDataStore";
import type { CurrentUser } from "./user";

const user = {
  sessionId: "s-1",
  contractMode: "V1",
  businessContractVersion: 1,
  providerType: "MVR",
  providerName: "Mivra",
  capabilities: ["CUSTOMER"],
  businessSessionStatus: "VALID",
  staffIdText: "12",
  customerIdText: "34",
  regIdText: "56",
  deviceIdText: "78",
  cid: 9,
  level: 30,
};
const stored = (key = "lastloginuser") => appStorage.load({ key }).catch(() => "nothing");

function phone() {
  const keyboard = vi.fn();
  const routeTo = vi.fn();
  const readSerialNumber = vi.fn(async (): Promise<string | undefined> => "WP1");
  const serverUrl = () => "https://now.example/workphone/";
  const login = new CurrentLogin({
    isDemo: false,
    handOver: keyboard,
    readSerialNumber,
    serverUrl,
    routeTo,
  });
  const staff = { code: 0, data: { rows: [{ name: "小林", crmId: 5 }] } };
  const gateway = { fetchStaffFromDep: vi.fn(async () => staff), fetchAllStaff: async () => staff };
  const reference = new ReferenceDataStore(async () => gateway as never);
  const store = createCommonStore(login, reference, false);
  return { store, keyboard, readSerialNumber, routeTo, gateway };
}

const refuse = () => {
  throw new Error("账号状态更新失败，请重试");
};

beforeEach(() => appStorage.remove({ key: "lastloginuser" }));

test("a login is stored before observers of the user can call the server", async () => {
  const { store } = phone();
  const seen: unknown[] = [];
  const stop = autorun(() => {
    if (store.user) seen.push(loginCount(), stored());
  });
  const before = loginCount();
  expect(store.setBusinessUser(user)).toEqual(user);
  stop();
  expect(await Promise.all(seen)).toEqual([before + 1, user]);
  expect(await stored("userLoginId")).toEqual({ userId: "12" });
  expect(() => store.setBusinessUser({ ...user, sessionId: "" })).toThrow("contract_invalid");
  expect(store.user).toEqual(user);
});

test("the login count rises with a new account or session, a logout and the next login", () => {
  const { store } = phone();
  const counted = (change: () => void) => {
    const [count, revision] = [loginCount(), store.authRevision];
    change();
    return [loginCount() - count, store.authRevision - revision];
  };
  expect(counted(() => store.setBusinessUser(user))).toEqual([1, 1]);
  expect(counted(() => store.setBusinessUser({ ...user, capabilities: [] }))).toEqual([0, 1]);
  expect(counted(() => store.setBusinessUser({ ...user, sessionId: "s-2" }))).toEqual([1, 1]);
  expect(counted(() => store.exit())).toEqual([1, 1]);
  expect(counted(() => store.setBusinessUser({ ...user, sessionId: "s-2" }))).toEqual([1, 1]);
});

test("a logout clears the stored login but keeps the user for the open screens", async () => {
  const { store } = phone();
  store.setBusinessUser(user);
  await appStorage.save({ key: "dict", id: "14001", data: [] });
  store.exit();
  expect([store.user, store.querySessionActive]).toEqual([user, false]);
  expect(await stored()).toBeNull();
  expect(await store.loadUserFromCache()).toBeUndefined();
  await vi.waitFor(async () => expect(await store.loadDataFromCache(14001)).toBeUndefined());
});

test("nothing changes if the query keyboard refuses the change", async () => {
  const { store, keyboard } = phone();
  store.setBusinessUser(user);
  const before = [store.authRevision, store.phoneSn, await stored()];
  keyboard.mockImplementation(refuse);
  expect(store.exit).toThrow("账号状态更新失败，请重试");
  expect(() => store.setUser(undefined)).toThrow();
  await expect(store.getSerialNumber()).rejects.toThrow("账号状态更新失败，请重试");
  expect([store.authRevision, store.phoneSn, await stored()]).toEqual(before);
  expect([store.user, store.querySessionActive]).toEqual([user, true]);
});

test("a stored record of an older version is upgraded, an invalid one is left alone", async () => {
  const { store } = phone();
  const older = { sessionId: "s", staffId: 1, customerId: 2, regId: 3, deviceId: 4 };
  await appStorage.save({ key: "lastloginuser", data: older });
  expect(await store.loadUserFromCache()).toMatchObject({ contractMode: "LEGACY_MVR" });
  expect(await stored()).toMatchObject({ ...older, staffIdText: "1" });

  const broken = { ...user, contractMode: "V9" };
  await appStorage.save({ key: "lastloginuser", data: broken });
  expect(await store.loadUserFromCache()).toBeUndefined();
  expect(await stored()).toEqual(broken);
});

test("a new serial number is a new identity; the test phone talks to the test server", async () => {
  const { store, keyboard, readSerialNumber, routeTo } = phone();
  await store.getSerialNumber();
  await store.getSerialNumber();
  expect([store.phoneSn, store.authRevision]).toEqual(["WP1", 1]);
  readSerialNumber.mockResolvedValue(undefined);
  await store.getSerialNumber();
  expect([store.phoneSn, store.authRevision]).toEqual([undefined, 2]);
  expect(routeTo).not.toHaveBeenCalled();

  settings.testDeviceSerialNumber = "WP-TEST";
  readSerialNumber.mockResolvedValue("WP-TEST");
  await store.getSerialNumber();
  settings.testDeviceSerialNumber = "";
  const { testServerUrl } = envConfig;
  expect(keyboard).toHaveBeenLastCalledWith(undefined, "WP-TEST", testServerUrl, false);
  expect(routeTo).toHaveBeenCalledWith(testServerUrl);
});

test("the test phone moves the configured server along with the current one", async () => {
  jxFetch.setServer("https://now.example/workphone/");
  settings.testDeviceSerialNumber = "WP-TEST";
  await new CurrentLogin({ readSerialNumber: async () => "WP-TEST" }).getSerialNumber();
  settings.testDeviceSerialNumber = "";
  const { testServerUrl } = envConfig;
  expect([jxFetch.getBaseUrl(), jxFetch.getRequestConfig().baseURL]).toEqual([
    testServerUrl,
    testServerUrl,
  ]);
});

test("the demo's changes are dropped for another account, but not for a new session", () => {
  const { store } = phone();
  store.setUser(user as CurrentUser);
  DemoOverlayStore.completeTask(7);
  store.setUser({ ...user, sessionId: "s-2" } as CurrentUser);
  expect(DemoOverlayStore.isTaskCompleted(7)).toBe(true);
  store.setUser({ ...user, staffIdText: "13" } as CurrentUser);
  expect(DemoOverlayStore.isTaskCompleted(7)).toBe(false);
});

test("the staff list is dropped for another account, but not for a new session", async () => {
  const { store, gateway } = phone();
  store.setBusinessUser(user);
  const staff = [{ codeName: "小林", codeValue: 5 }];
  expect(await store.fetchStaffListByDepId({ depId: 1 })).toEqual(staff);
  store.setBusinessUser({ ...user, sessionId: "s-2" });
  store.exit();
  expect(store.staffList).toEqual(staff);

  store.setBusinessUser({ ...user, level: 20 });
  expect(store.staffList).toEqual([]);
  const late = store.fetchStaffListByDepId({ depId: 1 });
  store.setBusinessUser({ ...user, staffIdText: "13" });
  await late;
  expect(gateway.fetchStaffFromDep).toHaveBeenCalledTimes(2);
  expect(store.staffList).toEqual([]);
});

test("a bind change carries the stamp of the one before it", () => {
  const { store } = phone();
  const at = vi.spyOn(Date, "now");
  at.mockReturnValue(1000);
  store.setBindChanged("42", true);
  at.mockReturnValue(2000);
  store.setBindChanged("43", false, 2);
  const change = { previousTime: 1000, wxContactId: "43", bound: false, contactType: 2 };
  expect(store.lastBindChange).toEqual({ time: 2000, ...change });
  at.mockReturnValue(3000);
  store.setBindChanged("", true);
  expect([store.lastBindUpdateTime, store.lastBindChange]).toEqual([3000, undefined]);
  at.mockRestore();
});
