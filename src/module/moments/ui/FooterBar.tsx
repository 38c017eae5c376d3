/*
 * Lays out the bottom bar of a Moments screen. The message stands above the buttons and takes no
 * room while `error` is undefined or empty. Its alert role marks it as urgent for screen readers.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { look } from "./look";

/** A row of buttons at the lower edge, under the reason why the last press has failed. */
export const FooterBar = ({ error, children }: { error?: string; children?: ReactNode }) => (
  <View style={styles.bar}>
    {error ? (
      <Text role="alert" style={[look.error, styles.error]}>
        {error}
      </Text>
    ) : null}
    <View style={styles.row}>{children}</View>
  </View>
);

/**
 * Only the top border has a width, so the colour shows just as a thin line above the bar.
 */
const styles = StyleSheet.create({
  bar: {
    gap: theme.space.s,
    paddingTop: theme.space.m,
    paddingHorizontal: theme.space.l,
    paddingBottom: theme.space.l,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: theme.color.line,
    backgroundColor: theme.color.surface,
  },
  error: { textAlign: "center" },
  row: { flexDirection: "row", alignItems: "center", gap: theme.space.m },
});
