/*
 * Checks that missing native modules do no harm and that uncaught errors are logged with their
 * secrets masked. Both tests read the same silenced console.warn, so it is cleared after each.
 */
import { afterEach, expect, it, vi } from "vitest";
import { onUncaughtError } from "./errors.ts";
import { nativeModule, onNativeEvent } from "./nativeModule.ts";

vi.mock("react-native", () => ({
  NativeModules: {
    // Throws on access, unlike SimModule, which is simply not there.
    get PushModule() {
      throw new Error("Unable to parse PushModule");
    },
  },
}));

const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
afterEach(() => warn.mockClear());

it("a module that can't be read counts as absent, and either is reported once", () => {
  // The second round must find the cached undefined and stay quiet, so two rounds give two
  // warnings.
  for (let times = 0; times < 2; times += 1) {
    expect([nativeModule("PushModule"), nativeModule("SimModule")]).toEqual([undefined, undefined]);
    onNativeEvent("PushModule", "registeClientId", () => {})();
  }
  expect(warn.mock.calls.map(([line]) => /PushModule|SimModule/.exec(line)?.[0])).toEqual([
    "PushModule",
    "SimModule",
  ]);
});

it("an uncaught error reaches logcat without its secrets", () => {
  const setGlobalHandler = vi.fn();
  vi.stubGlobal("ErrorUtils", { setGlobalHandler });
  const report = vi.fn();
  onUncaughtError(report);
  const error = new Error("lost sessionId=s-1");
  // Calls the installed handler as the system would; the listener still gets the unmasked error.
  setGlobalHandler.mock.calls[0]?.[0](error, true);
  expect(warn.mock.calls).toEqual([[expect.stringContaining("lost sessionId=***")]]);
  expect(report).toHaveBeenCalledWith(error, true);
});
