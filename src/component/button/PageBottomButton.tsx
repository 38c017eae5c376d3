import { type StyleProp, StyleSheet, View, type ViewProps, type ViewStyle } from "react-native";
import { deviceInfo } from "@/core/platform/device";
import { useInsets } from "../insets";
import { phoneShape } from "../phoneShape";
import { theme } from "../theme";
import { LinearGradientButton, type LinearGradientButtonProps } from "./LinearGradientButton";

interface PageBottomButtonProps extends LinearGradientButtonProps {
  visible?: boolean;
  /** Style of the bar, not of the button. */
  style?: StyleProp<ViewStyle>;
}

/** The bar with the main action at the lower edge of a page. */
export function PageBottomButton({ visible = true, style, ...button }: PageBottomButtonProps) {
  if (!visible) return null;
  return (
    <PageBottomBar style={style}>
      <LinearGradientButton {...button} style={styles.button} />
    </PageBottomBar>
  );
}

/** The bar at the lower edge of a page with several actions. */
export function PageBottomBar({ style, ...props }: ViewProps) {
  const { top, bottom } = useInsets();
  const shape = phoneShape(top);
  const more = shape === "android" ? deviceInfo().apiLevel < 34 : shape !== "plain";
  // This space includes the phone's own bar, but leaves at least `space.s` above it.
  const paddingBottom = Math.max((more ? 30 : 20) - bottom, theme.space.s);
  return <View style={[styles.bar, { paddingBottom }, style]} {...props} />;
}

const styles = StyleSheet.create({
  bar: {
    width: "100%",
    flexDirection: "row",
    justifyContent: "center",
    paddingTop: 10,
    paddingHorizontal: 20,
    backgroundColor: theme.color.surface,
  },
  button: { flex: 1, height: 44 },
});
