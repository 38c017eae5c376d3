import { Pressable, type ViewProps } from "react-native";

const keepPress = () => {};

/** Wraps buttons on a pressable card: a press on a disabled one would otherwise reach the card. */
export const PressStop = (props: Pick<ViewProps, "style" | "children">) => (
  <Pressable accessible={false} tabIndex={-1} onPress={keepPress} {...props} />
);
