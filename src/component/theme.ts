import { colors } from "@/core/look/colors";

/**
 * The look of the shared components. They take colours, sizes and distances from here; what only
 * one component needs stays in its file.
 */
export const theme = {
  color: {
    text: colors.fontActiveDark,
    textSecondary: colors.fontLabel,
    textHint: colors.fontInactiveDark,
    textOnAccent: colors.fontWhite,
    accent: colors.clientBlue,
    danger: colors.clientRed,
    surface: colors.bgWhite,
    page: colors.bgF7,
    line: colors.lineEB,
    /** A box on a white card. */
    inset: "#F4F6FA",
    /** Background while pressed. */
    pressed: "#0000000D",
    mask: "#00000080",
    popupMask: "#00000066",
    toast: "#1D2125E6",
  },
  font: { caption: 12, subhead: 13, body: 14, base: 16, heading: 18 },
  space: { xs: 4, s: 8, m: 12, l: 16, xl: 20 },
  radius: { s: 4, m: 8, l: 12, sheet: 16 },
  /** Minimum size of a touch target. */
  touch: 44,
  optionHeight: 54,
  alertWidth: 300,
  alertTextInputHeight: 40,

  /** "space-between": buttons share the width; "right": small buttons at the right. */
  alert_layout_bottom: "space-between" as "space-between" | "right" | "center",
  alert_title_seperator_line: false as boolean,
  alert_location_title: "center" as "center" | "left",
};
