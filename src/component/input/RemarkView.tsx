/*
 * Puts a multiline text input in a padded box, with a counter below it if the length is limited.
 * The owner holds the text: the box displays `value` and hands the input's events on.
 */
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from "react-native";
import { colors } from "@/core/look/colors";
import { hideKeyboard } from "@/core/platform/keyboard";
import { Text, TextInput, type TextInputProps } from "../Text";

interface RemarkViewProps
  extends Pick<
    TextInputProps,
    | "onChangeText"
    | "placeholder"
    | "editable"
    | "autoFocus"
    | "onSubmitEditing"
    | "onChange"
    | "onContentSizeChange"
    | "onFocus"
    | "onBlur"
    | "onSelectionChange"
  > {
  /**
   * Null and undefined are shown as an empty text and counted as 0, so the input stays controlled.
   */
  value?: string | null;
  /** Counted like `value.length`; 0 or null: no limit and no counter. */
  maxLength?: number | null;
  /**
   * Goes to the box, while `inputStyle` goes to the text input; each is applied last and so
   * overrides the built-in style.
   */
  style?: StyleProp<ViewStyle>;
  inputStyle?: StyleProp<TextStyle>;
}

/** A box for a free text of several lines, with a counter. */
export function RemarkView({
  value,
  maxLength = 200,
  placeholder = "请输入",
  onSubmitEditing = hideKeyboard,
  style,
  inputStyle,
  ...input
}: RemarkViewProps) {
  // Turns 0 and null into undefined, which lifts the limit and hides the counter. Leaving
  // `maxLength` out is different: the default of 200 applies.
  const limit = maxLength || undefined;
  return (
    <View style={[styles.box, style]}>
      <TextInput
        {...input}
        multiline
        aria-label={placeholder}
        style={[styles.input, inputStyle]}
        value={value ?? ""}
        maxLength={limit}
        placeholder={placeholder}
        placeholderTextColor="#999"
        underlineColorAndroid="transparent"
        onSubmitEditing={onSubmitEditing}
      />
      {limit !== undefined && (
        <Text style={styles.counter}>
          {value?.length ?? 0}/{limit}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { width: "100%", padding: 10, borderRadius: 6, backgroundColor: colors.bgF7 },
  input: {
    minHeight: 100,
    padding: 0,
    fontSize: 13,
    lineHeight: 20,
    textAlignVertical: "top",
    color: colors.fontActiveDark,
    backgroundColor: "#f7f7f7",
  },
  counter: { marginTop: 4, alignSelf: "flex-end", fontSize: 12, color: "#999" },
});
