import { StyleSheet } from "react-native";
import { theme } from "@/component/theme";

/** How texts and controls look in all sheets about visits. */
export const purchaseStyles = StyleSheet.create({
  section: { marginTop: theme.space.m },
  label: { fontSize: theme.font.body, lineHeight: 21, fontWeight: "700", color: theme.color.text },
  body: { fontSize: theme.font.body, lineHeight: 21, color: theme.color.text },
  caption: { fontSize: theme.font.caption, lineHeight: 18, color: theme.color.textSecondary },
  link: { fontSize: theme.font.body, lineHeight: 21, color: theme.color.accent },
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: theme.space.s },
  choice: {
    minHeight: theme.touch,
    alignItems: "center",
    justifyContent: "center",
    paddingHorizontal: theme.space.m,
    borderWidth: 1,
    borderColor: "#DFE2E8",
    borderRadius: theme.radius.m,
  },
  selected: { borderColor: theme.color.accent, backgroundColor: "#EDF2FF" },
  input: {
    minHeight: 84,
    maxHeight: 160,
    padding: 10,
    borderWidth: 1,
    borderColor: "#DFE2E8",
    borderRadius: theme.radius.m,
    fontSize: theme.font.body,
    lineHeight: 21,
    color: theme.color.text,
    textAlignVertical: "top",
  },
  card: {
    gap: theme.space.xs,
    padding: theme.space.m,
    borderWidth: 1,
    borderColor: theme.color.line,
    borderRadius: theme.radius.l,
  },
  button: { minHeight: 46, borderRadius: 23 },
  buttonText: { fontSize: theme.font.base, fontWeight: "700" },
  disabled: { opacity: 0.45 },
  /** A save whose outcome is open. */
  notice: { borderColor: "#F3D9AE", backgroundColor: "#FFF3DF" },
  /** Links side by side. Their touch areas extend into the space around them. */
  links: { flexDirection: "row", flexWrap: "wrap", columnGap: theme.space.xl, marginVertical: -6 },
  /** Lines one under the other. */
  stack: { gap: theme.space.s },
});
