/*
 * Draws the dashboard's type tabs with PillStrip and keeps the current one in its own state. A
 * press first moves the highlight and then tells the parent, which changes the panel. Pills are
 * outlined in white, and the active one is filled white with a coloured title.
 */
import { useState } from "react";
import { type StyleProp, StyleSheet, type ViewStyle } from "react-native";
import { colors } from "@/core/look/colors";
import { PillStrip } from "../../widgets/PillStrip";
import { defaultTypeOption, type TypeTabItem, typeTabItems } from "../options";

interface TypeTabsProps {
  onChangeTab: (item: TypeTabItem) => void;
  tabStyle?: StyleProp<ViewStyle>;
  tabItemStyle?: StyleProp<ViewStyle>;
  animated?: boolean;
  /**
   * If this is set below 72, the pill style still holds its minWidth of 72 unless tabItemStyle
   * overrides it.
   */
  itemWidth?: number;
}

/** The dashboard's tabs for the user's role, white on a coloured background. */
export function TypeTabs({ onChangeTab, tabItemStyle, itemWidth = 72, ...strip }: TypeTabsProps) {
  // No prop sets the current tab, so a parent can't move it after mounting.
  const [activeKey, setActiveKey] = useState(() => defaultTypeOption().key);
  return (
    <PillStrip
      {...strip}
      itemWidth={itemWidth}
      tabItems={typeTabItems().map((item) => ({ ...item, title: item.label }))}
      currentTab={activeKey}
      onChangeTab={({ key, label }) => {
        setActiveKey(key);
        // Passes on only the option's own two fields; the title was added just for the strip.
        onChangeTab({ key, label });
      }}
      lookOf={(isActive) => ({
        pill: [styles.pill, isActive && styles.activePill, tabItemStyle],
        title: [styles.title, isActive && styles.activeTitle],
        count: undefined,
      })}
    />
  );
}

const styles = StyleSheet.create({
  pill: {
    minWidth: 72,
    height: 26,
    // With the strip's own 8, pills stand 10 apart.
    marginRight: 2,
    justifyContent: "center",
    borderRadius: 13,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.bgWhite,
  },
  activePill: { backgroundColor: colors.bgWhite },
  title: { fontSize: 12, color: colors.fontWhite },
  activeTitle: { color: colors.taskActive },
});
