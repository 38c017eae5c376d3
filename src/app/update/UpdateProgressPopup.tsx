/*
 * Draws a centred box with the download's percentage over the whole area. It holds no state: each
 * new number comes in as `progress`.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";

/** Says how far the download is. The app stays usable under it: a package can take minutes. */
export function UpdateProgressPopup({ progress }: { progress: number }) {
  return (
    <View style={[StyleSheet.absoluteFill, styles.area]}>
      <View style={styles.box} role="progressbar" aria-label="正在下载最新安装包">
        <Text style={styles.text}>{`正在下载最新安装包... ${progress}%`}</Text>
      </View>
    </View>
  );
}

/**
 * `pointerEvents: "none"` lets touches through to the app beneath; without it this layer, which
 * fills the area, would catch them.
 */
const styles = StyleSheet.create({
  area: { alignItems: "center", justifyContent: "center", pointerEvents: "none" },
  box: {
    width: 280,
    height: 80,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.surface,
    boxShadow: "0 4px 24px #00000033",
  },
  text: { fontSize: theme.font.body, color: theme.color.text },
});
