/*
 * Draws a button with the name of the selected SIM card, and a modal list from which another one
 * can be picked. The cards and the selection come from the store, and the observer wrapper draws
 * both again when they change. A press in the list goes back to the store through chooseSim, so
 * this component keeps nothing but whether the list is open.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { Icon } from "@/component/Icon";
import { useInsets } from "@/component/insets";
import { AnimateModal } from "@/component/overlay/AnimateModal";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { DialPadStore } from "./DialPadStore";
import { formatSimName } from "./simInfo";

const MOVE_MS = 200;

/** Shows which SIM card the call goes out on; only phones with two of them leave a choice. */
export const SimChooser = observer(({ store }: { store: DialPadStore }) => {
  const [isOpen, setIsOpen] = useState(false);
  // The inset differs between phones, so this padding is worked out on each render and joined to
  // the fixed styles of the list; with an inset of 24 the list starts at 76.
  const paddingTop = useInsets().top + 52;
  const { cards, selectedSim } = store;
  // This return has to stay below the hooks: the number of cards can change between renders, and
  // React needs the same hooks in the same order each time. It also keeps cards[selectedSim] below
  // from being read on an empty list.
  if (cards.length < 2) return null;
  const close = () => setIsOpen(false);
  return (
    <>
      <Pressable
        role="button"
        aria-expanded={isOpen}
        style={({ pressed }) => [styles.button, pressed && styles.pressed]}
        onPress={() => setIsOpen(!isOpen)}
      >
        <Text style={styles.name}>{formatSimName(cards[selectedSim])}</Text>
        <Icon name="down" size={14} color={theme.color.text} />
      </Pressable>
      <AnimateModal
        visible={isOpen}
        onClose={close}
        animationType="fade-scale"
        animationDuration={MOVE_MS}
        style={[styles.place, { paddingTop }]}
        maskStyle={styles.mask}
      >
        <View role="dialog" aria-label="选择现在要使用的号码" style={styles.box}>
          <Text style={styles.title}>选择现在要使用的号码</Text>
          {cards.map((card, place) => (
            <Pressable
              // biome-ignore lint/suspicious/noArrayIndexKey: a card's place is its slot
              key={place}
              role="radio"
              aria-checked={place === selectedSim}
              style={({ pressed }) => [styles.card, pressed && { backgroundColor: "#EEF0F3" }]}
              onPress={() => {
                // The store gets the card's index in the array, the same value that selectedSim is
                // compared with, and not a slotIndex read from the card.
                store.chooseSim(place);
                // Closes the list even if the card was already the selected one.
                close();
              }}
            >
              <Text style={styles.cardName}>使用{formatSimName(card)}</Text>
              {place === selectedSim && <Text style={styles.tick}>✓</Text>}
            </Pressable>
          ))}
        </View>
      </AnimateModal>
    </>
  );
});

const styles = StyleSheet.create({
  button: {
    alignSelf: "flex-start",
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    minHeight: 48,
    paddingHorizontal: theme.space.m,
  },
  pressed: { opacity: 0.5 },
  name: { fontSize: 17, color: theme.color.text },
  place: {
    alignItems: "flex-start",
    justifyContent: "flex-start",
    paddingLeft: theme.space.m,
  },
  mask: { backgroundColor: "transparent" },
  box: {
    minWidth: 250,
    overflow: "hidden",
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
    boxShadow: "0 4px 20px rgba(20, 30, 50, 0.25)",
  },
  title: {
    padding: theme.space.l,
    paddingBottom: theme.space.s,
    fontSize: theme.font.subhead,
    color: theme.color.textSecondary,
  },
  card: {
    height: 52,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingHorizontal: theme.space.l,
  },
  cardName: { fontSize: 17, color: theme.color.text },
  tick: { fontSize: 18, color: theme.color.accent },
});
