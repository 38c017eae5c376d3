import { Pressable, StyleSheet } from "react-native";

interface TickAreaProps {
  item: { name?: string; check?: boolean };
  onPress: () => void;
}

/** Covers a card in batch mode. It doesn't wrap the card, which may have controls of its own. */
export const TickArea = ({ item, onPress }: TickAreaProps) => (
  <Pressable
    role="checkbox"
    aria-label={item.name || "未命名"}
    aria-checked={item.check === true}
    style={StyleSheet.absoluteFill}
    onPress={onPress}
  />
);
