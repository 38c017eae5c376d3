import type { StyleProp, ViewStyle } from "react-native";
import { WebView } from "react-native-webview";

interface StaticPageProps {
  html: string;
  style?: StyleProp<ViewStyle>;
}

/** A scrolling page that only shows something: it runs no scripts and reaches no files. */
export function StaticPage({ html, style }: StaticPageProps) {
  return (
    <WebView
      source={{ html }}
      style={style}
      javaScriptEnabled={false}
      domStorageEnabled={false}
      allowFileAccess={false}
      originWhitelist={["about:blank"]}
    />
  );
}
