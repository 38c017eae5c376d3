import type { ReactNode } from "react";
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  type ViewStyle,
} from "react-native";
import { CardBox } from "@/component/card/CardBox";
import { CardTitle } from "@/component/card/CardTitle";
import { ViewMore } from "@/component/card/ViewMore";
import { theme } from "@/component/theme";

interface ContainerBoxProps {
  title: string;
  onPress?: () => void;
  rightTxt?: string;
  rightTxtStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A titled card. With `onPress` it has a link, and can be pressed anywhere. */
export function ContainerBox({ title, onPress, children, ...look }: ContainerBoxProps) {
  const card = (
    <CardBox style={[styles.card, look.style]}>
      <CardTitle title={title}>
        {onPress && (
          <ViewMore title={look.rightTxt} titleStyle={look.rightTxtStyle} onPress={onPress} />
        )}
      </CardTitle>
      {children}
    </CardBox>
  );
  if (!onPress) return card;
  // An accessible card would hide its controls from screen readers, which have the link.
  return (
    <Pressable accessible={false} tabIndex={-1} onPress={onPress}>
      {card}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { borderWidth: 1, borderColor: theme.color.surface, backgroundColor: "#FAFCFF" },
});
