/*
 * Stretches a picture over the available space and draws the children on top, with a bundled image
 * as the default.
 */
import type { ReactNode } from "react";
import {
  ImageBackground,
  type ImageSourcePropType,
  type StyleProp,
  StyleSheet,
  type ViewStyle,
} from "react-native";
import background from "@/resource/contacts/main_back_img.png";

interface GradientContainerProps {
  imgSource?: ImageSourcePropType;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The soft background picture behind a whole screen. */
export function GradientContainer({
  imgSource = background,
  style,
  children,
}: GradientContainerProps) {
  // The caller's `style` comes last, so it can override the full width and the flex.
  return (
    <ImageBackground source={imgSource} resizeMode="cover" style={[styles.container, style]}>
      {children}
    </ImageBackground>
  );
}

const styles = StyleSheet.create({ container: { flex: 1, width: "100%" } });
