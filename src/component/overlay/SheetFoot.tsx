import { StyleSheet, View } from "react-native";
import { useInsets } from "../insets";
import { theme } from "../theme";

/** Extends a sheet behind the phone's lower bar, above which its content ends. */
export const SheetFoot = () => <View style={[styles.foot, { height: useInsets().bottom }]} />;

const styles = StyleSheet.create({
  foot: {
    position: "absolute",
    top: "100%",
    left: 0,
    right: 0,
    backgroundColor: theme.color.surface,
  },
});
