/*
 * Shows the HTML in a frame that fills a View, which takes the caller's style.
 */
import { StyleSheet, View } from "react-native";
import type { StaticPageProps } from "./types";

export function StaticPage({ html, style }: StaticPageProps) {
  return (
    <View style={style}>
      <iframe srcDoc={html} sandbox="" title="图片" style={StyleSheet.flatten(styles.frame)} />
    </View>
  );
}

const styles = StyleSheet.create({ frame: { flex: 1, width: "100%", borderWidth: 0 } });
