/*
 * Draws a pressable row of a title and a right arrow, and leaves what a press does to `onPress`.
 */
import type { ReactNode } from "react";
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from "react-native";
import { colors } from "@/core/look/colors";
import { Icon } from "../Icon";
import { reach } from "../reach";
import { Text } from "../Text";

interface ViewMoreProps {
  /**
   * A string is drawn as small grey text with `titleStyle` on top. Any other node is placed as it
   * is, and `titleStyle` then has no effect.
   */
  title?: ReactNode;
  onPress?: () => void;
  titleStyle?: StyleProp<TextStyle>;
  iconStyle?: StyleProp<ViewStyle>;
  containerStyle?: StyleProp<ViewStyle>;
}

/** A link in a card's title to the full content, of which the card shows only a part. */
export function ViewMore({ title = "查看更多", onPress, ...props }: ViewMoreProps) {
  // The style is a function so that the whole link, arrow included, dims to 0.6 while it is held
  // down.
  return (
    <Pressable
      role="button"
      style={({ pressed }) => [reach(14), pressed && styles.pressed]}
      onPress={onPress}
    >
      <View style={[styles.row, props.containerStyle]}>
        {typeof title === "string" ? (
          <Text style={[styles.title, props.titleStyle]}>{title}</Text>
        ) : (
          title
        )}
        <Icon name="right" color={colors.fontInactiveDark} style={props.iconStyle} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center" },
  title: { fontSize: 12, color: colors.fontInactiveDark },
  pressed: { opacity: 0.6 },
});
