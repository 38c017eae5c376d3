import { colors } from "@/core/colors";

/** "dark" stands on the dashboard's coloured header, "light" on white. */
export const DateTabThemeColor = {
  dark: {
    tabTextColor: "#fff",
    activeTabTextColor: "#fff",
    tabBorderColor: "#fff",
    activeTabBorderColor: "#fff",
    activeTabBackgroundColor: "#FFB366",
    dateBackgroundColor: "transparent",
    dateTextColor: "#fff",
  },
  light: {
    tabTextColor: colors.fontLabel,
    activeTabTextColor: colors.taskActive,
    tabBorderColor: colors.borderE0,
    activeTabBorderColor: colors.taskActive,
    activeTabBackgroundColor: "#fff",
    dateBackgroundColor: colors.bgF7,
    dateTextColor: colors.fontLabel,
  },
};

export type DateTabTheme = keyof typeof DateTabThemeColor;
