import library from "echarts/dist/echarts.common.min.js";
import { useImperativeHandle, useMemo, useRef } from "react";
import { StyleSheet } from "react-native";
import { WebView } from "react-native-webview";
import { type ChartPageProps, chartDocument } from "./chartDocument";

/** Contains the whole chart library: load this file with `import()`. */
export function ChartPage({ webRef, onload, onGone, minHeight, label }: ChartPageProps) {
  const view = useRef<WebView>(null);
  useImperativeHandle(webRef, () => ({ postMessage: (text) => view.current?.postMessage(text) }));
  const source = useMemo(() => ({ html: chartDocument(library, minHeight) }), [minHeight]);
  return (
    <WebView
      ref={view}
      source={source}
      accessibilityLabel={label}
      style={styles.view}
      onLoad={onload}
      onRenderProcessGone={onGone}
      scrollEnabled={false}
      androidLayerType="software"
      domStorageEnabled={false}
      allowFileAccess={false}
      originWhitelist={["about:blank"]}
    />
  );
}

// An opaque web view can crash Android's renderer while its screen slides.
const styles = StyleSheet.create({ view: { opacity: 0.99, backgroundColor: "transparent" } });
