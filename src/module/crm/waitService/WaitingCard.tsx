import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { Icon } from "@/component/Icon";
import { AudioPlayback } from "@/component/player/AudioPlayback";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import { waitServicePanelEnum } from "@/session/enums/formalCustomer";
import { CardFrame, CardName, Columns, deviceShare, Field, shortDate } from "../widgets/cardParts";
import { TagsView } from "../widgets/TagsView";
import type { WaitingRow } from "./api";
import { navToClientFollow, scanShopCode } from "./followUp";
import type { ReviewSheetStore } from "./ReviewSheetStore";
import type { WaitServiceListStore } from "./WaitServiceListStore";

const { waitFollow, waitHandover, valid, served } = waitServicePanelEnum;

/** Days without use after which a customer counts as inactive. */
const INACTIVE_AFTER = 30;

interface WaitingCardProps {
  item: WaitingRow;
  store: WaitServiceListStore;
  review: ReviewSheetStore;
}

export const WaitingCard = observer(function WaitingCard(props: WaitingCardProps) {
  const { item, store } = props;
  const { inactiveDays = 0 } = item;
  const address = store.tabState === waitFollow && item.addressList[0]?.detailAddress;
  const showsService = store.tabState === waitFollow || store.tabState === served;
  return (
    <CardFrame>
      <View style={styles.head}>
        <CardName name={item.name} />
        {inactiveDays > INACTIVE_AFTER && <Text style={styles.inactive}>失活{inactiveDays}天</Text>}
      </View>
      {address ? <Text style={styles.address}>{address}</Text> : null}
      <TagsView data={item} />
      <Columns
        left={
          <>
            <Field label="30天活跃设备数">{deviceShare(item)}</Field>
            <Field label="上次登录">{shortDate(item.lastLoginTime)}</Field>
            {showsService && <Field label="跟进人">{item.serveStaffName}</Field>}
          </>
        }
        right={
          <>
            <Field label="归属人">{item.belongStaffName}</Field>
            <Field label="上次使用">{shortDate(item.lastUseTime)}</Field>
            {showsService && <Field label="跟进时间">{shortDate(item.serveDate)}</Field>}
          </>
        }
      />
      <Bottom {...props} />
    </CardFrame>
  );
});

const Bottom = observer(function Bottom({ item, store, review }: WaitingCardProps) {
  const { serveContent, nextServeDate } = item;
  const isToJoin = store.tabState === waitHandover;
  if (store.tabState === valid) {
    return (
      <>
        {serveContent ? <Text style={styles.content}>复查内容：{serveContent}</Text> : null}
        <ActionBar
          title="输入复查内容"
          disabled={review.writes.of(item.id).running}
          onPress={() => review.open(item)}
        />
      </>
    );
  }
  if (isToJoin && item.canScanCode) {
    return <ActionBar title="扫码跟进" icon="scan" onPress={() => scanShopCode(item)} />;
  }
  return (
    <>
      {store.tabState === served && (
        <AudioPlayback data={item} onPlayAudioClick={() => store.openPlayer(item.id)} />
      )}
      {serveContent ? <Text style={styles.content}>{serveContent}</Text> : null}
      <ActionBar title="新增跟进" onPress={() => navToClientFollow({ item, isToJoin })}>
        {nextServeDate && !isToJoin ? (
          <Field label="预约跟进时间">{shortDate(nextServeDate)}</Field>
        ) : null}
      </ActionBar>
    </>
  );
});

interface ActionBarProps {
  title: string;
  icon?: "scan";
  disabled?: boolean;
  onPress: () => void;
  /** Stands at the left. */
  children?: ReactNode;
}

const ActionBar = ({ title, icon, disabled, onPress, children }: ActionBarProps) => (
  <View style={styles.bar}>
    <View>{children}</View>
    <Pressable
      role="button"
      disabled={disabled}
      style={({ pressed }) => [styles.action, (pressed || disabled) && styles.faint]}
      onPress={onPress}
    >
      {icon && <Icon name={icon} color={colors.clientActive} />}
      <Text style={styles.actionText}>{title}</Text>
    </Pressable>
  </View>
);

const styles = StyleSheet.create({
  head: { flexDirection: "row", alignItems: "center", gap: 8 },
  inactive: {
    paddingHorizontal: 5,
    borderRadius: 3,
    fontSize: 11,
    lineHeight: 17,
    color: colors.fontLabel,
    backgroundColor: colors.bg,
  },
  address: { fontSize: 12, color: colors.fontInactiveDark },
  content: { fontSize: 13, lineHeight: 20, color: colors.fontLabel },
  /** Takes the place of the card's own padding below. */
  bar: {
    marginBottom: -12,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: theme.color.line,
  },
  action: {
    height: theme.touch,
    paddingLeft: 24,
    flexDirection: "row",
    alignItems: "center",
    gap: 4,
  },
  faint: { opacity: 0.5 },
  actionText: { fontSize: 14, color: colors.clientActive },
});
