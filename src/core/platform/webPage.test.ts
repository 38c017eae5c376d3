/*
 * Checks the phone's page components and document picker without a device. The components are
 * called as plain functions and the returned element is inspected, so nothing is rendered; the
 * native modules are mocked.
 */
import type { ReactElement } from "react";
import { WebView, type WebViewProps } from "react-native-webview";
import { expect, it, vi } from "vitest";
import { pickAudioDocument } from "./documentPicker.ts";
import { StaticPage } from "./staticPage.tsx";
import { PlatformWebView } from "./webPage.tsx";

vi.mock("react-native-webview", () => ({ WebView: () => null }));
/**
 * `vi.mock` is moved above the imports, so its factory can use only variables that are hoisted
 * too.
 */
const getDocumentAsync = vi.hoisted(() => vi.fn());
vi.mock("expo-document-picker", () => ({ getDocumentAsync }));

it("the phone shows a page with just the settings that it is given", () => {
  const settings = { ref: { current: null }, source: { uri: "https://a" }, scalesPageToFit: true };
  const { type, props } = PlatformWebView(settings) as ReactElement;
  // `ref` has to arrive among the props as well, and nothing may be added.
  expect([type, props]).toEqual([WebView, settings]);
});

it("the phone reports when Android has ended a page's process", () => {
  const onGone = vi.fn();
  const { props } = StaticPage({ html: "", onGone }) as ReactElement<WebViewProps>;
  props.onRenderProcessGone?.({} as never);
  expect(onGone).toHaveBeenCalledOnce();
});

it("the phone gives a copy of the picked recording", async () => {
  const picked = { uri: "file:///cache/1.m4a", name: "录音.m4a" };
  // The extra `size` must not come through: `toEqual` would reject it.
  getDocumentAsync.mockResolvedValueOnce({ assets: [{ ...picked, size: 1 }] });
  expect(await pickAudioDocument()).toEqual(picked);
  expect(getDocumentAsync).toHaveBeenCalledWith({ type: "audio/*", copyToCacheDirectory: true });
  // A cancelled choice has null for `assets` and must give undefined, not throw.
  getDocumentAsync.mockResolvedValueOnce({ canceled: true, assets: null });
  expect(await pickAudioDocument()).toBeUndefined();
});
