/*
 * Lays out a card's heading and an optional extra in one row.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "../Text";
import { theme } from "../theme";

/** The first line of a card; the children stand at its right end. */
export function CardTitle({ title, children }: { title: string; children?: ReactNode }) {
  return (
    <View style={styles.row}>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      {children}
    </View>
  );
}

/**
 * `flexShrink` with `minWidth: 0` lets a long title give way instead of pushing the children out;
 * `minHeight` lets the row grow.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 28,
    marginBottom: theme.space.s,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    gap: theme.space.s,
  },
  title: {
    flexShrink: 1,
    minWidth: 0,
    fontSize: theme.font.base,
    fontWeight: "700",
    color: theme.color.text,
  },
});
