import { StyleSheet, View, type ViewProps } from "react-native";
import { theme } from "../theme";

/** The white surface with round upper corners that fills a screen under its header. */
export const PageSheet = ({ style, ...props }: ViewProps) => (
  <View style={[styles.sheet, style]} {...props} />
);

const styles = StyleSheet.create({
  sheet: {
    flex: 1,
    marginTop: theme.space.s,
    overflow: "hidden",
    borderTopLeftRadius: theme.radius.sheet,
    borderTopRightRadius: theme.radius.sheet,
    backgroundColor: theme.color.surface,
  },
});
