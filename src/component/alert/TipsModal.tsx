/*
 * Draws a pressable label with a small icon and explains it in a dialog. The explanation goes
 * through the shared `Dialog`, so it takes the place of any dialog that is open. This component
 * keeps no state of its own.
 */
import type { ReactNode } from "react";
import {
  Image,
  type ImageSourcePropType,
  type ImageStyle,
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from "react-native";
import { colors } from "@/core/look/colors";
import { reach } from "../reach";
import { ScrollView } from "../ScrollView";
import { Text } from "../Text";
import { theme } from "../theme";
import { Dialog } from "./Dialog";

interface TipsModalProps {
  labelText: string;
  /**
   * Styles the label in the row, not the `title` of the dialog.
   */
  titleStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
  /**
   * Applies to the picture or, if there is none, to the ring around the question mark.
   */
  imgStyle?: StyleProp<ImageStyle>;
  /** In place of the question mark. */
  imageSource?: ImageSourcePropType;
  /** The explanation. */
  tipsNode: ReactNode;
  /** Title of the dialog. */
  title?: string;
}

/** A label with a question mark; a press explains it. */
export function TipsModal({ labelText, tipsNode, title = "", ...look }: TipsModalProps) {
  // The button has no `onTap`, so a press just closes the dialog. The returned promise is left
  // alone, because nothing depends on an answer.
  const explain = () =>
    Dialog.show({
      title,
      render: (
        <ScrollView style={styles.tips} showsVerticalScrollIndicator={false}>
          {tipsNode}
        </ScrollView>
      ),
      buttons: [{ text: "确定", style: { color: colors.businessActive } }],
    });
  return (
    <Pressable
      role="button"
      aria-label={`${labelText} 说明`}
      style={[styles.row, reach(12), look.style]}
      onPress={explain}
    >
      <Text style={[styles.label, look.titleStyle]}>{labelText}</Text>
      {look.imageSource ? (
        <Image source={look.imageSource} style={[styles.icon, look.imgStyle]} />
      ) : (
        <View style={[styles.icon, styles.mark, look.imgStyle as StyleProp<ViewStyle>]}>
          <Text style={styles.sign}>?</Text>
        </View>
      )}
    </Pressable>
  );
}

/**
 * The radius of 8 is half the icon's 16, which makes the mark a circle. An explanation taller than
 * 360 scrolls.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center" },
  label: { paddingLeft: 6, fontSize: 16, color: colors.fontBase },
  icon: { width: 16, height: 16, marginLeft: 6 },
  mark: {
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 8,
    borderWidth: 1,
    borderColor: theme.color.textHint,
  },
  sign: { fontSize: 11, lineHeight: 13, color: theme.color.textHint },
  tips: { maxHeight: 360, marginBottom: theme.space.l },
});
