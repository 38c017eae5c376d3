/*
 * Shows one contact's tags as a card whose corner and contents follow the store. The card and its
 * contents are separate observers, so each re-renders for the fields that it reads itself. Edit
 * and retry hand the store's methods over directly, which works because the store binds them.
 */
import { observer } from "mobx-react-lite";
import { Pressable, StyleSheet } from "react-native";
import { reach } from "@/component/reach";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { CrmTagsStore } from "./CrmTagsStore";
import { LabelCard, Labels, NoLabels } from "./LabelCard";

type Props = { store: CrmTagsStore };

/** The tags on the friend detail. */
export const CrmTagsCard = observer(({ store, compact }: Props & { compact: boolean }) => {
  const note = store.isDemo ? "演示只读" : "人工维护";
  return (
    <LabelCard
      title="Lunoa标签"
      aside={store.canEdit ? <EditButton store={store} /> : note}
      style={compact && styles.compact}
    >
      <Content store={store} />
    </LabelCard>
  );
});

const EditButton = ({ store }: Props) => (
  <Pressable role="button" style={reach(12, 16)} onPress={store.openEditor}>
    <Text style={styles.edit}>编辑</Text>
  </Pressable>
);

const Content = observer(({ store }: Props) => {
  // The order matters: the tags are also empty before the first answer and after a failed load, so
  // the text for no tags must come last.
  if (store.isUnread) return <NoLabels text="正在读取标签…" />;
  if (store.errorText) {
    return (
      <Pressable role="button" style={reach(9)} onPress={store.load}>
        <Text style={styles.error}>{`${store.errorText} · 重试`}</Text>
      </Pressable>
    );
  }
  if (store.tags.length === 0) return <NoLabels text="暂无Lunoa标签" />;
  return <Labels tone="crm" names={store.tags.map(({ name }) => name)} />;
});

const { color, font, space } = theme;

const styles = StyleSheet.create({
  compact: { gap: space.s, marginBottom: space.m, padding: space.m, backgroundColor: color.inset },
  edit: { fontSize: font.body, lineHeight: 20, fontWeight: "700", color: color.accent },
  error: { fontSize: font.subhead, lineHeight: 26, color: color.danger },
});
