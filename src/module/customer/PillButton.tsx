/*
 * Passes everything but the color on to the shared Button, after its own styles, and uses the
 * color for both text and border.
 */
import { StyleSheet } from "react-native";
import { Button, type ButtonProps } from "@/component/button/Button";
import { theme } from "@/component/theme";

/** The small action at the end of a row or card. */
export const PillButton = ({
  color = theme.color.accent,
  ...props
}: Pick<ButtonProps, "text" | "disabled" | "onPress"> & { color?: string }) => (
  <Button
    style={styles.target}
    textStyle={[styles.pill, { color, borderColor: color }]}
    {...props}
  />
);

/**
 * One text line gives a height of 30 (19 + 2 × 4.5 + 2 × 1), so radius 15 rounds the ends fully.
 */
const styles = StyleSheet.create({
  target: { alignSelf: "auto", paddingLeft: 6 },
  pill: {
    paddingHorizontal: 14,
    paddingVertical: 4.5,
    borderWidth: 1,
    borderRadius: 15,
    fontSize: theme.font.subhead,
    lineHeight: 19,
  },
});
