/*
 * Draws one contact with its avatar, name and last follow-up, and outside the bind sheet also its
 * controls and tags. The page mode and the current tab together decide which record the WeChat
 * details and the date are taken from, and which controls appear. The card keeps no state: it
 * derives everything from its props at each render and reports presses through the callbacks.
 */
import { Image, StyleSheet, View } from "react-native";
import { CopyBtn } from "@/component/button/CopyBtn";
import { QuickButton } from "@/component/button/QuickButton";
import { ContactAvatar } from "@/component/ContactAvatar";
import { TagDisplay } from "@/component/label/TagDisplay";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { formatUtils } from "@/core/date/format";
import { getIntentionImgSource } from "@/core/look/intentionBadge";
import { CallManager } from "@/module/calls/callManager";
import { ETabType } from "@/session/enums/contacts";
import { PillButton } from "../PillButton";
import type { WxContact } from "./wxContact";

export enum EPageMode {
  BIND_WX = "bindWx",
  TASK = "task",
  CONTACTS = "contacts",
}

interface WeChatContactsCardProps {
  contact: WxContact;
  pageMode?: EPageMode;
  currentTabKey?: ETabType;
  /**
   * Reached only through the button 关联, which needs the tab NoRelated and a mode other than
   * BIND_WX.
   */
  onPressBind?(): void;
  /**
   * Passed on through CallManager.makeCall. A contact without a mobile has no call button, so this
   * is then not used.
   */
  makeCallSuccessCallBack?(): void;
}

/** A WeChat contact of the workbench. In the bind sheet it has no buttons and no tags. */
export function WeChatContactsCard(props: WeChatContactsCardProps) {
  const { contact, pageMode = EPageMode.CONTACTS } = props;
  const { customerInfo, mobile } = contact;
  const isBare = pageMode === EPageMode.BIND_WX;
  const isUnrelated = props.currentTabKey === ETabType.NoRelated;
  // In the bind sheet the contact itself carries the WeChat fields; elsewhere they are nested. The
  // first nested record that exists is taken whole, so a field it lacks is not filled from the
  // other.
  const wx = isBare ? contact : (contact.wxContactInfo ?? contact.wxUserInfo);
  const followDate = customerInfo?.lastFollowDate ?? customerInfo?.lastServeDate;
  // With a last message on 2024-05-01 and a last service on 2024-04-02, the mode CONTACTS shows
  // 24-05-01, but 24-04-02 under the tab NoRelated. TASK shows 24-04-02 under either tab.
  const date = {
    [EPageMode.BIND_WX]: contact.contactDate,
    [EPageMode.TASK]: followDate,
    [EPageMode.CONTACTS]: isUnrelated ? followDate : wx?.lastMessageDate,
  }[pageMode];
  const badge = getIntentionImgSource(customerInfo?.intention);

  // Avatar and name fall back with ||, so an empty text counts as missing and the next source is
  // tried.
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <ContactAvatar uri={wx?.avatar || contact.avatar} size={44} />
        <View style={styles.texts}>
          <View style={styles.nameRow}>
            <Text numberOfLines={1} style={styles.name}>
              {contact.name || contact.nickName || wx?.wxUserName}
            </Text>
            {badge ? <Image source={badge} resizeMode="contain" style={styles.badge} /> : null}
          </View>
          <Text style={styles.date}>
            上次跟进：{date ? formatUtils.dateStr(date, "YY-MM-DD") : "未联系"}
          </Text>
        </View>
        {!isBare && <CopyBtn value={wx?.nickName} iconSize={18} />}
        {!isBare && mobile ? (
          <QuickButton
            kind="call"
            onPress={() => CallManager.makeCall(mobile, () => props.makeCallSuccessCallBack?.())}
          />
        ) : null}
        {!isBare && isUnrelated && <PillButton text="关联" onPress={props.onPressBind} />}
      </View>
      {!isBare && <TagDisplay data={customerInfo?.tags} />}
    </View>
  );
}

/**
 * The name may shrink and the badge may not, so a long name is cut short beside a badge of full
 * width.
 */
const styles = StyleSheet.create({
  card: { paddingVertical: 11, gap: theme.space.s },
  row: { flexDirection: "row", alignItems: "center", gap: theme.space.m },
  texts: { flex: 1, gap: theme.space.xs },
  nameRow: { flexDirection: "row", alignItems: "center", gap: theme.space.xs },
  name: { flexShrink: 1, fontSize: theme.font.base, color: theme.color.text },
  badge: { width: 24, height: 16 },
  date: { fontSize: theme.font.caption, color: theme.color.textHint },
});
