/*
 * Asks for one line of text in an overlay and gives the answer to the caller's callbacks. `show`
 * keeps the current overlay in `open`, which is shared by the whole module, while the box holds
 * the typed text and decides when the confirm button works. A confirmed text is cleaned, checked
 * against the number limits, and then either passed to `onConfirm` or refused with a toast. Both
 * buttons answer through `closeAnd`, which hides the dialog before it runs the callback.
 */
import { useState } from "react";
import {
  type KeyboardTypeOptions,
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  useWindowDimensions,
  View,
} from "react-native";
import { DividerLineH } from "@/component/card/DividerLineH";
import { LineInput } from "@/component/form/LineInput";
import { type Overlay, showOverlay } from "@/component/overlay/showOverlay";
import { ScrollView } from "@/component/ScrollView";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";
import { toast } from "@/core/look/toast";
import { numberUtils } from "@/core/numbers/numberUtils";
import { deviceInfo } from "@/core/platform/device";
import { hideKeyboard } from "@/core/platform/keyboard";
import { validateUtils } from "@/core/reading/validate";
import { stringUtils } from "@/core/text/stringUtils";

export interface InputDlgProps {
  title?: string;
  subTitle?: string | number;
  subTitleStyle?: StyleProp<TextStyle>;
  hint?: string;
  defaultText?: string | number;
  maxLength?: number;
  /** "mobile", the default, asks for a phone number; anything else for a text. */
  fieldType?: string;
  keyboardType?: KeyboardTypeOptions;
  cancelText?: string;
  confirmText?: string;
  /** False: a number below 0 or below `minimum` is refused. */
  allowNegative?: boolean;
  /**
   * Has an effect only when `allowNegative` is false. The limit itself is accepted: with 5, "5"
   * passes and "4" is refused.
   */
  minimum?: number;
  /**
   * Gets the text after `filterChineseSpace`, so it can differ from what was typed.
   */
  onConfirm(text: string): void;
  onCancel?(): void;
}

const PAUSE_MS = 1000;

let open: Overlay | undefined;
/**
 * Minus infinity makes the first call's distance infinite, so it is never taken for a double tap.
 */
let openedAt = Number.NEGATIVE_INFINITY;

/** Asks for one line, above all screens. */
export const InputDlg = {
  /** A second call within a second is a double tap, and opens nothing. */
  show(props: InputDlgProps): void {
    // The second counts from the last opening, even if that dialog has closed since; an ignored
    // call gets no callback. The absolute value keeps a clock that was set back from blocking the
    // dialog until it catches up.
    if (Math.abs(Date.now() - openedAt) < PAUSE_MS) return;
    openedAt = Date.now();
    // A dialog that is still open gives way to the new one, and its `onCancel` is not called.
    InputDlg.dismiss();

    // An overlay that was replaced, or whose closing has cleared `open`, no longer answers. Hiding
    // comes before the answer because the answer may open another dialog, which a later `dismiss`
    // would hide instead of this one.
    const closeAnd = (answer: () => void) => {
      if (open !== overlay) return;
      InputDlg.dismiss();
      answer();
    };
    const confirm = (typed: string) => {
      hideKeyboard();
      const text = stringUtils.filterChineseSpace(typed);
      const refusal = refusalOf(text, props);
      // A refusal closes the dialog as well, so the user has to open it again to correct the text.
      closeAnd(() => (refusal ? toast.show(refusal) : props.onConfirm(text)));
    };
    const overlay: Overlay = showOverlay(
      <InputBox
        {...props}
        onConfirm={confirm}
        onCancel={() => closeAnd(() => props.onCancel?.())}
      />,
      {
        animation: false,
        maskClosable: false,
        containerStyle: { alignItems: "stretch" },
        // An older overlay may report its closing after a newer one was stored; without the
        // comparison it would clear the newer one's entry.
        onClosed: () => {
          if (open === overlay) open = undefined;
        },
      },
    );
    open = overlay;
  },

  dismiss(): void {
    void open?.hide();
  },
};

function refusalOf(text: string, props: InputDlgProps): string | undefined {
  // The default minimum is the negative number closest to zero. Negative numbers are refused
  // before it is compared, so without a given `minimum` zero and everything above it pass.
  const { allowNegative = true, minimum = -Number.MIN_VALUE, title = "" } = props;
  // A text that is not a number passes even when negative numbers are refused, so the limits don't
  // make the field numeric.
  if (allowNegative || !numberUtils.isNumber(text)) return undefined;
  if (Number(text) < 0) return "不能小于0";
  return Number(text) < minimum ? `${title}不能小于${minimum}` : undefined;
}

function InputBox(props: InputDlgProps) {
  const { title, hint, fieldType = "mobile", cancelText = "取消", confirmText = "确认" } = props;
  // Undefined means untouched and shows the default text. An emptied input holds "" instead, so
  // the default does not come back.
  const [typed, setTyped] = useState<string>();
  const text = typed ?? String(props.defaultText ?? "");
  const isPhone = fieldType === "mobile";
  // The default text has to be changed before it can be confirmed.
  const canConfirm =
    typed !== undefined &&
    (isPhone ? validateUtils.isPhoneNumber(typed.trim()) : !validateUtils.isEmpty(typed));

  const subTitle = String(props.subTitle ?? "");
  const minHeight = (deviceInfo().os === "android" ? 160 : 140) + (subTitle ? 23 : 0);
  // Puts the bottom of a box of minimum height at half the window's height, which leaves room for
  // a keyboard: in a window 800 high, a box of 160 starts at 240 and ends at 400. In a low window
  // the margin stops at 0.
  const marginTop = Math.max(0, useWindowDimensions().height / 2 - minHeight);
  const name = title || hint || "请输入";
  return (
    <ScrollView keyboardShouldPersistTaps="always">
      <View role="dialog" aria-label={name} style={[styles.box, { minHeight, marginTop }]}>
        <View style={styles.content}>
          {title ? <Text style={styles.title}>{title}</Text> : null}
          {subTitle !== "" && (
            <Text numberOfLines={3} style={[styles.subTitle, props.subTitleStyle]}>
              {subTitle}
            </Text>
          )}
          <LineInput
            autoFocus
            aria-label={name}
            placeholder={hint}
            isPhone={isPhone}
            keyboardType={props.keyboardType ?? "default"}
            maxLength={props.maxLength}
            value={text}
            style={styles.input}
            onChangeText={setTyped}
          />
        </View>
        <DividerLineH />
        <View style={styles.buttons}>
          <Pressable role="button" style={styles.button} onPress={props.onCancel}>
            <Text style={styles.cancel}>{cancelText}</Text>
          </Pressable>
          <Pressable
            role="button"
            disabled={!canConfirm}
            style={[styles.button, styles.second, !canConfirm && styles.off]}
            onPress={() => props.onConfirm(text)}
          >
            <Text style={styles.confirm}>{confirmText}</Text>
          </Pressable>
        </View>
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  box: { width: 316, alignSelf: "center", borderRadius: 12, backgroundColor: colors.bgWhite },
  content: {
    flexGrow: 1,
    justifyContent: "center",
    gap: 6,
    paddingHorizontal: 20,
    paddingVertical: 10,
  },
  title: { fontSize: 17, textAlign: "center", color: colors.fontBase },
  subTitle: { fontSize: 13, textAlign: "center", color: colors.fontLabel },
  input: { height: 44, paddingHorizontal: 12, borderRadius: 8, backgroundColor: colors.bgF7 },
  buttons: { height: 44, flexDirection: "row" },
  button: { flex: 1, alignItems: "center", justifyContent: "center" },
  second: { borderLeftWidth: StyleSheet.hairlineWidth, borderLeftColor: colors.bgE5 },
  off: { opacity: 0.5 },
  cancel: { fontSize: 16, color: colors.fontLabel },
  confirm: { fontSize: 16, color: colors.businessActive },
});
