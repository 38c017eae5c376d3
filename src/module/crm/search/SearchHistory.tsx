/*
 * Shows earlier searches as a wrapping row of chips below a heading with a button to clear them.
 * It holds no state: the texts come from the caller, and a press goes back through the callbacks.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";

interface SearchHistoryProps {
  /**
   * Must not contain a text twice, since the text is also the React key of its chip. They are
   * shown in the order given.
   */
  texts: string[];
  onSearch: (text: string) => void;
  onClear: () => void;
}

export function SearchHistory({ texts, onSearch, onClear }: SearchHistoryProps) {
  return (
    <View>
      <View style={styles.head}>
        <Text role="heading" style={styles.title}>
          搜索历史
        </Text>
        <Pressable role="button" style={styles.clear} onPress={onClear}>
          <Text style={styles.clearText}>清空</Text>
        </Pressable>
      </View>
      <View style={styles.chips}>
        {texts.map((text) => (
          <Pressable key={text} role="button" style={styles.target} onPress={() => onSearch(text)}>
            <Text numberOfLines={1} style={styles.chip}>
              {text}
            </Text>
          </Pressable>
        ))}
      </View>
    </View>
  );
}

/**
 * A chip is drawn 30 high, with half of that as its radius for round ends, while the target around
 * it takes the press at the height of theme.touch. The target's maxWidth keeps a long text within
 * the row, where it is cut to one line.
 */
const styles = StyleSheet.create({
  head: { flexDirection: "row", alignItems: "center", paddingLeft: 16 },
  title: { flex: 1, fontSize: 15, color: theme.color.text },
  clear: { height: theme.touch, paddingHorizontal: 16, justifyContent: "center" },
  clearText: { fontSize: 13, color: theme.color.textHint },
  chips: { flexDirection: "row", flexWrap: "wrap", paddingHorizontal: 12 },
  target: { maxWidth: "100%", height: theme.touch, paddingHorizontal: 4, justifyContent: "center" },
  chip: {
    paddingHorizontal: 14,
    borderRadius: 15,
    fontSize: 13,
    lineHeight: 30,
    color: theme.color.textSecondary,
    backgroundColor: theme.color.surface,
  },
});
