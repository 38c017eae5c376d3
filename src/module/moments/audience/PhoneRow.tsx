/*
 * Draws one work phone of the audience list as a checkbox row. The tick is read from the store by
 * the item's targetRef and a press hands the whole item back to the store, so the row keeps no
 * selection of its own. A phone that already has the material can't be pressed and is shown in
 * grey.
 */
import { observer } from "mobx-react-lite";
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { MomentsAudienceItem } from "../contract";
import { look } from "../ui/look";
import type { MomentsAudienceStore } from "./MomentsAudienceStore";
import { Badge, CheckMark } from "./marks";

interface PhoneRowProps {
  store: MomentsAudienceStore;
  item: MomentsAudienceItem;
}

export const PhoneRow = observer(({ store, item }: PhoneRowProps) => {
  // shopName can be missing or empty. The note then drops it together with its separator: "尾号
  // 1234" instead of "A · 尾号 1234".
  const { targetRef, staffName, shopName, phoneTail, alreadyDelivered } = item;
  // Independent of alreadyDelivered: a delivered phone that the store reports as selected still
  // shows its tick.
  const checked = store.isSelected(targetRef);
  return (
    <Pressable
      role="checkbox"
      aria-checked={checked}
      disabled={alreadyDelivered}
      style={styles.row}
      onPress={() => store.toggle(item)}
    >
      <CheckMark checked={checked} disabled={alreadyDelivered} />
      <View style={styles.texts}>
        <View style={styles.nameLine}>
          <Text numberOfLines={1} style={[styles.name, alreadyDelivered && styles.grey]}>
            {staffName}
          </Text>
          {item.isCurrentPhone && <Badge text="当前工作机" />}
        </View>
        <Text numberOfLines={1} style={look.note}>
          {[shopName, `尾号 ${phoneTail}`].filter(Boolean).join(" · ")}
        </Text>
      </View>
      {alreadyDelivered && <Text style={[look.note, styles.grey]}>已收到</Text>}
    </Pressable>
  );
});

const styles = StyleSheet.create({
  row: {
    height: 64,
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.m,
    paddingHorizontal: theme.space.l,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: theme.color.line,
  },
  texts: { flex: 1, gap: 2 },
  nameLine: { flexDirection: "row", alignItems: "center", gap: theme.space.s },
  name: { flexShrink: 1, fontSize: 15, color: theme.color.text },
  grey: { color: theme.color.textHint },
});
