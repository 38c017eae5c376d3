import { observer } from "mobx-react-lite";
import { StyleSheet, View } from "react-native";
import type { WebViewMessageEvent } from "react-native-webview";
import { EmptyView } from "@/component/list/EmptyView";
import { Log2File } from "@/core/log/recorder";
import { sanitizeLogValue } from "@/core/log/redact";
import { historyScript } from "./pageScripts";
import type { WebScreenStore } from "./WebScreenStore";
import { WebView } from "./WebView";

interface PageViewProps {
  page: WebScreenStore;
  onMessage: (event: WebViewMessageEvent) => void;
}

/** The web page itself, with whatever a page in a browser may use. */
export const PageView = observer(({ page, onMessage }: PageViewProps) => {
  const failure = (
    <View style={[StyleSheet.absoluteFill, styles.error]}>
      <EmptyView emptyViewType="ERROR" containReload onReloadHandler={page.updateHandler} />
    </View>
  );
  if (page.isGone) return failure;
  return (
    <WebView
      bridge={page.bridge}
      acceptsCalls={page.isCompanyMessage}
      source={page.source}
      injectedJavaScript={historyScript}
      onMessage={onMessage}
      onNavigationStateChange={page.handleNavigationState}
      onError={({ nativeEvent }) =>
        Log2File(`webView加载失败${JSON.stringify(sanitizeLogValue(nativeEvent))}`)
      }
      onRenderProcessGone={page.rendererGone}
      renderError={() => failure}
      startInLoadingState
      javaScriptEnabled
      domStorageEnabled
      allowFileAccess
      allowUniversalAccessFromFileURLs={false}
      mixedContentMode="always"
      mediaPlaybackRequiresUserAction={false}
      allowsInlineMediaPlayback={page.params.type === "mallShop"}
      androidLayerType="hardware"
      scalesPageToFit
      automaticallyAdjustContentInsets
      style={styles.page}
    />
  );
});

const styles = StyleSheet.create({
  /** Android's web view can bring the app down while it moves unless it is a little transparent. */
  page: { flex: 1, overflow: "hidden", opacity: 0.99 },
  error: { backgroundColor: "#fff" },
});
