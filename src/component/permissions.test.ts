/*
 * Checks what each permission request asks the system for, what it resolves to and which message
 * the user sees. The `workPhone` double answers by module and method and logs the calls, so a test
 * first sets the device and the answers, then runs a request and reads the log. The alert is
 * mocked, which lets the tests inspect its texts and buttons.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { alert } from "./alert/AppAlert";
import {
  requestCallPhonePermission,
  requestCameraPermission,
  requestMediaAudioPermission,
  requestMicrophonePermission,
  showSettingPermissionAlert,
} from "./permissions";

vi.mock("./alert/AppAlert", () => ({ alert: vi.fn() }));

const phone = (os: "android" | "ios", apiLevel = 0) =>
  workPhone.answer("Device", "info", { os, apiLevel });
/**
 * Keeps only the permission calls, since the same log holds calls to other modules too; the order
 * is that of the requests.
 */
const asked = () =>
  workPhone.calls.filter((call) => call.module === "Permissions").map((call) => call.args[0]);

// The tests replace the answer with refusals and errors, so the granting default is set again
// before each one.
beforeEach(() => {
  vi.mocked(alert).mockClear();
  workPhone.calls.length = 0;
  workPhone.answer("Permissions", "request", "granted");
});

// The levels stand on both sides of each limit: 32 and 33 for media, 28 and 29 for calls.
it.each([
  ["android", 32, requestMediaAudioPermission, ["READ_EXTERNAL_STORAGE"]],
  ["android", 33, requestMediaAudioPermission, ["READ_MEDIA_AUDIO"]],
  ["ios", 0, requestMediaAudioPermission, ["photoLibrary"]],
  ["android", 33, requestCameraPermission, ["CAMERA", "RECORD_AUDIO"]],
  ["android", 28, requestCallPhonePermission, ["CALL_PHONE", "READ_PHONE_STATE"]],
  [
    "android",
    29,
    requestCallPhonePermission,
    ["CALL_PHONE", "READ_PHONE_STATE", "READ_PHONE_NUMBERS"],
  ],
] as const)("on %s %i %o asks for %j", async (os, level, request, permissions) => {
  phone(os, level);
  expect(await request()).toBe(true);
  expect(asked()).toEqual(permissions);
  expect(alert).not.toHaveBeenCalled();
});

it("says what is missing when one of several is refused, and why a request failed", async () => {
  phone("android", 34);
  // The answer depends on the name: the camera is granted and the microphone refused, which must
  // give a single false.
  workPhone.answer("Permissions", "request", (name: string) =>
    name === "RECORD_AUDIO" ? "never_ask_again" : "granted",
  );
  expect(await requestCameraPermission()).toBe(false);
  expect(alert).toHaveBeenLastCalledWith("提示", "权限未授予，请先开启相机和音频权限");

  workPhone.answer("Permissions", "request", new Error("系统繁忙"));
  expect(await requestMicrophonePermission()).toBe(false);
  expect(alert).toHaveBeenLastCalledWith("提示", "系统繁忙");
});

it("asks nothing for calls on an iPhone, and stays silent when refused", async () => {
  phone("ios");
  expect(await requestCallPhonePermission()).toBe(false);
  expect(asked()).toEqual([]);
  phone("android", 34);
  // The same kind of failure raises an alert in the microphone request; here it must only give
  // false.
  workPhone.answer("Permissions", "request", new Error("no"));
  expect(await requestCallPhonePermission()).toBe(false);
  expect(alert).not.toHaveBeenCalled();
});

it("offers to open the settings", () => {
  showSettingPermissionAlert({ message: "拨号权限未授予" });
  const [title, message, buttons] = vi.mocked(alert).mock.lastCall ?? [];
  expect([title, message, buttons?.map(({ text }) => text)]).toEqual([
    "权限不足",
    "拨号权限未授予",
    ["取消", "前往开启"],
  ]);
  buttons?.[1]?.onPress?.();
  expect(workPhone.calls.at(-1)).toMatchObject({ module: "System", method: "openSettings" });
});
