/*
 * Draws one customer of the formal list: avatar, name with city, tags and receipt details, with a
 * star at the upper right. In batch mode the frame shows the tick and a press area toggles it in
 * the store. The star is an observer of its own and calls the store directly.
 */
import { observer } from "mobx-react-lite";
import { StyleSheet, View } from "react-native";
import { ContactAvatar } from "@/component/ContactAvatar";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import type { CustomerRow } from "../list/rows";
import { CardFrame, CardName } from "../widgets/cardParts";
import { TagsView } from "../widgets/TagsView";
import { TickArea } from "../widgets/TickArea";
import type { FormalListStore } from "./FormalListStore";
import { ReceiptInfo } from "./ReceiptInfo";
import { StarSwitch } from "./StarSwitch";

interface FormalCardProps {
  item: CustomerRow;
  store: FormalListStore;
}

/** A customer of the list. Outside batch mode only its star can be pressed. */
export const FormalCard = observer(function FormalCard({ item, store }: FormalCardProps) {
  const { isBatch } = store;
  return (
    <View>
      <CardFrame tick={isBatch ? { ticked: item.check, color: colors.clientActive } : undefined}>
        <View style={styles.head}>
          <ContactAvatar uri={item.avatar} size={32} />
          <CardName name={[item.city, item.name].filter(Boolean).join("-")} style={styles.name} />
        </View>
        <TagsView data={item} />
        <ReceiptInfo data={item} />
      </CardFrame>
      {isBatch && <TickArea item={item} onPress={() => store.toggleTick(item.id)} />}
      <Star item={item} store={store} />
    </View>
  );
});

/**
 * Reads the star's state here, so that a change of it needs no new render of the whole card. It is
 * disabled while the request for this customer runs, which keeps a second press from toggling
 * again before the first is settled; other customers' stars stay usable.
 */
const Star = observer(function Star({ item: { id, name, isCollected }, store }: FormalCardProps) {
  return (
    <StarSwitch
      label={`星标 ${name ?? ""}`}
      isCollected={isCollected}
      disabled={store.stars.of(id).running}
      style={styles.star}
      onPress={() => store.toggleCollect(id, isCollected)}
    />
  );
});

/**
 * The star is positioned absolutely and takes no room in the row, so the head's right padding of
 * 32 keeps a long name from running under it.
 */
const styles = StyleSheet.create({
  head: { flexDirection: "row", alignItems: "center", gap: 8, paddingRight: 32 },
  name: { flex: 1, maxWidth: "100%" },
  /** Over the right end of the card's head. */
  star: {
    position: "absolute",
    top: 11,
    right: 17,
    width: theme.touch,
    height: theme.touch,
    alignItems: "center",
    justifyContent: "center",
  },
});
