import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { installLogGlobals } from "@/core/log/recorder";
import type { WebPageProps } from "@/core/platform/types";
import { workPhone } from "@/core/platform/workPhone.web";
import { envConfig } from "@/core/settings/config";
import { PageView } from "./PageView";
import { WebScreenStore } from "./WebScreenStore";
import { readParams } from "./webScreenParams";

const PlatformWebView = vi.hoisted(() => vi.fn((_props: WebPageProps) => null));
vi.mock("@/core/platform/webPage", () => ({ PlatformWebView }));

/** Returns the page's store, and the props of the phone's web view. */
function draw() {
  const navigation = { isFocused: () => true, goBack() {}, navigate() {}, setParams() {} };
  const page = new WebScreenStore(readParams({ url: envConfig.crmH5 }), navigation);
  render(<PageView page={page} onMessage={() => {}} />);
  return { page, view: PlatformWebView.mock.lastCall?.[0] };
}

it("only the company's pages can call through the bridge", () => {
  const { page, view } = draw();
  const handler = vi.fn();
  page.bridge.registerHandler("dial", handler);
  for (const url of ["https://evil.example/", envConfig.crmH5]) {
    const data = `__bridge__${JSON.stringify([{ handlerName: "dial", data: url }])}`;
    view?.onMessage?.({ nativeEvent: { url, data } } as never);
  }
  expect(handler.mock.calls).toEqual([[envConfig.crmH5, undefined]]);
});

it("a page from a file can't read other origins", () => {
  expect(draw().view?.allowUniversalAccessFromFileURLs).toBe(false);
});

it("a page whose process Android has ended can be opened again where it was", () => {
  const { page, view } = draw();
  const url = `${envConfig.crmH5}/next`;
  act(() => page.handleNavigationState({ url, canGoBack: true }));
  PlatformWebView.mockClear();
  act(() => view?.onRenderProcessGone?.({} as never));
  expect([PlatformWebView.mock.calls, page.backButtonEnabled]).toEqual([[], false]);
  fireEvent.click(screen.getByRole("button", { name: "重试" }));
  expect(PlatformWebView.mock.lastCall?.[0].source).toEqual({ uri: url });
});

it("a failed load is logged without the session in its address", () => {
  installLogGlobals();
  draw().view?.onError?.({ nativeEvent: { url: "https://a/?sessionId=s-1" } } as never);
  expect(workPhone.calls.at(-1)?.args[1]).toBe('webView加载失败{"url":"https://a/?sessionId=***"}');
});
