/*
 * Shows the Pelmar customers bound to one friend, with buttons to open their orders or to unbind
 * them. The card reads through its store whenever it gains focus and drops that read when the
 * focus goes. The rows share the card's store, so an unbind confirmed in one row changes the list
 * and the error text above it.
 */
import { useFocusEffect } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useCallback } from "react";
import { StyleSheet, View } from "react-native";
import { systemAlert } from "@/component/alert/AppAlert";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { PelmarCustomer } from "@/session/api/pelmarCustomers";
import { PillButton } from "../PillButton";
import { type BindingsListener, PelmarBindingsStore } from "./PelmarBindingsStore";

type Props = BindingsListener & { wxContactId: string };

/** One card serves one friend: key it by the id. It reads again whenever a callback changes. */
export const PelmarBindingsCard = observer(({ wxContactId, onBound, onStamped }: Props) => {
  // The store keeps the id it was created with, which is why another friend needs another key.
  const store = useOwned(() => new PelmarBindingsStore(wxContactId));
  // The function that `focus` returns becomes the cleanup, so a read still under way at blur is
  // dropped.
  useFocusEffect(
    useCallback(() => store.focus({ onBound, onStamped }), [store, onBound, onStamped]),
  );
  // A failed read leaves `items` and `loaded` as they were: the error then stands above the
  // customers read earlier, and the hint for an empty list stays hidden.
  const { items, loaded, error } = store;
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.title}>
        Pelmar客户
      </Text>
      {error !== "" && (
        <Text role="alert" style={styles.error}>
          {error}
        </Text>
      )}
      {loaded && !error && items.length === 0 && (
        <Text style={styles.hint}>点「绑定系统客户」搜索Pelmar客户，绑定后可查看托运单。</Text>
      )}
      {items.map((customer) => (
        <Binding key={customer.customerId} customer={customer} store={store} />
      ))}
    </View>
  );
});

interface BindingProps {
  customer: PelmarCustomer;
  store: PelmarBindingsStore;
}

/**
 * An observer of its own: `busy` is read here and not in the card, so the start of an unbind
 * renders the rows again without the card.
 */
const Binding = observer(({ customer, store }: BindingProps) => {
  const { customerId, customerName, categoryLine } = customer;
  const openOrders = () => NavigationService.push("PelmarScreen", { boundCustomerId: customerId });
  // Nothing is sent before the second button is pressed. The promise can be dropped because the
  // store puts a failure into `error`.
  const confirmUnbind = () =>
    systemAlert("解绑Pelmar客户", `确定解除与「${customerName}」的绑定？`, [
      { text: "取消", style: "cancel" },
      { text: "解绑", style: "destructive", onPress: () => void store.unbind(customerId) },
    ]);
  return (
    <View style={styles.row}>
      <View style={styles.who}>
        <Text style={styles.name}>{customerName}</Text>
        {categoryLine ? <Text style={styles.hint}>{categoryLine}</Text> : null}
      </View>
      <PillButton text="查看托运单" disabled={store.busy} onPress={openOrders} />
      <PillButton text="解绑" color={color.danger} disabled={store.busy} onPress={confirmUnbind} />
    </View>
  );
});

/**
 * The components above use these names when they render, after the module has run to its end.
 */
const { color, font, space } = theme;

const styles = StyleSheet.create({
  card: { gap: space.s, padding: space.l, borderRadius: 16, backgroundColor: color.surface },
  title: { fontSize: font.base, fontWeight: "700", color: color.text },
  error: { fontSize: font.subhead, lineHeight: 19, color: color.danger },
  hint: { fontSize: font.subhead, lineHeight: 19, color: color.textSecondary },
  row: { flexDirection: "row", alignItems: "center" },
  who: { flex: 1, gap: 2 },
  name: { fontSize: font.body, color: color.text },
});
