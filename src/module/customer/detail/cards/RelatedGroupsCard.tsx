/*
 * Shows the first groups of a contact, already cut to three by contactView, and a link to the full
 * list if there are more. Without groups the card is left out.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { reach } from "@/component/reach";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { LabelCard } from "@/module/tags/LabelCard";
import { GroupRow } from "../../groups/GroupRow";
import { openRelatedGroups } from "../contactActions";
import type { ContactView } from "../contactView";

export function RelatedGroupsCard({ view }: { view: ContactView }) {
  if (view.groups.length === 0) return null;
  // The link depends on the server's total, not on the rows: a groupTotal of 5 gives three rows
  // and a link that says 5. hasMoreGroups is true only with a total above three, so the number is
  // there whenever the link is.
  const link = view.hasMoreGroups && (
    <Pressable role="button" style={reach(12, 16)} onPress={() => openRelatedGroups(view)}>
      <Text style={styles.link}>{`查看全部（${view.detail?.groupTotal}）`}</Text>
    </Pressable>
  );
  return (
    <LabelCard title="关联群聊" aside={link}>
      <View style={styles.rows}>
        {view.groups.map((group) => (
          <GroupRow key={group.wxUserId} group={group} />
        ))}
      </View>
    </LabelCard>
  );
}

const styles = StyleSheet.create({
  link: { fontSize: theme.font.subhead, lineHeight: 20, color: theme.color.accent },
  /** The rows bring their own margins. */
  rows: { marginHorizontal: -theme.space.l, marginBottom: -theme.space.s },
});
