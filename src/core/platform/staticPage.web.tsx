import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";

interface StaticPageProps {
  html: string;
  style?: StyleProp<ViewStyle>;
}

export function StaticPage({ html, style }: StaticPageProps) {
  return (
    <View style={style}>
      <iframe srcDoc={html} sandbox="" title="图片" style={StyleSheet.flatten(styles.frame)} />
    </View>
  );
}

const styles = StyleSheet.create({ frame: { flex: 1, width: "100%", borderWidth: 0 } });
