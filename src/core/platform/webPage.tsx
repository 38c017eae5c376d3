/*
 * Passes the settings on to the native web view, casting just the type of `ref`.
 */
import type { Ref } from "react";
import { WebView } from "react-native-webview";
import type { WebPageProps } from "./types";

export function PlatformWebView({ ref, ...settings }: WebPageProps) {
  return <WebView ref={ref as Ref<WebView>} {...settings} />;
}
