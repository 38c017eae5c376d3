import { runInThisContext } from "node:vm";
import { expect, it, vi } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { JSBridge } from "./JSBridge";

/** A page that runs in this very process: what the bridge injects is evaluated for real. */
const page = globalThis as unknown as {
  window: unknown;
  ReactNativeWebView: { postMessage(text: string): void };
  TarvoKit: Record<string, unknown>;
  WebViewJavascriptBridge: {
    registerHandler(
      name: string,
      handler: (data: unknown, answer: (data: unknown) => void) => void,
    ): void;
    callHandler(name: string, data: unknown, callback?: (answer: unknown) => void): void;
  };
};
const run = (script: string) => void runInThisContext(script);
const awkward = { text: "\"'\\ \n\u2028 </script> `$1` __bridge__" };

it("a page and a screen call each other, whatever the data contain", async () => {
  vi.spyOn(console, "log").mockImplementation(() => {});
  const bridge = new JSBridge(true);
  const sum = vi.fn((data: unknown, respond?: (answer: unknown) => void) =>
    respond?.({ got: data }),
  );
  bridge.registerHandler("su'm", sum);
  bridge.registerJSHandler("show");
  bridge.injectGlobalObject('us"er', awkward);
  page.window = globalThis;
  const received: string[] = [];
  page.ReactNativeWebView = {
    postMessage(text) {
      received.push(text);
      bridge.handleWebViewMessage(text);
    },
  };
  run(bridge.injectJS);
  bridge.webRef.current = { injectJavaScript: run, reload() {}, goBack() {} };
  expect(page.TarvoKit).toMatchObject({
    nativeHandlers: ["su'm"],
    jsHandlers: ["show"],
    'us"er': awkward,
  });

  const answer = await new Promise((resolve) =>
    page.WebViewJavascriptBridge.callHandler("su'm", awkward, resolve),
  );
  expect(answer).toEqual({ got: awkward });
  page.WebViewJavascriptBridge.callHandler("su'm", 1);
  page.WebViewJavascriptBridge.callHandler("unknown", 1, () => {});
  await expect.poll(() => sum.mock.calls.at(-1)).toEqual([1, undefined]);

  page.WebViewJavascriptBridge.registerHandler("show", (data, respond) => respond([data]));
  const shown = await new Promise((resolve) => bridge.callHandler("show", awkward, resolve));
  expect(shown).toEqual([awkward]);

  console.log({ phone: "13900003001" });
  expect(received.at(-1)).not.toContain("{");
  expect(workPhone.calls.at(-1)?.args[1]).toBe('网页 ["log",{"phone":"***"}]');
});

it("matches answers to requests by ids that are never reused", () => {
  const bridge = new JSBridge();
  const sent: string[] = [];
  const injectJavaScript = (script: string) => void sent.push(script);
  bridge.callHandler("early", 1);
  bridge.webRef.current = { injectJavaScript, reload() {}, goBack() {} };
  const first = vi.fn();
  bridge.callHandler("a", 0, first);
  bridge.callHandler("b", "");
  bridge.callHandler("c", 1, vi.fn());
  expect(sent.map((script) => JSON.parse(JSON.parse(/\((.*)\);/.exec(script)?.[1] ?? "")))).toEqual(
    [
      { handlerName: "a", callbackId: "rn_cb_1" },
      { handlerName: "b" },
      { handlerName: "c", data: 1, callbackId: "rn_cb_2" },
    ],
  );

  const answer = '[{"responseId":"rn_cb_1","responseData":5}]';
  for (const text of [
    "",
    "text",
    "__bridge__",
    "__bridge__[]",
    `__bridge__${answer}`,
    `${answer}__bridge__`,
  ]) {
    bridge.handleWebViewMessage(text);
  }
  expect(first.mock.calls).toEqual([[5]]);
  expect(() => bridge.handleWebViewMessage("__bridge__{}")).toThrow("must be a array");
});
