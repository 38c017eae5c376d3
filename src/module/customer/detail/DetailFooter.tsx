/*
 * Draws the bar of actions at the foot of the contact detail: copying the account, opening the
 * chat record and binding a customer. The contact's policy and the build decide which buttons
 * exist, and whether the record has loaded decides if they can be pressed. A partner build leaves
 * out the first two, whatever the policy says.
 */
import type { ReactElement } from "react";
import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { copyWxAccount } from "@/core/links/wxAccount";
import bind from "@/resource/contacts/ic_footer_bind.png";
import chatRecord from "@/resource/contacts/ic_footer_chat_record.png";
import copy from "@/resource/contacts/ic_footer_copy_wx.png";
import { isPelmarPartnerBuild } from "@/session/api/partner";
import { openBinding, openChat } from "./contactActions";
import type { ContactView } from "./contactView";
import { EditBindIcon } from "./icons";

/**
 * Hidden from screen readers, because the label beside it already names the action.
 */
const picture = (source: ImageSourcePropType) => (
  <Image aria-hidden source={source} style={styles.icon} />
);

interface DetailFooterProps {
  view: ContactView;
  hasPelmarCustomer: boolean;
}

export function DetailFooter({ view, hasPelmarCustomer }: DetailFooterProps) {
  const { policy, friend } = view;
  // Either source is enough. Label, icon and the view handed to openBinding all use this value
  // instead of view.bound, so a contact bound only through hasPelmarCustomer is offered a change
  // of binding and not a first one.
  const bound = view.bound || hasPelmarCustomer;
  // The loading toast doesn't block presses, and without the record a button would have to guess.
  const disabled = view.detail === null;
  return (
    <View style={styles.footer}>
      {policy.allowWxAccountAction && !isPelmarPartnerBuild && (
        <FooterButton
          label="复制微信号"
          icon={picture(copy)}
          disabled={disabled}
          onPress={() => copyWxAccount(friend.wxAccount)}
        />
      )}
      {!isPelmarPartnerBuild && (
        <FooterButton
          label="查看聊天记录"
          icon={picture(chatRecord)}
          disabled={disabled}
          onPress={() => openChat(view)}
        />
      )}
      {policy.allowBindAction && (
        <FooterButton
          label={bound ? "修改绑定" : "绑定系统客户"}
          icon={bound ? <EditBindIcon size={24} /> : picture(bind)}
          disabled={disabled}
          onPress={() => openBinding({ ...view, bound })}
        />
      )}
    </View>
  );
}

interface FooterButtonProps {
  label: string;
  icon: ReactElement;
  disabled: boolean;
  onPress: () => void;
}

/**
 * Looks the same while pressed and while disabled, but a disabled Pressable doesn't call onPress.
 */
const FooterButton = ({ label, icon, disabled, onPress }: FooterButtonProps) => (
  <Pressable
    role="button"
    disabled={disabled}
    style={({ pressed }) => [styles.button, (pressed || disabled) && styles.dimmed]}
    onPress={onPress}
  >
    {icon}
    <Text style={styles.label}>{label}</Text>
  </Pressable>
);

/**
 * Through flex: 1 the buttons share the width equally: three take a third each, and a single one
 * fills the row.
 */
const styles = StyleSheet.create({
  footer: {
    flexDirection: "row",
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: theme.color.line,
    backgroundColor: theme.color.surface,
  },
  button: { flex: 1, height: 64, alignItems: "center", justifyContent: "center", gap: 4 },
  dimmed: { opacity: 0.4 },
  icon: { width: 24, height: 24 },
  label: { fontSize: theme.font.caption, color: theme.color.text },
});
