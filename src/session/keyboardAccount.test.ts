/*
 * Checks which logins get a keyboard account and how the two functions that hand it over report a
 * refusal. The first tests call the pure `keyboardAccount` with one valid login and with
 * variations of it. The last one goes through the fake `workPhone`, whose answers it changes step
 * by step, so the order of its parts matters.
 */
import { expect, test, vi } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { envConfig } from "@/core/settings/config";
import { keyboardAccount, requireKeyboardAccount, syncKeyboardAccount } from "./keyboardAccount";
import type { CurrentUser } from "./user";

const server = envConfig.testServerUrl;
const user: CurrentUser = {
  sessionId: "s-1",
  contractMode: "V1",
  providerType: "MVR",
  businessSessionStatus: "UNKNOWN",
  staffIdText: "9000000000000000001",
};
const account = {
  sessionId: "s-1",
  staffId: "9000000000000000001",
  phoneSn: "WP_1-a",
  serverUrl: server,
};

test("a valid Mivra login on one of our servers has an account", () => {
  expect(keyboardAccount(user, "WP_1-a", server)).toEqual(account);
  // No slash, one too many, or the other permitted server: the account's address ends in exactly
  // one slash each time.
  for (const address of [server.replace(/\/$/, ""), `${server}/`, envConfig.releaseServerUrl]) {
    expect(keyboardAccount(user, "WP_1-a", address)?.serverUrl).toMatch(/[^/]\/$/);
  }
  // Without the text, the numeric staff id is used as a string. The serial number has 128
  // characters, the longest that is accepted.
  const { staffIdText: _, ...older } = user;
  const numbered = { ...older, contractMode: "LEGACY_MVR" as const, staffId: 42 };
  expect(keyboardAccount(numbered, "a".repeat(128), server)?.staffId).toBe("42");
});

test.each<[string, Parameters<typeof keyboardAccount>]>([
  ["in the demo", [user, "WP1", server, true]],
  ["without a user", [undefined, "WP1", server]],
  ["of another business system", [{ ...user, providerType: "QNDA" }, "WP1", server]],
  [
    "whose business session has ended",
    [{ ...user, businessSessionStatus: "INVALID" }, "WP1", server],
  ],
  ["without a session", [{ ...user, sessionId: " " }, "WP1", server]],
  ["with a strange serial number", [user, "WP.1", server]],
  ["with a long serial number", [user, "a".repeat(129), server]],
  ["with a staff id that begins with 0", [{ ...user, staffIdText: "0123" }, "WP1", server]],
  ["with a staff id of 20 digits", [{ ...user, staffIdText: "1".repeat(20) }, "WP1", server]],
  ["on another server", [user, "WP1", "https://elsewhere.example/workphone/"]],
  ["on no server", [user, "WP1", undefined]],
])("a login %s has no account", (_, login) => {
  // Each row spoils one thing in an otherwise valid login, so the null can be traced to a single
  // condition.
  expect(keyboardAccount(...login)).toBeNull();
});

test("only a keyboard that returns true has taken the account", () => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  requireKeyboardAccount(user, "WP_1-a", server);
  expect(workPhone.calls.at(-1)?.args).toEqual([account]);

  // A refusal, no answer and a thrown error all come out as false from `syncKeyboardAccount`,
  // which `requireKeyboardAccount` turns into its own error. The undefined user stands for a login
  // without an account: null is what the keyboard is then handed.
  for (const answer of [false, undefined, new Error("keyboard")]) {
    workPhone.answer("QuillonKeyboard", "replaceAccount", answer);
    expect(() => requireKeyboardAccount(undefined, "", "")).toThrow("账号状态更新失败，请重试");
    expect(syncKeyboardAccount(undefined, "", "")).toBe(false);
  }
  workPhone.remove("QuillonKeyboard");
  expect(() => requireKeyboardAccount(undefined, "", "")).toThrow();

  // The keyboard module is still removed here. Nothing is thrown because on a system other than
  // Android the function returns before it looks for the module.
  workPhone.answer("Device", "info", { os: "ios" });
  expect(() => requireKeyboardAccount(user, "WP1", server)).not.toThrow();
});
