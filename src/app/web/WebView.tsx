import { useMemo } from "react";
import type { WebViewMessageEvent } from "react-native-webview";
import type { WebPageProps } from "@/core/platform/types";
import { PlatformWebView } from "@/core/platform/webPage";
import type { JSBridge } from "./JSBridge";

interface WebViewProps extends Omit<WebPageProps, "ref"> {
  bridge?: JSBridge;
  /** Decides whose calls reach the bridge; by default everybody's. */
  acceptsCalls?: (event: WebViewMessageEvent) => boolean;
}

/** A web view whose page can talk to a screen: by plain messages, and through the bridge. */
export function WebView(props: WebViewProps) {
  const { bridge, acceptsCalls, onMessage, ...settings } = props;
  const { injectedJavaScriptBeforeContentLoaded: own = "" } = settings;
  const script = useMemo(() => `${own}; ${bridge ? bridge.injectJS : ";"} true;`, [own, bridge]);
  const receive = (event: WebViewMessageEvent) => {
    onMessage?.(event);
    const text = event.nativeEvent.data;
    if (text && (acceptsCalls?.(event) ?? true)) bridge?.handleWebViewMessage(text);
  };
  return (
    <PlatformWebView
      {...settings}
      ref={bridge?.webRef}
      injectedJavaScriptBeforeContentLoaded={script}
      onMessage={receive}
    />
  );
}
