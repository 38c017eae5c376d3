import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";
import { setCountFontSize } from "@/core/look/figures";
import type { Figure } from "@/core/numbers/figure";

interface DataCardBoxProps {
  title: string;
  headerValue?: Figure;
  totalValue?: Figure;
  bottomData?: { label: string; value: Figure }[];
  tabStyle?: StyleProp<ViewStyle>;
}

/** One total of a core index. Cards in a row share its width. */
export function DataCardBox({ title, headerValue, totalValue = 0, ...props }: DataCardBoxProps) {
  return (
    <View role="group" aria-label={title} style={[styles.card, props.tabStyle]}>
      <View style={styles.top}>
        <Text style={styles.title}>{title}</Text>
        {headerValue ? <Text style={styles.headerValue}>{headerValue}</Text> : null}
      </View>
      <Text style={[styles.total, setCountFontSize(totalValue, 7)]}>{totalValue}</Text>
      <View style={styles.bottom}>
        {props.bottomData?.map(({ label, value }) => (
          <Text key={label} style={styles.item}>
            {label} {String(value).replace("-", "")}
          </Text>
        ))}
      </View>
    </View>
  );
}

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
  headerValue: { fontSize: 13, color: colors.fontLabel },
  total: { fontWeight: "700", fontVariant: ["tabular-nums"], color: colors.fontBase },
  bottom: { flexDirection: "row", gap: 12 },
  item: { fontSize: 12, color: colors.fontLabel },
});
