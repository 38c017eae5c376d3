/*
 * Draws the box of an alert: title, message, the caller's own content or a text field, and the
 * buttons. The typed text is kept in state here and leaves only through `onChoose`, together with
 * the button that was pressed. The box never closes itself; `open` in Alert.tsx passes the
 * `onChoose` that hides it and then runs the button's action. Switches in the theme decide on the
 * line under the title and on how the buttons are laid out.
 */
import { type ReactNode, useState } from "react";
import {
  type KeyboardTypeOptions,
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  useWindowDimensions,
  View,
} from "react-native";
import { ScrollView } from "../ScrollView";
import { Text, TextInput } from "../Text";
import { theme } from "../theme";
import type { AlertButton } from "./Alert";

export interface AlertContainerProps {
  /**
   * Left out, it becomes "提示"; an empty string leaves out the heading, and the message then names
   * the box for screen readers.
   */
  title?: string;
  /**
   * Replaces the default text look instead of adding to it, so size, line height, alignment and
   * colour must all come from here. `messageStyle`, in contrast, is laid over the default.
   */
  titleStyle?: StyleProp<TextStyle>;
  message?: string;
  messageStyle?: StyleProp<TextStyle>;
  /**
   * Left out, there is a single "确定". An empty list draws no buttons at all, and `onChoose` is
   * then never called.
   */
  buttons?: AlertButton[];
  /** "input" adds a text field. */
  alertType?: "default" | "input";
  placeholder?: string;
  /**
   * Only the value at the first render counts, since it seeds the state; a later change doesn't
   * reach the field.
   */
  defaultInputValue?: string;
  keyboardType?: KeyboardTypeOptions;
  /**
   * 20 characters if left out.
   */
  maxLength?: number;
  selectionColor?: string;
  /**
   * Replaces the default field look, including its height and border; the margins around the field
   * stay.
   */
  textInputStyle?: StyleProp<TextStyle>;
  /** Content below the message, instead of the text field. */
  renderContent?: () => ReactNode;
  /**
   * Called with the text for both alert types. Without a field it is `defaultInputValue` or "",
   * and `open` hands it to the button only for an alert with an input.
   */
  onChoose: (button: AlertButton, value: string) => void;
}

/**
 * Its button has no `onPress`, so a press does nothing but close the alert.
 */
const CONFIRM: AlertButton[] = [{ text: "确定" }];

export function AlertContainer(props: AlertContainerProps) {
  const { title = "提示", message = "", buttons = CONFIRM, alertType = "default" } = props;
  // With `renderContent` no text field is drawn, even for "input", so the value given to
  // `onChoose` remains this initial one.
  const [value, setValue] = useState(props.defaultInputValue ?? "");
  // Limits the message to the window height less 300, but not below 120: a height of 800 allows
  // 500, while 360 gives 120 instead of 60. Longer messages scroll. The hook renders again when
  // the window turns, so the limit follows.
  const { height } = useWindowDimensions();
  // The line needs space on both sides. Without it, the title's bottom padding is the whole gap,
  // which is why the message or the field then drops its own space at the top.
  const hasLine = theme.alert_title_seperator_line;
  const isInput = alertType === "input";

  return (
    <View role="alertdialog" aria-modal aria-label={title || message} style={styles.box}>
      {title ? (
        <Text
          role="heading"
          style={[
            styles.title,
            theme.alert_location_title === "left" && styles.left,
            isInput && !hasLine && { paddingBottom: theme.space.xs },
            props.titleStyle ?? styles.titleText,
          ]}
        >
          {title}
        </Text>
      ) : null}
      {hasLine && <View style={styles.line} />}
      {message ? (
        <ScrollView
          // Always leaves room for a few lines, even in landscape.
          style={{ flexGrow: 0, maxHeight: Math.max(height - 300, 120) }}
          bounces={false}
          contentContainerStyle={[
            styles.message,
            title && !hasLine ? { paddingTop: 0 } : null,
            isInput && { paddingBottom: 0 },
          ]}
        >
          <Text style={[styles.messageText, props.messageStyle]}>{message}</Text>
        </ScrollView>
      ) : null}
      {props.renderContent
        ? props.renderContent()
        : isInput && (
            <TextInput
              autoFocus
              aria-label={props.placeholder || title || message}
              value={value}
              onChangeText={setValue}
              placeholder={props.placeholder}
              placeholderTextColor={theme.color.textHint}
              keyboardType={props.keyboardType}
              maxLength={props.maxLength ?? 20}
              selectionColor={props.selectionColor ?? theme.color.accent}
              style={[
                styles.inputPlace,
                { marginTop: message ? theme.space.xs : hasLine ? theme.space.m : 0 },
                props.textInputStyle ?? styles.input,
              ]}
            />
          )}
      <AlertButtons buttons={buttons} onPress={(button) => props.onChoose(button, value)} />
    </View>
  );
}

interface AlertButtonsProps {
  buttons: AlertButton[];
  onPress: (button: AlertButton) => void;
}

/**
 * Lays out the buttons in the order given. In the "space-between" layout they fill the width and
 * have lines between them; in the others each has a fixed size of 70 by 48.
 */
function AlertButtons({ buttons, onPress }: AlertButtonsProps) {
  if (buttons.length === 0) return null;
  // Three buttons or more are stacked, except in the "right" layout, where they stay in a row.
  const isColumn = buttons.length > 2 && theme.alert_layout_bottom !== "right";
  const isWide = theme.alert_layout_bottom === "space-between";
  return (
    <View
      style={[
        styles.buttons,
        isColumn ? null : styles.row,
        theme.alert_layout_bottom === "right" && styles.right,
      ]}
    >
      {buttons.map((button, index) => {
        // Of two buttons, only the second gets the accent colour; with one, or with three and
        // more, all of them do. A button's own `textStyle` takes the place of either look.
        const isPrimary = buttons.length !== 2 || index === 1;
        // Lines are drawn below or to the right of a button, so the last one goes without.
        const isLast = index === buttons.length - 1;
        return (
          <Pressable
            // biome-ignore lint/suspicious/noArrayIndexKey: the buttons never change while shown
            key={index}
            role="button"
            style={({ pressed }) => [
              styles.button,
              isWide ? styles.wide : styles.small,
              isWide && !isColumn && styles.share,
              isWide && !isLast && (isColumn ? styles.lineBelow : styles.lineRight),
              pressed && styles.pressed,
              button.buttonContainerStyle,
            ]}
            onPress={() => onPress(button)}
          >
            <Text
              style={[
                styles.buttonText,
                button.textStyle ?? (isPrimary ? styles.primary : styles.default),
              ]}
            >
              {button.text ?? ""}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * Spread into each style that sets a border width, so that the field, the button area and the
 * dividers share one colour.
 */
const line = { borderColor: theme.color.line };

const styles = StyleSheet.create({
  box: {
    width: theme.alertWidth,
    maxWidth: "100%",
    overflow: "hidden",
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
  title: { paddingTop: theme.space.xl, paddingHorizontal: theme.space.xl, paddingBottom: 8 },
  titleText: {
    fontSize: theme.font.heading,
    lineHeight: 24,
    textAlign: "center",
    color: theme.color.text,
  },
  left: { alignSelf: "flex-start" },
  line: { height: StyleSheet.hairlineWidth, backgroundColor: theme.color.line },
  message: { paddingHorizontal: theme.space.xl, paddingVertical: theme.space.xl },
  messageText: {
    fontSize: theme.font.base,
    lineHeight: 20,
    textAlign: "center",
    color: theme.color.textSecondary,
  },
  inputPlace: { marginHorizontal: theme.space.xl, marginBottom: theme.space.xl },
  input: {
    height: theme.alertTextInputHeight,
    paddingLeft: 10,
    fontSize: theme.font.base,
    color: theme.color.text,
    borderWidth: 1,
    borderRadius: theme.radius.s,
    ...line,
  },
  buttons: { borderTopWidth: 0.5, ...line },
  row: { flexDirection: "row", justifyContent: "center" },
  right: { justifyContent: "flex-end" },
  button: { alignItems: "center", justifyContent: "center" },
  wide: { minHeight: 44, paddingVertical: theme.space.m },
  share: { flex: 1 },
  small: { width: 70, height: 48 },
  lineRight: { borderRightWidth: 0.5, ...line },
  lineBelow: { borderBottomWidth: 0.5, ...line },
  pressed: { backgroundColor: theme.color.pressed },
  buttonText: { paddingHorizontal: theme.space.s, textAlign: "center" },
  primary: { fontSize: theme.font.base, color: theme.color.accent },
  default: { fontSize: theme.font.base, color: theme.color.textSecondary },
});
