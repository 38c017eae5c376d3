import { Pressable, type ViewProps } from "react-native";

const keepPress = () => {};

/** Round the buttons on a card that can be pressed: a disabled one would hand its press to the card. */
export const PressStop = (props: Pick<ViewProps, "style" | "children">) => (
  <Pressable accessible={false} tabIndex={-1} onPress={keepPress} {...props} />
);
