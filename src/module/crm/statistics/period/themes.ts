import { colors } from "@/core/look/colors";

/**
 * "dark" is for the dashboard's coloured header, "light" for white. Inactive tabs have no fill, and
 * the date button has a tab's border: `tabBackgroundColor` and `dateBorderColor` aren't used.
 */
export const DateTabThemeColor = {
  dark: {
    tabTextColor: "#fff",
    activeTabTextColor: "#fff",
    tabBorderColor: "#fff",
    activeTabBorderColor: "#fff",
    activeTabBackgroundColor: "#FFB366",
    dateBackgroundColor: "transparent",
    dateTextColor: "#fff",
    imgSource: "filledDown",
    tabBackgroundColor: "transparent",
    dateBorderColor: "#fff",
  },
  light: {
    tabTextColor: colors.fontLabel,
    activeTabTextColor: colors.taskActive,
    tabBorderColor: colors.borderE0,
    activeTabBorderColor: colors.taskActive,
    activeTabBackgroundColor: "#fff",
    dateBackgroundColor: colors.bgF7,
    dateTextColor: colors.fontLabel,
    imgSource: "filledDown",
    tabBackgroundColor: "#fff",
    dateBorderColor: colors.bgF7,
  },
} as const;

export type DateTabTheme = keyof typeof DateTabThemeColor;
