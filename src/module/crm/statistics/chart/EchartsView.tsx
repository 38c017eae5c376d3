import { useEffect, useRef, useState } from "react";
import {
  ActivityIndicator,
  Pressable,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useLazyPart } from "@/component/useLazyPart";
import type { ChartHandle } from "@/core/platform/chartDocument";

interface EchartsViewProps {
  /**
   * In the chart library's format. Sent as JSON, so a formatter can't be a function, only a
   * string such as "{b}: {c}".
   */
  option: object;
  /** What the chart shows, for a screen reader. */
  label: string;
  style?: StyleProp<ViewStyle>;
}

const DEFAULT_HEIGHT = 200;

const loadPage = () => import("@/core/platform/chartPage").then((file) => file.ChartPage);

/** One chart. A new option replaces the previous one completely. */
export function EchartsView({ option, label, style }: EchartsViewProps) {
  const [hasFailed, setFailed] = useState(false);
  const ChartPage = useLazyPart(loadPage, !hasFailed, () => setFailed(true));
  const { webRef, onload, unload, isLoaded } = useChartOption(option);
  const onGone = () => {
    unload();
    setFailed(true);
  };
  const height = StyleSheet.flatten(style)?.height;
  return (
    <View style={[styles.area, style]}>
      {ChartPage && !hasFailed && (
        <ChartPage
          webRef={webRef}
          onload={onload}
          onGone={onGone}
          label={label}
          minHeight={typeof height === "number" ? height : DEFAULT_HEIGHT}
        />
      )}
      {hasFailed ? (
        <Pressable role="button" style={styles.cover} onPress={() => setFailed(false)}>
          <Text style={styles.failure}>{"图表加载失败\n点击重新加载"}</Text>
        </Pressable>
      ) : (
        !isLoaded && (
          <View style={styles.cover}>
            <ActivityIndicator color={theme.color.textHint} accessibilityLabel="图表加载中" />
          </View>
        )
      )}
    </View>
  );
}

/** A message sent before the page loads is lost, so each change and each load sends the option. */
function useChartOption(option: object) {
  const webRef = useRef<ChartHandle>(null);
  const [loads, setLoads] = useState(0);
  const message = JSON.stringify(option);
  useEffect(() => {
    if (loads > 0) webRef.current?.postMessage(message);
  }, [message, loads]);
  return {
    webRef,
    onload: () => setLoads((count) => count + 1),
    unload: () => setLoads(0),
    isLoaded: loads > 0,
  };
}

const styles = StyleSheet.create({
  area: { height: DEFAULT_HEIGHT },
  cover: { ...StyleSheet.absoluteFill, alignItems: "center", justifyContent: "center" },
  failure: { fontSize: theme.font.caption, color: theme.color.textHint, textAlign: "center" },
});
