import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { Text } from "../Text";

interface TagDisplayProps {
  /** Each group of texts gets a box of its own. */
  data?: readonly (readonly string[])[] | null;
  /** Room after each box. */
  groupSpacing?: number;
  itemSeparator?: string;
  style?: StyleProp<ViewStyle>;
}

/** A customer's tags in small boxes. */
export function TagDisplay({
  data,
  groupSpacing = 4,
  itemSeparator = "、",
  style,
}: TagDisplayProps) {
  return (
    <View style={[styles.row, style]}>
      {data?.map((group, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a group has no key but its index
        <View key={index} style={[styles.box, { marginRight: groupSpacing }]}>
          <Text style={styles.text}>{group.join(itemSeparator)}</Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", gap: 2 },
  box: {
    paddingHorizontal: 4,
    paddingVertical: 1,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: "#999",
    borderRadius: 3,
    backgroundColor: "#fff",
  },
  text: { fontSize: 11, lineHeight: 15, color: "#555" },
});
