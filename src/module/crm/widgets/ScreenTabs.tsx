/*
 * Supplies only the look of the tabs; matching the current tab, reporting presses and scrolling
 * are left to PillStrip, which receives the props unchanged along with lookOf.
 */
import { StyleSheet } from "react-native";
import { colors } from "@/core/look/colors";
import { PillStrip, type PillTab, type ScreenTabsProps } from "./PillStrip";

/** Tabs as outlined pills, the current one in the list's accent. */
export function ScreenTabs<Tab extends PillTab>(props: ScreenTabsProps<Tab>) {
  const { activeColor = colors.clientActive, tabItemStyle } = props;
  return (
    <PillStrip
      {...props}
      lookOf={(isActive) => {
        // Later styles win. The count shares the title's colour but not its bold weight, and the
        // accent border of the current tab overrides a borderColor from tabItemStyle.
        const text = [styles.text, isActive && { color: activeColor }];
        return {
          pill: [styles.pill, tabItemStyle, isActive && { borderColor: activeColor }],
          title: [text, isActive && styles.bold],
          count: text,
        };
      }}
    />
  );
}

const styles = StyleSheet.create({
  pill: {
    height: 28,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: colors.borderE0,
    backgroundColor: colors.bgWhite,
  },
  text: { fontSize: 13, color: colors.fontLabel },
  bold: { fontWeight: "bold" },
});
