/*
 * Shows a customer's preferences as one card, with a title and a row of labels for each group.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { LabelCard, Labels } from "@/module/tags/LabelCard";
import { groupPreferenceTags } from "@/module/tags/preferenceTags";

export function PreferenceSection({ preference }: { preference: unknown }) {
  // The preference comes in as unknown, so this component reads no field of it and relies on the
  // groups alone. If there are none, the whole card is left out, title included.
  const groups = groupPreferenceTags(preference);
  if (groups.length === 0) return null;
  return (
    <LabelCard title="拿货偏好" aside="订单优先 · 系统归纳">
      {groups.map(({ dim, title, tags }) => (
        <View key={dim} style={styles.group}>
          <Text style={styles.title}>{title}</Text>
          <Labels tone="preference" names={tags.map(({ tag }) => tag)} />
        </View>
      ))}
    </LabelCard>
  );
}

const styles = StyleSheet.create({
  group: { gap: 6 },
  title: { fontSize: theme.font.caption, color: theme.color.textSecondary },
});
