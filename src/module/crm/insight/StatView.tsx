/*
 * Draws titled figures, singly or as a grid that wraps after three.
 */
import { StyleSheet, View } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";

interface Counter {
  title: string;
  value: number | string | undefined;
}

/**
 * Only undefined becomes an empty text; a value of 0 is shown. Title and value are read out as
 * one.
 */
export const CounterView = ({ title, value = "" }: Counter) => (
  <View accessible role="group" aria-label={`${title} ${value}`} style={styles.counter}>
    <Text style={styles.title}>{title}</Text>
    <FigureText text={value} style={styles.value} />
  </View>
);

/** Counters, three to a line. */
export function StatView({ dataList }: { dataList?: readonly (Counter & { key: string })[] }) {
  // Without a list nothing is drawn, while an empty list still leaves an empty row.
  if (!dataList) return null;
  return (
    <View style={styles.row}>
      {dataList.map(({ key, ...counter }) => (
        <View key={key} style={styles.third}>
          <CounterView {...counter} />
        </View>
      ))}
    </View>
  );
}

/**
 * The value's minimum height equals its line height, so a counter doesn't jump when its figure
 * arrives.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap" },
  third: { width: "33.33%" },
  counter: { gap: theme.space.xs },
  title: { fontSize: theme.font.subhead, color: theme.color.textSecondary },
  value: {
    minHeight: 30,
    fontSize: 22,
    lineHeight: 30,
    fontWeight: "bold",
    color: theme.color.text,
  },
});
