import type { Ref } from "react";
import { StyleSheet } from "react-native";
import { colors } from "@/core/look/colors";
import { TextInput, type TextInputHandle, type TextInputProps } from "../Text";
import { phoneText } from "./editors/TextEditor";

interface LineInputProps extends Omit<TextInputProps, "onBlur" | "multiline"> {
  "aria-label": string;
  value: string;
  onChangeText(text: string): void;
  /** Gets the text as it is when the field loses the focus. */
  onBlur?: ((text: string) => void) | undefined;
  /** For a phone number: digits and spaces, at most `maxLength`, by default 11. */
  isPhone?: boolean;
  ref?: Ref<TextInputHandle>;
}

/** One line of text. */
export function LineInput({ isPhone, onChangeText, onBlur, style, ...props }: LineInputProps) {
  return (
    <TextInput
      autoCorrect={false}
      placeholderTextColor={colors.fontGray}
      {...props}
      // The field's own limit would cut a pasted number before its spaces are dropped.
      {...(isPhone && { keyboardType: "phone-pad", maxLength: undefined })}
      style={[styles.input, style]}
      onChangeText={(typed) => onChangeText(isPhone ? phoneText(typed, props.maxLength) : typed)}
      onBlur={() => onBlur?.(props.value)}
    />
  );
}

const styles = StyleSheet.create({ input: { padding: 0, fontSize: 14, color: colors.fontBase } });
