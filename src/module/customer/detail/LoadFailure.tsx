/*
 * Fills the detail screen when the record couldn't be loaded, says that this doesn't mean the
 * contact is unbound, and offers another try through onRetry.
 */
import { StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";

export const LoadFailure = ({ onRetry }: { onRetry: () => void }) => (
  <View style={styles.failure}>
    <Text role="heading" style={styles.title}>
      好友资料加载失败
    </Text>
    <Text style={styles.hint}>当前资料没有通过校验或网络暂不可用，不会按“未绑定客户”展示。</Text>
    <Button
      look="filled"
      text="重新加载"
      style={styles.retry}
      textStyle={styles.retryText}
      onPress={onRetry}
    />
  </View>
);

const { color, font, space } = theme;

/**
 * The bottom padding of 120 takes part in the centring, so the block sits 60 above the middle of
 * its space.
 */
const styles = StyleSheet.create({
  failure: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    gap: space.m,
    paddingHorizontal: 48,
    paddingBottom: 120,
  },
  title: { fontSize: font.heading, fontWeight: "700", color: color.text },
  hint: { textAlign: "center", fontSize: font.body, lineHeight: 22, color: color.textSecondary },
  retry: { marginTop: space.m, paddingHorizontal: 36 },
  retryText: { fontWeight: "700" },
});
