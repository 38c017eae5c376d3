/*
 * Draws a band with two counts and makes the second one a button that runs the caller's onPress.
 * It holds no state and does no navigation of its own.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import type { Figure } from "@/core/numbers/figure";

interface StandViewProps {
  /**
   * The defaults replace undefined and nothing else: { sellerNum: 12 } is shown as 12 sellers and
   * 0 below the standard.
   */
  data: { sellerNum?: Figure; unReachNum?: Figure };
  /**
   * Without it the button is disabled, though its count and arrow are still drawn.
   */
  onPress?: () => void;
}

/** How many sellers there are, and how many of them missed the standard. */
export function StandView({ data: { sellerNum = 0, unReachNum = 0 }, onPress }: StandViewProps) {
  return (
    <View style={styles.band}>
      <Text style={styles.text}>{`销售人数  ${sellerNum}`}</Text>
      <Pressable role="button" disabled={!onPress} style={styles.missed} onPress={onPress}>
        <Text style={[styles.text, styles.orange]}>{`未达标人数  ${unReachNum}`}</Text>
        <Text aria-hidden style={styles.arrow}>
          ›
        </Text>
      </Pressable>
    </View>
  );
}

/**
 * In the button's text, orange follows text in the style array, so its colour wins.
 */
const styles = StyleSheet.create({
  band: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 44,
    borderRadius: 8,
    backgroundColor: colors.bgF7,
  },
  missed: { height: theme.touch, flexDirection: "row", alignItems: "center", gap: 6 },
  text: { fontSize: 13, fontVariant: ["tabular-nums"], color: colors.fontBase },
  orange: { color: colors.taskActive },
  arrow: { fontSize: 16, color: colors.fontGray },
});
