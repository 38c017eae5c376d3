/*
 * Draws one customer of the binding screen with a bind button and a bar of facts. The button opens
 * the confirmation of the shared `CustomerBinding`, whose running state also disables it, so the
 * card keeps no state of its own. Texts for the phone number, last order and amount come from the
 * helpers in `customerSale`, which supply the placeholders for missing values.
 */
import { observer } from "mobx-react-lite";
import { StyleSheet, View } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { PillButton } from "../PillButton";
import type { CustomerBinding } from "./CustomerBinding";
import { type CustomerSaleItem, fmtLastOrder, maskMobile, saleAmount } from "./customerSale";

interface CustomerSaleCardProps {
  item: CustomerSaleItem;
  /**
   * Chooses the bar: last order and total amount for ordinary customers, the category line for
   * Pelmar's. A Pelmar customer with a missing or empty line gets no bar at all.
   */
  isPelmar: boolean;
  binding: CustomerBinding;
}

/** A customer marked as bound can still be chosen: the server decides. */
export const CustomerSaleCard = observer(({ item, isPelmar, binding }: CustomerSaleCardProps) => {
  // `isShown` is false for a hidden or missing amount, so "***" and "-" stay in the normal style
  // while a real amount, even "￥0", is bold and red.
  const amount = saleAmount(item);
  return (
    <View style={styles.card}>
      <View style={styles.top}>
        <View style={styles.who}>
          <Text numberOfLines={1} style={styles.name}>
            {item.name}
          </Text>
          <View style={styles.pair}>
            <Text style={styles.caption}>{maskMobile(item.mobile)}</Text>
            {item.bound && <Text style={styles.bound}>✓ 已绑定</Text>}
          </View>
        </View>
        <PillButton
          text="绑定"
          disabled={binding.isRunning}
          onPress={() => binding.confirm(item)}
        />
      </View>
      {!isPelmar && (
        <View style={styles.bar}>
          <Fact caption="上次拿货" value={fmtLastOrder(item.lastOrderDate)} />
          <Fact caption="累计金额" value={amount.text} isStressed={amount.isShown} />
        </View>
      )}
      {isPelmar && item.categoryLine ? (
        <View style={styles.bar}>
          <Fact caption="意向线路" value={item.categoryLine} />
        </View>
      ) : null}
    </View>
  );
});

/**
 * A caption with its value on one line. Each fact takes an equal share of the bar, so two stand
 * side by side and a single one fills it. Without `isStressed` the style array holds undefined,
 * which React Native ignores.
 */
const Fact = (props: { caption: string; value: string; isStressed?: boolean }) => (
  <View style={[styles.pair, styles.fact]}>
    <Text style={styles.caption}>{props.caption}</Text>
    <FigureText text={props.value} style={[styles.value, props.isStressed && styles.stressed]} />
  </View>
);

const styles = StyleSheet.create({
  card: { paddingHorizontal: theme.space.l, paddingVertical: 10, gap: theme.space.s },
  top: { flexDirection: "row", alignItems: "center" },
  who: { flex: 1, gap: theme.space.xs },
  name: { fontSize: theme.font.base, color: theme.color.text },
  pair: { flexDirection: "row", alignItems: "center", gap: theme.space.s },
  caption: { fontSize: theme.font.caption, color: theme.color.textSecondary },
  bound: { fontSize: theme.font.caption, color: "#1F8A4C" },
  bar: {
    height: 32,
    paddingHorizontal: theme.space.m,
    flexDirection: "row",
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.inset,
  },
  fact: { flex: 1 },
  value: { flex: 1, alignSelf: "center", fontSize: theme.font.subhead, color: theme.color.text },
  stressed: { fontWeight: "700", color: theme.color.danger },
});
