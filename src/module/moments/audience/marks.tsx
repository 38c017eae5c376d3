/*
 * Draws the small marks of the audience step: a radio mark, a check mark and a badge. They take no
 * presses and hold no state; what they show comes from their props alone. Where styles are
 * combined in an array, a later entry wins.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { ACCENT_TINT, look } from "../ui/look";

export const RadioMark = ({ checked }: { checked: boolean }) => (
  <View style={[look.center, styles.ring, checked && styles.chosen]}>
    {checked && <View style={styles.dot} />}
  </View>
);

/**
 * The grey stands last and so replaces the accent colour of `filled`. A mark both checked and
 * disabled is a tick on grey.
 */
export const CheckMark = ({ checked, disabled }: { checked: boolean; disabled: boolean }) => (
  <View style={[look.center, styles.ring, checked && styles.filled, disabled && styles.grey]}>
    {checked && <Text style={styles.tick}>✓</Text>}
  </View>
);

export const Badge = ({ text }: { text: string }) => <Text style={styles.badge}>{text}</Text>;

const { accent, line } = theme.color;

/**
 * The radius of 11 is half of the ring's 22, which makes it a circle.
 */
const styles = StyleSheet.create({
  ring: { width: 22, height: 22, borderRadius: 11, borderWidth: 1.5, borderColor: "#B6BABF" },
  chosen: { borderColor: accent },
  dot: { width: 11, height: 11, borderRadius: 6, backgroundColor: accent },
  filled: { borderColor: accent, backgroundColor: accent },
  grey: { borderColor: line, backgroundColor: line },
  tick: { fontSize: 13, lineHeight: 16, fontWeight: "700", color: theme.color.textOnAccent },
  badge: {
    paddingHorizontal: 6,
    borderRadius: theme.radius.s,
    fontSize: 11,
    lineHeight: 18,
    color: accent,
    backgroundColor: ACCENT_TINT,
  },
});
