/*
 * Draws a text input with room for a cross and for the caller's own children at its right end. The
 * text lives with the caller: typing and the cross both report through `onChangeText`, and the
 * field itself only remembers whether it has the focus. The caller's props are spread first, so a
 * style, `onFocus` or `onBlur` passed in is replaced by the field's own.
 */
import type { ReactNode, Ref } from "react";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { Text, TextInput, type TextInputHandle, type TextInputProps } from "@/component/Text";
import { theme } from "@/component/theme";

interface LoginFieldProps extends TextInputProps {
  /**
   * Also serves as the input's accessible name.
   */
  placeholder: string;
  value: string;
  onChangeText: (text: string) => void;
  /**
   * Reaches the input with the other spread props, so a caller can focus it.
   */
  ref?: Ref<TextInputHandle>;
  /** Stands at the right end. */
  children?: ReactNode;
}

/** One line of the login form; while it is being edited, a cross empties it. */
export function LoginField({ children, ...input }: LoginFieldProps) {
  const [focused, setFocused] = useState(false);
  // An absent `editable` counts as editable; only an explicit false hides the cross.
  const canClear = focused && input.value !== "" && input.editable !== false;
  return (
    <View style={styles.field}>
      <TextInput
        {...input}
        style={styles.input}
        placeholderTextColor={theme.color.textHint}
        aria-label={input.placeholder}
        autoCorrect={false}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
      />
      {canClear && (
        <Pressable
          style={styles.clear}
          role="button"
          aria-label="清空"
          // Not `onPress`: by then the field can have lost the focus, and this button is gone.
          onPressIn={() => input.onChangeText("")}
        >
          <Text style={styles.cross}>×</Text>
        </Pressable>
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  field: {
    height: 50,
    marginBottom: theme.space.l,
    flexDirection: "row",
    alignItems: "center",
    borderRadius: 25,
    backgroundColor: theme.color.surface,
    overflow: "hidden",
  },
  input: {
    flex: 1,
    minWidth: 0,
    height: "100%",
    paddingHorizontal: 20,
    paddingVertical: 0,
    fontSize: theme.font.base,
    color: theme.color.text,
  },
  clear: { width: theme.touch, height: "100%", alignItems: "center", justifyContent: "center" },
  cross: { fontSize: 20, lineHeight: 24, color: theme.color.textHint },
});
