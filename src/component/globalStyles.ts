import { StyleSheet } from "react-native";
import { colors } from "@/core/look/colors";
import { deviceInfo } from "@/core/platform/device";

/** Styles from which many screens build their rows. */
export const globalStyles = StyleSheet.create({
  switchStyle: deviceInfo().os === "ios" ? { transform: [{ scale: 0.7 }] } : {},
  flexRow: { flexDirection: "row", alignItems: "center", justifyContent: "flex-start" },
  flexRowCenter: { flexDirection: "row", alignItems: "center", justifyContent: "center" },
  flexRowBetween: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  titleT: { fontSize: 16, color: colors.fontActiveDark },
  descT: { fontSize: 12, color: colors.fontInactiveDark },
  dropdownStyle: {
    width: 120,
    height: 90,
    borderWidth: 0,
    borderRadius: 12,
    shadowColor: "#000",
    shadowOffset: { width: 0, height: 2 },
    shadowOpacity: 0.1,
    shadowRadius: 2,
    elevation: 1,
  },
  dropdownTextStyle: {
    height: 45,
    fontSize: 14,
    lineHeight: 23,
    textAlign: "center",
    textAlignVertical: "center",
    color: colors.fontActiveDark,
  },
});
