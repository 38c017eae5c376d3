/*
 * Draws one customer of the arrears list, with a share button, a call button and three figures.
 * The card keeps no state of its own: sharing goes to the parent through onShare, and the parent's
 * shareDisabled sets how that button looks, while a call is started right here. Whether an amount
 * is expanded is kept in its column, so the column's key decides when that is forgotten.
 */
import { memo } from "react";
import { Image, Pressable, StyleSheet, View } from "react-native";
import { QuickButton } from "@/component/button/QuickButton";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { callPhoneNumber } from "@/core/links/callPhoneNumber";
import wechatIcon from "@/resource/contacts/ic_quick_wechat.png";
import { DONE_GREEN, look } from "../card/look";
import { AmountCol } from "./AmountCol";
import type { ArrearsRow } from "./adapters";
import { dialableNumber, lastPaidText } from "./arrearsTexts";

interface ArrearsCardProps {
  item: ArrearsRow;
  onShare(item: ArrearsRow): void;
  /**
   * While true, the share button takes no press and reads 生成中; the call button still works.
   */
  shareDisabled: boolean;
  /**
   * Changing it folds the card's expanded amounts, since it is part of their columns' keys.
   */
  amountDisplayVersion?: number;
}

/**
 * The memo compares each prop by identity, so a new onShare function or a copied item on every
 * parent render would draw the card again.
 */
export const ArrearsCard = memo((props: ArrearsCardProps) => {
  const { item, onShare, shareDisabled, amountDisplayVersion = 0 } = props;
  // Without a number to dial, the call button is left out.
  const number = dialableNumber(item.phone);
  // Only a total above zero shows as 累计欠款. With totalArrears 0 and prepaid 300, the column reads
  // 结余 300 instead.
  const balance =
    item.totalArrears > 0
      ? { label: "累计欠款", value: item.totalArrears }
      : { label: "结余", value: item.prepaid };
  // The list recycles cards: an expanded amount must not carry over to another customer.
  const keyOf = (label: string, value: number) =>
    [item.customerId, amountDisplayVersion, label, value].join("|");

  // For customer 8, version 0 and 500 owed this period, the key is 8|0|本期欠款|500. A change in any
  // part makes React mount a new column, which starts unexpanded. The 天 column needs no key, since
  // it can't expand.
  return (
    <View testID="arrears-card" style={styles.card}>
      <View style={styles.header}>
        <View style={styles.customer}>
          <Text role="heading" numberOfLines={1} style={styles.name}>
            {item.name}
          </Text>
          {item.lastPaidDate !== undefined && (
            <Text numberOfLines={1} style={[look.note, styles.tag]}>
              {lastPaidText(item.lastPaidDate)}
            </Text>
          )}
        </View>
        <Pressable
          role="button"
          disabled={shareDisabled}
          style={({ pressed }) => [styles.share, pressed && look.pressed]}
          onPress={() => onShare(item)}
        >
          <View style={[styles.pill, shareDisabled && styles.greyPill]}>
            <Image
              aria-hidden
              source={wechatIcon}
              style={[styles.icon, shareDisabled && look.faded]}
            />
            <Text style={[styles.shareText, shareDisabled && look.muted]}>
              {shareDisabled ? "生成中" : "分享账单"}
            </Text>
          </View>
        </Pressable>
        {number && <QuickButton kind="call" onPress={() => callPhoneNumber(number)} />}
      </View>
      <View style={[look.divided, styles.amounts]}>
        <AmountCol
          key={keyOf("本期欠款", item.arrears)}
          label="本期欠款"
          value={item.arrears}
          highlight
        />
        <AmountCol key={keyOf(balance.label, balance.value)} {...balance} />
        <AmountCol label="未拿货" value={item.idleDays} unit="天" />
      </View>
    </View>
  );
});

/**
 * The pressable takes its height from theme.touch and centres the 32-high pill in it, so the press
 * area doesn't depend on the pill's height.
 */
const styles = StyleSheet.create({
  card: {
    marginHorizontal: theme.space.m,
    marginBottom: theme.space.s,
    padding: theme.space.m,
    gap: 10,
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
  header: { flexDirection: "row", alignItems: "center", gap: theme.space.xs },
  customer: { flex: 1, gap: theme.space.xs },
  name: { fontSize: theme.font.base, fontWeight: "700", color: theme.color.text },
  tag: {
    alignSelf: "flex-start",
    paddingHorizontal: 6,
    borderRadius: theme.radius.s,
    backgroundColor: theme.color.inset,
  },
  share: { height: theme.touch, justifyContent: "center" },
  pill: {
    minWidth: 96,
    height: 32,
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.xs,
    paddingLeft: theme.space.xs,
    paddingRight: theme.space.m,
    borderRadius: 16,
    backgroundColor: "#EAF7EF",
  },
  greyPill: { backgroundColor: theme.color.inset },
  icon: { width: 24, height: 24 },
  shareText: { fontSize: theme.font.subhead, color: DONE_GREEN },
  amounts: { flexDirection: "row", paddingTop: 10 },
});
