/*
 * Shows one labelled figure, either exact or shortened. Both forms are worked out from the value
 * on each render, and a local flag picks between them. Only a shortened amount can be pressed; any
 * other figure is a plain labelled group.
 */
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { look } from "../card/look";
import { formatArrearsAmount, formatExactAmount, NO_AMOUNT } from "./amounts";

interface AmountColProps {
  label: string;
  value: number | undefined;
  highlight?: boolean;
  unit?: string;
}

/** A figure under its label. Pressing an abbreviated amount shows it in full. */
export function AmountCol({ label, value, highlight = false, unit = "元" }: AmountColProps) {
  // Belongs to the mounted column, not to the value: a parent that reuses the column for another
  // amount has to change its key to get the short form back.
  const [isExpanded, setIsExpanded] = useState(false);
  const exact = { text: formatExactAmount(value), unit };
  // Only 元 is shortened. A figure in another unit, such as 天, stays exact and can't be pressed.
  const short = unit === "元" ? formatArrearsAmount(value) : undefined;
  const shown = short && !isExpanded ? short : exact;
  const hasValue = exact.text !== NO_AMOUNT;
  // Screen readers get the exact figure even while the short one is shown, and no unit when there
  // is no amount.
  const spoken = `${label} ${exact.text}${hasValue ? unit : ""}`;

  const content = (
    <>
      <Text style={look.note}>{label}</Text>
      <FigureText
        text={shown.text}
        unit={hasValue ? ` ${shown.unit}` : ""}
        style={[styles.value, highlight && styles.owed]}
        unitStyle={styles.unit}
      />
    </>
  );
  return short?.abbreviated ? (
    <Pressable
      role="button"
      aria-label={spoken}
      aria-expanded={isExpanded}
      accessibilityHint={isExpanded ? "点击恢复自动单位" : "点击显示完整金额"}
      style={styles.column}
      onPress={() => setIsExpanded(!isExpanded)}
    >
      {content}
    </Pressable>
  ) : (
    <View accessible role="group" aria-label={spoken} style={styles.column}>
      {content}
    </View>
  );
}

const styles = StyleSheet.create({
  column: {
    flex: 1,
    minHeight: theme.touch,
    alignItems: "center",
    paddingHorizontal: theme.space.xs,
  },
  value: {
    fontSize: theme.font.heading,
    lineHeight: 26,
    fontWeight: "700",
    color: theme.color.text,
    textAlign: "center",
  },
  owed: { color: theme.color.danger },
  unit: { fontSize: 11, fontWeight: "400", color: theme.color.textSecondary },
});
