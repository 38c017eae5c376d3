import { type Ref, useImperativeHandle, useLayoutEffect, useRef } from "react";
import {
  Text as NativeText,
  TextInput as NativeTextInput,
  StyleSheet,
  type TextInputProps,
  type TextProps,
} from "react-native";
import { colors } from "@/core/look/colors";
import { deviceInfo } from "@/core/platform/device";
import { TEXT_FONT } from "@/core/platform/font";

const styles = StyleSheet.create({
  family: deviceInfo().os === "android" ? { fontFamily: TEXT_FONT } : {},
  /** By default, Android takes a field's text colour from its theme: white in dark mode. */
  ink: { color: colors.fontBase },
});

/**
 * Every text of the app: its size ignores the phone's font-size setting, so that layouts hold.
 * Android draws the weights of a named family as regular below 700, and as bold from there on.
 */
export function Text({ style, ...props }: TextProps) {
  return <NativeText allowFontScaling={false} {...props} style={[styles.family, style]} />;
}

/** Closes its keyboard on unmount; React Native would leave it open for the next field. */
export function TextInput({
  style,
  ref,
  ...props
}: TextInputProps & { ref?: Ref<TextInputHandle> }) {
  const field = useRef<TextInputHandle>(null);
  useImperativeHandle(ref, () => field.current as TextInputHandle, []);
  useLayoutEffect(() => {
    const shown = field.current;
    // Does nothing unless this field has the keyboard.
    return () => shown?.blur();
  }, []);
  return (
    <NativeTextInput
      ref={field}
      allowFontScaling={false}
      {...props}
      style={[styles.family, styles.ink, style]}
    />
  );
}

/** What a ref to a text field holds. */
export type TextInputHandle = NativeTextInput;

export type { TextInputProps, TextProps };
