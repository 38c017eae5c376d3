import type { ReactNode } from "react";
import { Pressable, type StyleProp, type ViewStyle } from "react-native";

/**
 * A control that is disabled lets a press through to what lies under it. On a card that is
 * pressable itself, a second tap on "提交中…" would open the chat: this keeps it.
 */
export const KeepsPress = (props: { style?: StyleProp<ViewStyle>; children: ReactNode }) => (
  <Pressable accessible={false} tabIndex={-1} onPress={() => {}} {...props} />
);
