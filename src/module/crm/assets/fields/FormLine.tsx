/*
 * Lays out a caption with its content, and picks the control for one line of an account from the
 * line's `holds`: a switch for "flag", a button that shows the chosen text for "platform", and a
 * text input for the rest. `LineControl` keeps no value of its own: it shows `value` and passes
 * changes to the owner through `onChange`, while the platform button only calls `onPressPlatform`.
 * A line's rule is checked when its input loses the focus, not while typing.
 */
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { LineInput } from "@/component/form/LineInput";
import { Toggle } from "@/component/form/Toggle";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";
import { toast } from "@/core/look/toast";
import { asText } from "@/core/reading/answer";
import type { AccountLine } from "../accounts";
import { isSet } from "../records";

interface FormLineProps {
  caption: string;
  required?: boolean;
  children: ReactNode;
}

/** A caption with its content beside it. */
export const FormLine = ({ caption, required, children }: FormLineProps) => (
  <View style={styles.line}>
    <Text style={styles.caption}>
      {required && <Text style={styles.star}>* </Text>}
      {caption}：
    </Text>
    {children}
  </View>
);

export interface LineControlProps {
  line: Omit<AccountLine, "field">;
  value: unknown;
  /** For an input; by default it fills the line. */
  width?: number;
  autoFocus?: boolean;
  disabled?: boolean;
  /**
   * Called for each change of an input, so the owner also gets texts that the line's rule refuses.
   */
  onChange(value: string | boolean): void;
  /** Called when an input with a valid text loses the focus. */
  onAccepted?: (() => void) | undefined;
  onPressPlatform?(): void;
}

/** The input, switch or choice of one line. */
export function LineControl(props: LineControlProps) {
  const { line, value, width, disabled = false, onChange } = props;
  const { caption, holds, rule } = line;
  const text = asText(value) ?? "";

  if (holds === "flag") {
    return (
      <Toggle
        accessibilityLabel={caption}
        disabled={disabled}
        value={isSet(value)}
        onValueChange={onChange}
      />
    );
  }
  if (holds === "platform") {
    return (
      <Pressable
        role="button"
        aria-label={`${caption} ${text || "请选择"}`}
        disabled={disabled}
        style={styles.choice}
        onPress={props.onPressPlatform}
      >
        <Text style={[styles.chosen, !text && styles.unchosen]}>{text || "请选择"}</Text>
      </Pressable>
    );
  }
  // A refused text, such as "138" for a phone number with a rule, has already gone through
  // `onChange` and is not taken back; the message is shown and `onAccepted` is left out. A line
  // without a rule accepts whatever was typed.
  const leave = (left: string) => {
    if (rule && !rule.holds(left)) toast.show(rule.message, 2);
    else props.onAccepted?.();
  };
  // A disabled input gets no `onBlur`, so a value that can't be edited never raises a message or
  // counts as accepted.
  return (
    <LineInput
      aria-label={caption}
      isPhone={holds === "phone"}
      value={text}
      autoFocus={props.autoFocus}
      {...(disabled ? { editable: false, tabIndex: -1 } : { onBlur: leave })}
      style={[styles.input, width ? { width } : styles.filling]}
      onChangeText={onChange}
    />
  );
}

const styles = StyleSheet.create({
  line: { minHeight: 44, flexDirection: "row", alignItems: "center" },
  caption: { flexShrink: 0, fontSize: 13, color: colors.fontLabel },
  star: { color: colors.clientRed },
  input: {
    height: 36,
    minWidth: 0,
    flexShrink: 1,
    borderBottomWidth: 1,
    borderBottomColor: colors.borderE0,
  },
  filling: { flex: 1 },
  choice: { minHeight: 44, flex: 1, justifyContent: "center" },
  chosen: { fontSize: 14, color: colors.fontBase, textDecorationLine: "underline" },
  unchosen: { color: colors.fontGray },
});
