import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { deviceInfo } from "@/core/platform/device";
import { screenInsets } from "@/core/platform/screen";
import { phoneShape } from "../phoneShape";
import { theme } from "../theme";
import { LinearGradientButton, type LinearGradientButtonProps } from "./LinearGradientButton";

interface PageBottomButtonProps extends LinearGradientButtonProps {
  visible?: boolean;
  /** Laid over the bar. */
  style?: StyleProp<ViewStyle>;
}

/** The bar with the main action at the lower edge of a page. */
export function PageBottomButton({ visible = true, style, ...button }: PageBottomButtonProps) {
  if (!visible) return null;
  return (
    <View style={[styles.bar, style]}>
      <LinearGradientButton {...button} style={styles.button} />
    </View>
  );
}

function bottomSpace(): number {
  const shape = phoneShape();
  const more = shape === "android" ? deviceInfo().apiLevel < 34 : shape !== "plain";
  // The system's own bar lies over the lower edge of the app.
  return Math.max(more ? 30 : 20, screenInsets().bottom + theme.space.s);
}

const styles = StyleSheet.create({
  bar: {
    width: "100%",
    flexDirection: "row",
    justifyContent: "center",
    paddingTop: 10,
    paddingHorizontal: 20,
    paddingBottom: bottomSpace(),
    backgroundColor: theme.color.surface,
  },
  button: { flex: 1, height: 44 },
});

/** The same bar, for a page with several actions. */
export const pageBottomBar = styles.bar;
