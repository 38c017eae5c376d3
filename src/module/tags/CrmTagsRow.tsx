/*
 * Draws a contact's tags as one pressable line. The store's state is first turned into words, then
 * the same state decides whether a press loads again, opens the editor or does nothing. The button
 * sits inside PressStop, so that its presses stay out of the card around it even when it is
 * disabled.
 */
import { observer } from "mobx-react-lite";
import { Pressable, StyleSheet, View } from "react-native";
import { PressStop } from "@/component/button/PressStop";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { CrmTagsStore } from "./CrmTagsStore";
import { tagSummary } from "./tagSummary";

function wordsOf({ errorText, tags, isUnread, canEdit, isDemo }: CrmTagsStore) {
  // Comes first because tags can still be held after an error, as when opening the editor fails.
  if (errorText) return { summary: "读取失败", action: "重试", name: "重试读取客户标签" };
  const verb = tags.length > 0 ? "修改" : "添加";
  const readOnly = isDemo ? "演示只读" : "只读";
  // The two parts stay apart so that a narrow line shortens the names and keeps the count: three
  // tags can give two names and "+1".
  const { names, others } = tagSummary(tags);
  return {
    summary: isUnread ? "读取中…" : names || "暂无",
    others,
    action: canEdit ? verb : readOnly,
    name: `${verb}客户标签`,
  };
}

/** The tags as one line of a task card. */
export const CrmTagsRow = observer(({ store }: { store: CrmTagsStore }) => {
  const { summary, others, action, name } = wordsOf(store);
  // A failed load leaves no right to edit, yet the row must stay pressable for the retry.
  const isOff = !store.errorText && !store.canEdit;
  return (
    <PressStop>
      <Pressable
        role="button"
        aria-label={name}
        disabled={isOff}
        style={({ pressed }) => [styles.row, pressed && styles.pressed]}
        onPress={store.errorText ? store.load : store.openEditor}
      >
        <Text style={styles.label}>客户标签</Text>
        <View style={styles.summary}>
          <Text numberOfLines={1} style={[styles.tags, styles.names]}>
            {summary}
          </Text>
          {Boolean(others) && <Text style={styles.tags}>{others}</Text>}
        </View>
        <Text style={[styles.action, isOff && styles.label]}>{action}</Text>
      </Pressable>
    </PressStop>
  );
});

const { color, font, space, touch } = theme;

const styles = StyleSheet.create({
  row: { minHeight: touch, flexDirection: "row", alignItems: "center", gap: space.s },
  pressed: { opacity: 0.5 },
  label: { fontSize: font.subhead, color: color.textSecondary },
  summary: { flex: 1, flexDirection: "row" },
  tags: { flexShrink: 0, fontSize: font.subhead, color: color.text },
  names: { flexShrink: 1 },
  action: { fontSize: font.subhead, color: color.accent },
});
