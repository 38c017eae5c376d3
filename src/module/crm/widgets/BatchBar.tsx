/*
 * Lays out one row of three parts: checkboxes that each tick a whole group, the count of selected
 * rows, and the action buttons. It keeps no state. The ticks, the count and the disabled flags
 * come in as props, and a press goes out through the onPress of its own entry, so the bar changes
 * only when its parent renders it with new props.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import { Tick } from "./Tick";

/**
 * The label is also the React key, so two choices in one bar need different labels.
 */
interface BatchChoice {
  label: string;
  ticked: boolean;
  onPress: () => void;
}

/**
 * The title doubles as the React key and must be unique among the actions.
 */
interface BatchAction {
  title: string;
  /**
   * Blocks the press and also draws the segment at half opacity, the same look as while it is
   * pressed.
   */
  disabled?: boolean | undefined;
  onPress: () => void;
}

interface BatchBarProps {
  choices: BatchChoice[];
  selectedCount: number;
  /** Drawn as the segments of one pill. */
  actions: BatchAction[];
  color: string;
}

/** The bar under a list in batch mode: ways to select all, how many are chosen, what to do. */
export function BatchBar({ choices, selectedCount, actions, color }: BatchBarProps) {
  return (
    <View style={styles.bar}>
      <View style={styles.choices}>
        {choices.map(({ label, ticked, onPress }) => (
          <Pressable
            key={label}
            role="checkbox"
            aria-checked={ticked}
            style={styles.choice}
            onPress={onPress}
          >
            <Tick ticked={ticked} color={color} size={16} />
            <Text style={styles.text}>{label}</Text>
          </Pressable>
        ))}
      </View>
      <Text style={styles.text}>
        已选 <Text style={[styles.count, { color }]}>{selectedCount}</Text>
      </Text>
      <View style={styles.actions}>
        {actions.map(({ title, disabled, onPress }) => (
          <Pressable
            key={title}
            role="button"
            disabled={disabled}
            style={({ pressed }) => [
              styles.action,
              actions.length === 1 && styles.onlyAction,
              { backgroundColor: color },
              (pressed || disabled) && styles.faint,
            ]}
            onPress={onPress}
          >
            <Text style={styles.actionText}>{title}</Text>
          </Pressable>
        ))}
      </View>
    </View>
  );
}

/**
 * The segments have square corners; the pill shape comes from the radius and hidden overflow of
 * their row, and the gap of 1 lets the bar's surface show as a divider. Two actions make a pill 62
 * + 1 + 62 = 125 wide, while a single one takes 104 because onlyAction follows action in the style
 * list.
 */
const styles = StyleSheet.create({
  bar: {
    minHeight: 64,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingRight: 12,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: theme.color.line,
    backgroundColor: theme.color.surface,
  },
  choices: { flex: 1, alignItems: "flex-start" },
  choice: {
    height: theme.touch,
    paddingLeft: 16,
    paddingRight: 8,
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
  },
  text: { fontSize: 14, color: colors.fontBase },
  count: { fontSize: 16, fontWeight: "bold" },
  actions: { flexDirection: "row", gap: 1, borderRadius: theme.touch / 2, overflow: "hidden" },
  action: { width: 62, height: theme.touch, alignItems: "center", justifyContent: "center" },
  onlyAction: { width: 104 },
  faint: { opacity: 0.5 },
  actionText: { fontSize: 15, color: colors.fontWhite },
});
