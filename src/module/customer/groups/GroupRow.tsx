/*
 * Draws one row of a group list and opens the group's chat record on a press. The row is memoized
 * on its group object, so a list that keeps its objects doesn't redraw the rows.
 */
import { memo } from "react";
import { Pressable, StyleSheet } from "react-native";
import { Icon } from "@/component/Icon";
import { Image } from "@/component/Image";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import { CHAT_RECORD_MODAL } from "@/core/navigation/routeNames";
import type { RelatedGroup } from "@/session/api/bff/friends";

function openGroupChat({ wxContactId, nickName, avatar }: RelatedGroup): void {
  // A group may come without a contact id. The row stays pressable then, and a toast answers the
  // press, since the chat record is opened by that id.
  if (wxContactId === undefined) {
    toast.show("暂无可查看的群聊记录");
    return;
  }
  NavigationService.navigate(CHAT_RECORD_MODAL, {
    wxContactId,
    nickname: nickName,
    avatar,
    hideCopy: true,
    isGroup: true,
  });
}

/** One related group; a press opens its chat. */
export const GroupRow = memo(({ group }: { group: RelatedGroup }) => (
  <Pressable
    role="button"
    aria-label={group.nickName || "群聊"}
    style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    onPress={() => openGroupChat(group)}
  >
    <Image aria-hidden source={group.avatar} style={styles.avatar} />
    <Text numberOfLines={1} style={styles.name}>
      {group.nickName}
    </Text>
    <Icon name="right" />
  </Pressable>
));

/**
 * The name takes the free width, which keeps the arrow at the right edge and makes a long name cut
 * off after one line.
 */
const styles = StyleSheet.create({
  row: {
    height: 64,
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.m,
    paddingHorizontal: theme.space.l,
  },
  pressed: { backgroundColor: theme.color.pressed },
  avatar: { width: 40, height: 40, borderRadius: 20 },
  name: { flex: 1, fontSize: 15, color: theme.color.text },
});
