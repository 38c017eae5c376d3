/*
 * Draws the top of a card: avatar, name and up to two tags, then the quick actions for reaching
 * the customer. Everything comes ready in the view's `header`, and a missing or empty value
 * removes the element that depends on it. Avatar and name lead to the same friend screen, while
 * the quick actions share `QuickAction`, which puts an icon into a `RenkaCardAction`. None of the
 * parts keeps state of its own.
 */
import { Image, Pressable, StyleSheet, View } from "react-native";
import { ContactAvatar } from "@/component/ContactAvatar";
import { Icon } from "@/component/Icon";
import { reach } from "@/component/reach";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { callPhoneNumber } from "@/core/links/callPhoneNumber";
import { openWeChat } from "@/core/links/wxAccount";
import { NavigationService } from "@/core/navigation/NavigationService";
import { WX_FRIEND_DETAIL_SCREEN } from "@/core/navigation/routeNames";
import callIcon from "@/resource/contacts/ic_quick_call.png";
import wechatIcon from "@/resource/contacts/ic_quick_wechat.png";
import { searchInWechat } from "./cardActions";
import type { CardView } from "./describeCard";
import { look } from "./look";
import { RenkaCardAction } from "./RenkaCardAction";

/** Who the task is about, and the quick ways to reach them. */
export function CardHeader({ header }: Pick<CardView, "header">) {
  const { name, detailId, search, wxAccount, mobile, tags } = header;
  // Without an id there is nowhere to go, so avatar and name are drawn plain instead of as buttons
  // that do nothing.
  const goFriendDetail =
    detailId === undefined
      ? undefined
      : () => NavigationService.navigate(WX_FRIEND_DETAIL_SCREEN, { wxContactId: detailId });
  // The address is also the key, so another picture mounts a new avatar and nothing that the old
  // one held is carried over.
  const avatar = <ContactAvatar key={header.avatar} uri={header.avatar} size={44} />;
  const shownName = (
    <Text numberOfLines={1} style={styles.name}>
      {name}
    </Text>
  );
  // The tag row is drawn only if one of the two tags has text, since an empty row would still add
  // the gap above it. Their places matter: the first has its own red style, so with an empty first
  // tag the second keeps the neutral one. The search button remains even when it can't be used;
  // `reason` then travels along, and a press tells the user why. Search and account share an icon,
  // so the label is what tells them apart for a screen reader.
  return (
    <View style={styles.header}>
      {goFriendDetail ? (
        // Screen readers use the name instead, which does the same.
        <Pressable accessible={false} tabIndex={-1} onPress={goFriendDetail}>
          {avatar}
        </Pressable>
      ) : (
        avatar
      )}
      <View style={styles.person}>
        {goFriendDetail ? (
          <Pressable
            role="button"
            aria-label={`查看${name}的好友资料`}
            style={({ pressed }) => [styles.nameButton, pressed && look.pressed]}
            onPress={goFriendDetail}
          >
            {shownName}
            <Icon name="right" size={14} />
          </Pressable>
        ) : (
          shownName
        )}
        {tags.some(Boolean) && (
          <View style={styles.tags}>
            {tags[0] !== "" && <Text style={[styles.tag, styles.firstTag]}>{tags[0]}</Text>}
            {tags[1] !== "" && <Text style={styles.tag}>{tags[1]}</Text>}
          </View>
        )}
      </View>
      <View style={styles.actions}>
        {search && (
          <QuickAction
            label="复制微信昵称并搜索"
            icon={wechatIcon}
            reason={search.reason}
            onPress={() => searchInWechat(search.name)}
          />
        )}
        {wxAccount !== "" && (
          <QuickAction
            label="打开微信联系客户"
            icon={wechatIcon}
            onPress={() => openWeChat(wxAccount)}
          />
        )}
        {mobile !== "" && (
          <QuickAction
            label="拨打客户电话"
            icon={callIcon}
            onPress={() => callPhoneNumber(mobile)}
          />
        )}
      </View>
    </View>
  );
}

interface QuickActionProps {
  label: string;
  icon: typeof callIcon;
  /**
   * Set when the action can't be used; the label and the press then lead to this explanation.
   */
  reason?: string | undefined;
  onPress: () => void;
}

/**
 * The picture is hidden from screen readers because the label, passed on with the other props,
 * already names the action.
 */
const QuickAction = ({ icon, ...props }: QuickActionProps) => (
  <RenkaCardAction {...props} style={styles.action}>
    <Image aria-hidden source={icon} style={styles.icon} />
  </RenkaCardAction>
);

/**
 * `person` is at least as tall as the 44 point avatar, so a name without tags is centred beside
 * it, while `header` aligns both to the top once tags make the text taller. `nameButton` is as
 * wide as its name, up to the full width, where the name is cut. The tags take no presses
 * themselves and let them through to what lies beneath.
 */
const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "flex-start" },
  person: { flex: 1, minHeight: 44, justifyContent: "center", gap: 4, marginLeft: 10 },
  nameButton: {
    alignSelf: "flex-start",
    maxWidth: "100%",
    flexDirection: "row",
    alignItems: "center",
    ...reach(11),
  },
  name: {
    flexShrink: 1,
    fontSize: theme.font.base,
    lineHeight: 22,
    fontWeight: "700",
    color: theme.color.text,
  },
  tags: { flexDirection: "row", flexWrap: "wrap", gap: 4, pointerEvents: "none" },
  tag: {
    paddingHorizontal: 6,
    borderRadius: theme.radius.s,
    fontSize: 11,
    lineHeight: 18,
    color: theme.color.textSecondary,
    backgroundColor: theme.color.inset,
  },
  firstTag: { color: "#C9302C", backgroundColor: "#FFEEED" },
  actions: { flexDirection: "row", marginRight: -6 },
  action: { width: theme.touch, justifyContent: "center" },
  icon: { width: 32, height: 32 },
});
