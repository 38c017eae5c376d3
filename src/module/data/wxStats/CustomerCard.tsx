/*
 * Draws one customer of the statistics list as a card: avatar, name and time of the last message
 * above a small grid of that customer's own counts. The customer object itself is passed to
 * CellGrid as the figures, so CUSTOMER_CELLS picks its values straight from it.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { Image } from "@/component/Image";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { dateUtils } from "@/core/date/dateUtils";
import { toast } from "@/core/look/toast";
import defaultAvatar from "@/resource/contacts/default_avatar.png";
import type { StatsCustomer } from "./api";
import { CellGrid } from "./CellGrid";
import { CUSTOMER_CELLS } from "./cells";
import { look } from "./look";

/**
 * An empty avatar or name falls back just like a missing one, because of the ||.
 */
export function CustomerCard({ customer }: { customer: StatsCustomer }) {
  const handleCustomerPress = () => toast.show(`查看客户 ${customer.customerId} 详情`);
  return (
    <Pressable
      role="button"
      style={({ pressed }) => [look.card, pressed && look.pressed]}
      onPress={handleCustomerPress}
    >
      <View style={styles.head}>
        <Image source={customer.customerAvatar || defaultAvatar} style={styles.avatar} />
        <View style={styles.text}>
          <Text numberOfLines={1} style={styles.name}>
            {customer.customerName || "未知客户"}
          </Text>
          <Text style={styles.time}>{dateUtils.dateStr(customer.lastMsgTime, "MM-DD HH:mm")}</Text>
        </View>
      </View>
      <CellGrid small rows={CUSTOMER_CELLS} figures={customer} />
    </Pressable>
  );
}

/**
 * The head has a side margin rather than padding, so its bottom line stops short of the card's
 * edges. The text takes the width beside the avatar, which lets a long name be cut to one line.
 */
const styles = StyleSheet.create({
  head: {
    flexDirection: "row",
    alignItems: "center",
    marginHorizontal: theme.space.m,
    paddingTop: theme.space.xs,
    paddingBottom: theme.space.m,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  avatar: { width: 40, height: 40, borderRadius: 20, backgroundColor: theme.color.line },
  text: { flex: 1, marginLeft: theme.space.m },
  name: { fontSize: theme.font.base, lineHeight: 22, color: theme.color.text },
  time: { fontSize: theme.font.caption, lineHeight: 18, color: theme.color.textHint },
});
