/*
 * Edits a row as free text or as a phone number. Each keystroke or paste is reported at once, as
 * both stored value and shown text, and the field displays whatever the form passes back. Phone
 * input is filtered before it is reported, so the form receives only digits and whitespace from
 * it.
 */
import { StyleSheet } from "react-native";
import { colors } from "@/core/look/colors";
import { TextInput } from "../../Text";
import type { FormRowProps } from "../types";

const PHONE_LENGTH = 11;

/**
 * Keeps digits and spaces. A pasted number that is too long loses its spaces first, and only then
 * its end.
 */
export function phoneText(typed: string, maxLength = PHONE_LENGTH): string {
  // With a limit of 11, "123 4567" is short enough and keeps its space. "123 4567 8901" has 13
  // characters, so it loses its spaces and fits exactly as "12345678901".
  const text = typed.replace(/[^\d\s]/g, "");
  return text.length > maxLength ? text.replace(/\s/g, "").slice(0, maxLength) : text;
}

/** Typed text, or a phone number of digits and spaces. */
export function TextEditor({ item, value, callBack }: FormRowProps) {
  const { key, disabled = false, keyboardType, inputType, multiline } = item;
  const isPhone = inputType === "phone";
  const change = (typed: string) => {
    // An undefined maxLength makes phoneText use its default of 11.
    const text = isPhone ? phoneText(typed, item.maxLength) : typed;
    callBack(key, text, text);
  };
  // For phones the input gets no maxLength of its own, because it would cut a pasted number before
  // its spaces could be removed.
  return (
    <TextInput
      aria-label={item.title}
      style={[
        styles.input,
        keyboardType === "numeric" ? styles.narrow : styles.wide,
        item.alignColumn && styles.underTitle,
        multiline && styles.multiline,
        disabled && styles.disabled,
      ]}
      value={String(value ?? "")}
      placeholder={item.placeholder ?? "请输入"}
      placeholderTextColor={colors.fontGray}
      maxLength={isPhone ? undefined : item.maxLength}
      keyboardType={isPhone ? "phone-pad" : keyboardType}
      multiline={multiline}
      editable={!disabled}
      onChangeText={change}
    />
  );
}

/**
 * Later entries in the style array win, so underTitle must follow narrow to replace its automatic
 * left margin.
 */
const styles = StyleSheet.create({
  input: {
    minHeight: 44,
    padding: 0,
    textAlign: "right",
    fontSize: 14,
    color: colors.fontBase,
  },
  wide: { flex: 1, minWidth: 0 },
  narrow: { width: 120, marginLeft: "auto" },
  underTitle: { marginLeft: 0, textAlign: "left" },
  multiline: { paddingVertical: 12, textAlignVertical: "center" },
  disabled: { color: colors.fontGray },
});
