import { WebView } from "react-native-webview";
import type { StaticPageProps } from "./types";

/** A scrolling page that only shows something: it runs no scripts and reaches no files. */
export function StaticPage({ html, style, onGone }: StaticPageProps) {
  return (
    <WebView
      source={{ html }}
      style={style}
      onRenderProcessGone={onGone}
      javaScriptEnabled={false}
      domStorageEnabled={false}
      allowFileAccess={false}
      originWhitelist={["about:blank"]}
    />
  );
}
