/*
 * Draws one figure card: a title with an optional note beside it, the large total, and a row of
 * smaller labelled figures. It keeps no state; the index tabs pass in the values and the
 * background style.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";
import { setCountFontSize } from "@/core/look/figures";
import type { Figure } from "@/core/numbers/figure";

interface DataCardBoxProps {
  /**
   * Also names the group for a screen reader.
   */
  title: string;
  /**
   * Left out when empty, and also when it is the number 0.
   */
  headerValue?: Figure;
  /**
   * Becomes 0 only when undefined; the font size is chosen from the same value as the text.
   */
  totalValue?: Figure;
  /**
   * Labels serve as React keys, so they must differ within a card.
   */
  bottomData?: { label: string; value: Figure }[];
  /**
   * Applied after the card's own style, so it wins where both set a property.
   */
  tabStyle?: StyleProp<ViewStyle>;
}

/** One total of a core index. Cards in a row share its width. */
export function DataCardBox({ title, headerValue, totalValue = 0, ...props }: DataCardBoxProps) {
  return (
    <View role="group" aria-label={title} style={[styles.card, props.tabStyle]}>
      <View style={styles.top}>
        <Text style={styles.title}>{title}</Text>
        {headerValue ? <FigureText text={headerValue} style={styles.headerValue} /> : null}
      </View>
      <FigureText text={totalValue} style={[styles.total, setCountFontSize(totalValue, 7)]} />
      <View style={styles.bottom}>
        {props.bottomData?.map(({ label, value }) => (
          <View key={label} style={styles.item}>
            <Text style={styles.note}>{label} </Text>
            <FigureText
              text={String(value).replace("-", "")}
              style={[styles.note, styles.filling]}
            />
          </View>
        ))}
      </View>
    </View>
  );
}

/**
 * `space-between` holds the total in place between top and bottom, as the bottom row is rendered
 * even without figures. Equal-width digits keep the total from shifting when it changes.
 */
const styles = StyleSheet.create({
  card: {
    flex: 1,
    minHeight: 90,
    justifyContent: "space-between",
    paddingHorizontal: 12,
    paddingVertical: 10,
    borderRadius: 8,
  },
  top: { flexDirection: "row", justifyContent: "space-between", gap: 8 },
  title: { fontSize: 13, color: colors.fontBase },
  headerValue: { flex: 1, fontSize: 13, color: colors.fontLabel, textAlign: "right" },
  total: { fontWeight: "700", fontVariant: ["tabular-nums"], color: colors.fontBase },
  bottom: { flexDirection: "row", gap: 12 },
  item: { flex: 1, flexDirection: "row" },
  note: { fontSize: 12, color: colors.fontLabel },
  filling: { flex: 1 },
});
