/*
 * Draws one bound customer as a card: name and optional phone number beside an unbind button, and
 * below them a grid of three figures. The card holds no state. It turns the route's customer item
 * into caption and value pairs, and hands the same item back through `onUnbind` when the button is
 * pressed, leaving the confirmation and the request to its parent.
 */
import { StyleSheet, View } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { fmtThousands } from "@/core/numbers/thousands";
import { PillButton } from "../PillButton";
import type { BoundCustomerParam } from "./routes";

interface BoundCustomerCardProps {
  item: BoundCustomerParam;
  /**
   * Comes from the store's running write, so one unbind in progress blocks the button of every
   * card on the screen.
   */
  disabled: boolean;
  onUnbind(item: BoundCustomerParam): void;
}

export function BoundCustomerCard({ item, disabled, onUnbind }: BoundCustomerCardProps) {
  const daysAgo = item.lastOrderDaysAgo;
  // A count of 0 stays "0 单", because `??` replaces just null and undefined; a missing count reads
  // "— 单". Likewise 0 days gives "0 天前" and a missing value a bare dash. The captions also serve
  // as React keys, so they must differ.
  const figures = [
    ["成交单数", `${item.totalOrderCount ?? "—"} 单`],
    ["成交金额", `¥${fmtThousands(item.totalAmount)}`],
    ["上次到店", typeof daysAgo === "number" ? `${daysAgo} 天前` : "—"],
  ];
  return (
    <View style={styles.card}>
      <View style={styles.top}>
        <View style={styles.who}>
          <Text numberOfLines={1} style={styles.name}>
            {item.customerName}
          </Text>
          {item.mobile ? <Text style={styles.caption}>{item.mobile}</Text> : null}
        </View>
        <PillButton
          text="解绑"
          color={theme.color.danger}
          disabled={disabled}
          onPress={() => onUnbind(item)}
        />
      </View>
      <View style={styles.grid}>
        {figures.map(([caption, value]) => (
          <View key={caption} style={styles.figure}>
            <Text style={styles.caption}>{caption}</Text>
            <FigureText text={value} style={styles.value} />
          </View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    padding: theme.space.l,
    gap: theme.space.m,
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
  top: { flexDirection: "row", alignItems: "center" },
  who: { flex: 1, gap: theme.space.xs },
  name: { fontSize: theme.font.base, fontWeight: "700", color: theme.color.text },
  caption: { fontSize: theme.font.caption, color: theme.color.textHint },
  grid: { flexDirection: "row", flexWrap: "wrap", rowGap: theme.space.m },
  figure: { width: "50%", gap: 2 },
  value: { fontSize: theme.font.heading, fontWeight: "700", color: theme.color.text },
});
