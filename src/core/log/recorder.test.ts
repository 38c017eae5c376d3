import { beforeEach, describe, expect, it } from "vitest";
import { delayInit } from "../async/delayInit";
import type { NetworkLogInfo } from "../http/jxFetch";
import { workPhone } from "../platform/workPhone.web";
import { settings } from "../settings/settings";
import {
  crashReporter,
  crashUploadInterceptor,
  initCrashReporter,
  reportFailedExchange,
} from "./crash";
import { formateRequestString, Log2File, LogTypeEnum, logRecorder } from "./recorder";

const callsOf = (module: string) => workPhone.calls.filter((call) => call.module === module);
beforeEach(() => {
  workPhone.calls.length = 0;
});

const exchange = (fields: Partial<NetworkLogInfo>) => fields as NetworkLogInfo;

describe("the log", () => {
  it("is set up first, then takes readable lines that aren't too long", async () => {
    // Dropped, because `jxconsole` doesn't exist until `./setup` installs it. A static import of
    // that file would run before this line and let the entry through.
    Log2File("too early");
    await import("./setup");
    // Three of the five are dropped: the empty text, the one of exactly 4000 characters and the
    // bare number. 3999 characters still pass, and the record becomes JSON.
    for (const value of ["", "字".repeat(4000), 7, "字".repeat(3999), { a: 1 }]) Log2File(value);
    const [setup, params, ...lines] = callsOf("LogRecorder");
    expect(setup).toMatchObject({ method: "setup", args: [{ product: "Vostrel", aesKey: "" }] });
    expect(params?.args[0]).toMatchObject({
      product: "Vostrel",
      userId: "",
      groupdId: "",
      extraUserInfo:
        '{"shopName":"","unitName":"","compName":"","shopId":"","unitId":"","compId":""}',
    });
    const texts = ["字".repeat(3999), '{"a":1}'];
    expect(lines.map((line) => line.args)).toEqual(
      texts.map((text) => [LogTypeEnum.CodeLog, text]),
    );
    workPhone.answer("LogRecorder", "allFilesInfo", { "0101": 1, "0103": 1, "0102": 1 });
    expect(await logRecorder.allFilesInfo()).toEqual(["0103", "0102", "0101"]);
  });

  it("writes a request as one line", () => {
    const requestData = { x: 1, y: null, z: { k: 2 } };
    // The null parameter turns into an empty piece that is still joined, hence the double "&".
    expect(formateRequestString(exchange({ url: "/a", requestData }))).toBe('/a?x=1&&z={"k":2}');
  });
});

describe("crash reports", () => {
  // The two draws lie on either side of the sample rate: 0.05 isn't below 0.05, so a common
  // failure is skipped, while 0.049 lets it through.
  const rare = () => 0.05;
  const drawn = () => 0.049;
  // A method listed here is judged by its code alone, before any sampling. That's why its
  // "timeout" is reported with both draws: without an answer the code is NaN, which isn't in the
  // list.
  settings.crashReportSkippedCodes = { "tq-known": [-5] };
  it.each([
    ["a business failure", { responseData: { code: -1 } }, true, true],
    ["a strange failure", { error: new Error("boom") }, true, true],
    ["a bad network", { error: new Error("Network Error") }, false, true],
    [
      "a known code",
      { requestData: { apiKey: "tq-known" }, responseData: { code: -5 } },
      false,
      false,
    ],
    [
      "another code of that method",
      { requestData: { apiKey: "tq-known" }, error: new Error("timeout") },
      true,
      true,
    ],
  ])("%s", (_name, info, usually, sampled) => {
    expect(crashUploadInterceptor(exchange(info), undefined, rare)).toBe(usually);
    expect(crashUploadInterceptor(exchange(info), undefined, drawn)).toBe(sampled);
  });

  it("start once, with the push service and the share SDK, and group failures by their call", async () => {
    // Must be set before the start, since `initCrashReporter` does nothing without an address.
    settings.crashReportUrl = "https://key@crash.example/1";
    crashReporter.report(new Error("before the start"));
    delayInit();
    delayInit();
    initCrashReporter();
    // Without an `apiKey` the address names the call, and without an `error` the failure counts as
    // a business one, with the server's `msg` as its message.
    reportFailedExchange(exchange({ url: "/a", status: 200, responseData: { msg: "不行" } }), -3);
    // The reporter loads asynchronously and reports wait for it, so the calls arrive later. Two
    // are expected, the start and one report.
    await expect.poll(() => callsOf("CrashReporter").length).toBe(2);
    const [start, report] = callsOf("CrashReporter");
    expect(start?.args).toEqual([{ url: settings.crashReportUrl, environment: "test" }]);
    expect(report?.args).toEqual([
      new Error("不行"),
      {
        fingerprint: ["/a"],
        tags: {
          type: "api-error",
          "api-key": "/a",
          "api-code": "200",
          "api-error-type": "business",
          "api-custom-code": "-3",
        },
      },
    ]);
    expect(callsOf("JxConfigManager").map((call) => call.method)).toEqual(["startGetui"]);
    expect(callsOf("JxShareByUmengManager").map((call) => call.args)).toEqual([["", "tarvo"]]);
  });
});
