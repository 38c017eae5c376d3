/*
 * Small stateless pieces that a card puts together: CardFrame holds the box and the optional mark,
 * CardName heads it, and Columns places two groups of Field side by side. The pieces themselves
 * fill in a dash for a missing value, so a card can pass the fields of a row without checking
 * them.
 */
import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, type TextStyle, View } from "react-native";
import { CardBox } from "@/component/card/CardBox";
import { Text } from "@/component/Text";
import type { DateValue } from "@/core/date/dayjs";
import { formatUtils } from "@/core/date/format";
import { colors } from "@/core/look/colors";
import { Tick } from "./Tick";

// What the cards of the customer and opportunity lists are made of.

interface CardFrameProps {
  /** In batch mode a mark stands left of the card. */
  tick?: { ticked: boolean | undefined; color: string } | undefined;
  children: ReactNode;
}

/**
 * The box takes all the width that is left, so it narrows when the mark appears and fills the row
 * again without it.
 */
export function CardFrame({ tick, children }: CardFrameProps) {
  return (
    <View testID="crm-card" style={styles.frame}>
      {tick && <Tick {...tick} />}
      <CardBox style={styles.card}>{children}</CardBox>
    </View>
  );
}

/**
 * An empty name is replaced as well as a missing one. The style is applied last and can override
 * the defaults.
 */
export function CardName({ name, style }: { name?: string; style?: StyleProp<TextStyle> }) {
  return (
    <Text numberOfLines={1} style={[styles.name, style]}>
      {name || "-"}
    </Text>
  );
}

interface FieldProps {
  label: string;
  /** What is missing shows as "-". */
  children?: ReactNode;
  numberOfLines?: number;
  style?: StyleProp<TextStyle>;
}

/**
 * Zero is a real value and is shown as 0, while null, undefined, false and an empty string turn
 * into a dash. Several children arrive as an array, which counts as present even if its entries
 * are empty, so pass a single value where the dash matters.
 */
export function Field({ label, children, numberOfLines, style }: FieldProps) {
  return (
    <Text numberOfLines={numberOfLines} style={[styles.label, style]}>
      {label}：<Text style={styles.value}>{children === 0 ? 0 : children || "-"}</Text>
    </Text>
  );
}

/**
 * Drops the century and the time: "2026-03-05 10:00:00" shows as 26-03-05.
 */
export const shortDate = (date: DateValue) => formatUtils.formatDataWith(date);

/** The devices in use out of all, as "3/5". */
export const deviceShare = (row: { activeDeviceNum?: number; deviceNum?: number | null }) =>
  `${row.activeDeviceNum ?? "-"}/${row.deviceNum ?? "-"}`;

/** Fields in two columns, the right one a little wider. */
export function Columns({ left, right }: { left: ReactNode; right: ReactNode }) {
  return (
    <View style={styles.columns}>
      <View style={styles.left}>{left}</View>
      <View style={styles.right}>{right}</View>
    </View>
  );
}

/**
 * The name stops at three quarters of the card's width and is cut to one line there. The two
 * column widths add up to 100%, so a change to one needs the opposite change to the other.
 */
const styles = StyleSheet.create({
  frame: {
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    paddingHorizontal: 12,
    paddingVertical: 5,
  },
  card: { flex: 1, gap: 8 },
  name: { maxWidth: "75%", fontSize: 16, fontWeight: "bold", color: colors.fontBase },
  label: { fontSize: 12, lineHeight: 22, color: colors.fontInactiveDark },
  value: { color: colors.fontBase },
  columns: { flexDirection: "row" },
  left: { width: "45%" },
  right: { width: "55%" },
});
