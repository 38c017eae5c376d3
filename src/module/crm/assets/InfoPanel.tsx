/*
 * Lays out labelled rows on a card with a divider between neighbours. `Children.toArray` drops
 * null and false children, so a row left out by a condition leaves no stray line: of three rows
 * with one hidden, two remain with one divider between them.
 */
import { Children, Fragment, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { DividerLineH } from "@/component/card/DividerLineH";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";

/** Who hands over to whom: a white panel of `InfoRow`s. */
export const InfoPanel = ({ children }: { children: ReactNode }) => (
  <View style={styles.panel}>
    {Children.toArray(children).map((row, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the rows never change their order
      <Fragment key={index}>
        {index > 0 && <DividerLineH />}
        {row}
      </Fragment>
    ))}
  </View>
);

interface InfoRowProps {
  label: string;
  required?: boolean;
  children: ReactNode;
}

/**
 * `required` only draws the star and checks nothing. The star is nested in the label's text, so
 * that `space-between` parts just the label and the content.
 */
export const InfoRow = ({ label, required, children }: InfoRowProps) => (
  <View style={styles.row}>
    <Text style={styles.label}>
      {label}
      {required && <Text style={styles.star}> *</Text>}
    </Text>
    {children}
  </View>
);

const styles = StyleSheet.create({
  panel: {
    marginBottom: 10,
    paddingHorizontal: 20,
    borderRadius: 8,
    backgroundColor: colors.bgWhite,
  },
  row: {
    height: 50,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    gap: 10,
  },
  label: { fontSize: 14, color: colors.fontLabel },
  star: { color: colors.clientRed },
});
