/*
 * Draws a contact as a row with its avatar, name, an optional line and buttons for what can be
 * done with it. contactLine decides on the text and on whether the row may be bound or swiped, and
 * useRowSwipe supplies the swipe handling. Presses on the row go through unlessSwiped; the
 * colleague action behind it calls close instead. The Swipeable is put around the row only if
 * there is an action and the contact allows it.
 */
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import Swipeable from "react-native-gesture-handler/Swipeable";
import { QuickButton } from "@/component/button/QuickButton";
import { ContactAvatar } from "@/component/ContactAvatar";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { callPhoneNumber } from "@/core/links/callPhoneNumber";
import { openWeChat } from "@/core/links/wxAccount";
import { useNativeDriver } from "@/core/platform/animation";
import type { IdentityKind } from "@/session/api/bff/friends";
import type { ContactIdentity } from "../identity/contactIdentity";
import { PillButton } from "../PillButton";
import type { ColleagueAction } from "./ColleagueDecisions";
import type { SwipeHandle } from "./CustomersTabStore";
import { contactLine } from "./contactLine";
import { useRowSwipe } from "./useRowSwipe";

interface WxFriendListItemProps {
  item: ContactIdentity;
  /** The identity kind of the section; without one, the contact's own is used. */
  identityKind?: IdentityKind | undefined;
  /** Without it the row can't be swiped. */
  colleagueAction?: ColleagueAction | undefined;
  /**
   * While true, the action is disabled and shows a spinner in place of its text, which prevents a
   * second submit from this row.
   */
  colleagueSubmitting?: boolean;
  onPress(): void;
  onPressBind(): void;
  onPressColleagueAction(action: ColleagueAction): void;
  onSwipeableOpen(swipe: SwipeHandle): void;
}

/**
 * The short text is what the button shows; the longer name is read out by screen readers and says
 * whom the action is about.
 */
const ACTIONS = {
  MARK: { text: "标记同事", name: "标记该好友为同事", color: theme.color.accent },
  CANCEL: { text: "取消同事", name: "取消该好友的同事标记", color: theme.color.danger },
};

/** A friend or a group in the customers tab. */
export function WxFriendListItem({ item, colleagueAction, ...props }: WxFriendListItemProps) {
  const { wxAccount, mobile } = item;
  // The section's kind goes before the contact's own. If neither is set, the contact is treated as
  // an ordinary friend.
  const { line, canBind, canSwipe } = contactLine(item, props.identityKind ?? item.identityKind);
  // Called for rows that can't be swiped too, because a hook has to run before the early return
  // below.
  const { swipeableProps, unlessSwiped, close } = useRowSwipe(
    item.wxContactId,
    props.onSwipeableOpen,
  );

  // A contact without a line gets no second Text at all, so no gap is left below the name and it
  // stays centred.
  const row = (
    <View style={styles.row}>
      <Pressable
        role="button"
        style={({ pressed }) => [styles.contact, pressed && styles.pressed]}
        onPress={unlessSwiped(props.onPress)}
      >
        <ContactAvatar uri={item.avatar} size={44} />
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.name}>
            {item.name}
          </Text>
          {line ? (
            <Text numberOfLines={1} style={styles.line}>
              {line}
            </Text>
          ) : null}
        </View>
      </Pressable>
      {wxAccount ? (
        <QuickButton kind="wechat" onPress={unlessSwiped(() => openWeChat(wxAccount))} />
      ) : null}
      {mobile ? (
        <QuickButton kind="call" onPress={unlessSwiped(() => callPhoneNumber(mobile))} />
      ) : null}
      {canBind && <PillButton text="绑定" onPress={unlessSwiped(props.onPressBind)} />}
    </View>
  );
  // Both conditions count: the caller may offer an action for a supplier or peer, yet without a
  // colleague mark canSwipe is false for them. React mounts the row anew when it changes between
  // plain and swipeable, as its parent is then a different one.
  if (!colleagueAction || !canSwipe) return row;

  const { text, name, color } = ACTIONS[colleagueAction];
  const action = (
    <Pressable
      role="button"
      aria-label={name}
      disabled={props.colleagueSubmitting}
      style={[styles.action, { backgroundColor: color }]}
      onPress={() => {
        // The row is closed first, so it doesn't stay open while the action is being handled.
        close();
        props.onPressColleagueAction(colleagueAction);
      }}
    >
      {props.colleagueSubmitting ? (
        <ActivityIndicator size="small" color={theme.color.textOnAccent} />
      ) : (
        <Text style={styles.actionText}>{text}</Text>
      )}
    </Pressable>
  );
  // With a friction of 2 the row moves half as far as the finger, so 192 points of drag uncover
  // the 96 of the action. Without overshoot it can't be pulled further. The props set here win
  // over those of the same name in swipeableProps.
  return (
    <Swipeable
      {...swipeableProps}
      friction={2}
      overshootRight={false}
      useNativeAnimations={useNativeDriver}
      renderRightActions={() => action}
    >
      {row}
    </Swipeable>
  );
}

/**
 * The row needs its opaque background, since the action lies behind it. The contact stretches to
 * the full height to be pressable everywhere, and its flex lets a long name be cut off instead of
 * pushing the buttons out.
 */
const styles = StyleSheet.create({
  row: {
    height: 66,
    paddingRight: theme.space.m,
    flexDirection: "row",
    alignItems: "center",
    backgroundColor: theme.color.surface,
  },
  contact: {
    flex: 1,
    alignSelf: "stretch",
    paddingLeft: theme.space.l,
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.m,
  },
  pressed: { opacity: 0.6 },
  texts: { flex: 1, gap: theme.space.xs },
  name: { fontSize: theme.font.base, color: theme.color.text },
  line: { fontSize: theme.font.caption, color: theme.color.textHint },
  action: { width: 96, alignItems: "center", justifyContent: "center" },
  actionText: { fontSize: 15, color: theme.color.textOnAccent },
});
