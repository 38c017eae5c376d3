/*
 * Makes two native modules fail and checks that their callers return a fallback instead of
 * throwing.
 */
import { expect, it, vi } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { syncKeyboardAccount } from "./keyboardAccount";
import { getSN } from "./serialNumber";

it("logcat has what the modules for the login throw", async () => {
  const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
  workPhone.answer("SNModule", "getSN", new Error("no permission"));
  workPhone.answer("QuillonKeyboard", "replaceAccount", new Error("locked, sessionId=s-1"));
  expect([await getSN(), syncKeyboardAccount(null, "", "")]).toEqual([undefined, false]);
  // Both errors still reach the log, but the value of sessionId is masked there.
  expect(warn.mock.calls.flat()).toEqual([
    "getSN: Error: no permission",
    "replaceAccount: Error: locked, sessionId=***",
  ]);
});
