/*
 * Runs made-up exchanges through `logInterceptor` and reads back what reached the phone's log
 * recorder. The JSON record comes first, then the readable lines: start, status, request, heading,
 * answer, end. The tests pick lines by position, so a change of that order breaks them.
 */
import { expect, it, vi } from "vitest";
import type { NetworkLogInfo } from "@/core/http/jxFetch";
import "@/core/log/setup";
import { workPhone } from "@/core/platform/workPhone.web";
import { logInterceptor } from "./logHook";

/**
 * Each place that can hold a secret has its own number, so a leak shows where it came from. `more`
 * is spread last and can also set a field to undefined.
 */
const exchange = (responseData: unknown, more: Partial<NetworkLogInfo> = {}): NetworkLogInfo => ({
  url: "/api/workphone/tab?sessionId=secret-1",
  method: "post",
  requestHeader: { "X-Phone-Sn": "secret-2" },
  requestData: { mobile: "secret-3", pageNo: 1 },
  status: 200,
  responseData,
  beginDate: 0,
  time: 12,
  timeout: 30_000,
  ...more,
});

function linesOf(info: NetworkLogInfo): string[] {
  // The list is shared by all tests; lines left from an earlier one would spoil the counts.
  workPhone.calls.length = 0;
  logInterceptor(info);
  return workPhone.calls
    .filter(({ module, method }) => module === "LogRecorder" && method === "log")
    .map(({ args }) => String(args[1]));
}

it("writes an exchange without its secrets", () => {
  const lines = linesOf(exchange({ code: 0, data: { token: "secret-4", name: "常州" } }));
  expect(lines).toHaveLength(7);
  expect(lines[2]).toBe("请求反馈 √ (200) 12ms");
  expect(lines.join("\n")).toContain("常州");
  expect(lines.join("\n")).not.toContain("secret");
});

it.each([
  ["a long answer of a good call is left out of the record", 0, false],
  ["a long answer of a refused call is kept", -1, true],
])("%s", (_name, code, isKept) => {
  // With code 0 the answer is 319 characters of JSON, over the limit of 256; a negative code keeps
  // it at any length.
  const [record = ""] = linesOf(exchange({ code, msg: "长".repeat(300) }));
  expect("responseData" in JSON.parse(record)).toBe(isKept);
});

it("cuts a refusal that is too long for a line", () => {
  const lines = linesOf(exchange({ code: -1, msg: `NullPointerException${" at".repeat(2000)}` }));
  expect(lines.at(-2)).toMatch(/^{"code":-1,"msg":"NullPointer/);
  expect(lines.at(-2)).toHaveLength(3999);
});

it("logs the failure instead of an answer that never came", () => {
  const error = new Error("timeout at /x?token=secret-5");
  // Without an answer the code counts as 0, so the error alone marks the exchange as failed.
  const lines = linesOf(exchange(undefined, { status: undefined, error }));
  expect(lines[2]).toBe("请求反馈 x (未响应) 12ms");
  expect(lines[5]).toBe('{"name":"Error","message":"timeout at /x?token=***"}');
});

it("redacts no more of a long answer than the log has room for", () => {
  const rows = Array.from({ length: 5000 }, (_, n) => ({ name: `客户${n}` }));
  // The getter tells whether redaction got as far as the last row. The good call has to come
  // first, because the refused one is redacted in full and does read it.
  const last = vi.fn(() => "末位客户");
  Object.defineProperty(rows.at(-1), "name", { get: last, enumerable: true });
  expect(linesOf(exchange({ code: 0, data: { rows } }))).toHaveLength(6);
  expect(last).not.toHaveBeenCalled();
  expect(linesOf(exchange({ code: -1, data: { rows } })).join("\n")).toContain("末位客户");
});
