/*
 * Supplies the pressable pieces and the error line that the purchase screens share. `Control` is
 * the base, adding the button role and the fading, and `Choice` builds a radio option on it;
 * `PrimaryButton` wraps the general button instead.
 */
import type { ReactNode } from "react";
import {
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  type ViewStyle,
} from "react-native";
import { Button, type ButtonProps } from "@/component/button/Button";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { look } from "../card/look";
import { purchaseStyles } from "./purchaseStyles";

interface ControlProps extends Omit<PressableProps, "style" | "children"> {
  /**
   * A plain style, not the function that Pressable also accepts, because `Control` needs that
   * function itself to add the fading.
   */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Faded while it is disabled or pressed. */
export const Control = ({ style, ...props }: ControlProps) => (
  <Pressable
    role="button"
    {...props}
    style={({ pressed }) => [style, (props.disabled || pressed) && purchaseStyles.disabled]}
  />
);

/**
 * The props are spread last, so a `style` from the caller replaces the default one, including its
 * fading when disabled.
 */
export const PrimaryButton = (props: ButtonProps) => (
  <Button
    look="filled"
    style={[purchaseStyles.button, props.disabled && purchaseStyles.disabled]}
    textStyle={purchaseStyles.buttonText}
    {...props}
  />
);

/** One of several bordered options. `icon` stands above its text. */
export function Choice(props: ControlProps & { chosen: boolean; icon?: string }) {
  // `style` is taken out so that it can be merged after the choice's own styles; left in `others`,
  // it would be overwritten.
  const { chosen, icon, children, style, ...others } = props;
  const text = [purchaseStyles.body, chosen && styles.chosen];
  // The role given here replaces the "button" of `Control`, which spreads its props after its own
  // role.
  return (
    <Control
      role="radio"
      aria-checked={chosen}
      {...others}
      style={[purchaseStyles.choice, chosen && purchaseStyles.selected, style]}
    >
      {!!icon && (
        <Text aria-hidden style={[text, styles.icon]}>
          {icon}
        </Text>
      )}
      <Text style={text}>{children}</Text>
    </Control>
  );
}

/** Read out when it appears. Renders nothing for an empty string. */
export const ErrorLine = ({ children, testID }: { children: string; testID?: string }) =>
  children !== "" && (
    <Text role="alert" testID={testID} style={look.error}>
      {children}
    </Text>
  );

const styles = StyleSheet.create({
  chosen: { color: theme.color.accent, fontWeight: "700" },
  icon: { fontSize: theme.font.heading, lineHeight: 24 },
});
