/*
 * Shows one dialog at a time and turns its outcome into a promise. `show` ends the dialog before
 * it, puts a `DialogBox` into an overlay and records it in the module variable `open`. The buttons
 * and the overlay's callbacks compare their own dialog with that record before they act, so a late
 * call from a replaced dialog can't close its successor. The two buttons of "confirm" settle the
 * promise through `close`; a caller's own buttons just run their `onTap` and, unless told
 * otherwise, hide the box.
 */
import type { ReactNode } from "react";
import {
  Dimensions,
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from "react-native";
import { colors } from "@/core/look/colors";
import { type Overlay, showOverlay } from "../overlay/showOverlay";
import { Text } from "../Text";
import { theme } from "../theme";

interface DialogButton {
  text: string;
  style?: StyleProp<TextStyle>;
  onTap?: () => void;
  /** The dialog stays open. */
  isNoClose?: boolean;
}

export interface DialogOptions {
  title?: string;
  content?: string;
  /** Shown instead of `content`. */
  render?: ReactNode;
  contentStyle?: StyleProp<ViewStyle>;
  contentTextStyle?: StyleProp<TextStyle>;
  /** "confirm" asks with two buttons; otherwise the dialog has the given `buttons`. */
  type?: "confirm";
  /**
   * An empty string counts as missing here and in `confirmText`: the usual name is shown.
   */
  cancelText?: string;
  confirmText?: string;
  cancelStyle?: StyleProp<TextStyle>;
  confirmStyle?: StyleProp<TextStyle>;
  /**
   * Ignored for "confirm". Without them any other dialog isn't shown at all.
   */
  buttons?: DialogButton[];
  btnStyle?: StyleProp<ViewStyle>;
  /** A tap beside the box, or the back button, cancels. */
  pressModalClose?: boolean;
}

/**
 * `complete` is the bare `resolve` of the promise: it answers the caller but doesn't hide
 * anything.
 */
interface OpenDialog {
  overlay: Overlay;
  complete: (answer?: true) => void;
}

/**
 * Whether a dialog is still current is decided by identity with this record, so it has to change
 * before anything is hidden.
 */
let open: OpenDialog | undefined;

/** A box with any content. At most one is open at a time. */
export const Dialog = {
  /** True when confirmed, nothing when cancelled. Its own `buttons` and `hide` never settle it. */
  show(options: DialogOptions): Promise<true | undefined> {
    // The order matters: `hide` clears the record, and the caller of the earlier dialog could then
    // no longer be answered and would wait forever.
    open?.complete();
    Dialog.hide();
    const buttons = options.type === "confirm" ? undefined : options.buttons;
    // Nothing to show, so the promise resolves at once. The dialog that was open before has been
    // closed all the same.
    if (options.type !== "confirm" && !buttons) return Promise.resolve(undefined);

    return new Promise((resolve) => {
      const close = (answer?: true) => {
        // After the first answer the record is empty or holds another dialog, so a second tap has
        // no effect.
        if (open !== dialog) return;
        Dialog.hide();
        resolve(answer);
      };
      const overlay = showOverlay(
        <DialogBox
          {...options}
          buttons={buttons ?? confirmButtons(options, close)}
          onClose={() => {
            // The button may have opened the next dialog, which took this one's place.
            if (open === dialog) Dialog.hide();
          }}
        />,
        {
          animation: false,
          // Without `pressModalClose`, a tap beside the box or the back button is ignored.
          onDismiss: () => {
            if (options.pressModalClose) close();
          },
          // Also called when the dialog's screen closes first.
          onClosed: () => {
            // The record still matches only if nobody has answered or hidden the dialog; the
            // caller then gets undefined.
            if (open === dialog) close();
          },
        },
      );
      // The callbacks above refer to `dialog`, so they rely on being called only after this line
      // has run.
      const dialog: OpenDialog = { overlay, complete: resolve };
      open = dialog;
    });
  },
  /** Closes the open dialog without an answer. */
  hide(): void {
    // The record is cleared before the overlay hides, so `onClosed` finds no match and doesn't
    // settle the promise. With no dialog open, this does nothing.
    const { overlay } = open ?? {};
    open = undefined;
    void overlay?.hide();
  },
};

/**
 * Both buttons are marked `isNoClose` because `close` already hides the dialog before it resolves.
 */
function confirmButtons(options: DialogOptions, close: (answer?: true) => void): DialogButton[] {
  return [
    {
      text: options.cancelText || "取消",
      style: options.cancelStyle,
      onTap: () => close(),
      isNoClose: true,
    },
    {
      text: options.confirmText || "确定",
      style: [styles.confirm, options.confirmStyle],
      onTap: () => close(true),
      isNoClose: true,
    },
  ];
}

type DialogBoxProps = DialogOptions & { buttons: DialogButton[]; onClose: () => void };

function DialogBox({ title, content, render, buttons, onClose, ...look }: DialogBoxProps) {
  // Uses 80% of the shorter side, so a window of 390 by 844 gives a width of 312 both upright and
  // in landscape.
  const { width, height } = Dimensions.get("window");
  return (
    <View
      role="alertdialog"
      aria-modal
      aria-label={title || content}
      style={[styles.box, { width: Math.min(width, height) * 0.8 }]}
    >
      {title ? (
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
      ) : null}
      <View style={[styles.content, look.contentStyle]}>
        {render ?? <Text style={[styles.text, look.contentTextStyle]}>{content}</Text>}
      </View>
      <View style={[styles.buttons, look.btnStyle]}>
        {buttons.map((button, index) => (
          <Pressable
            // biome-ignore lint/suspicious/noArrayIndexKey: the buttons never change while shown
            key={index}
            role="button"
            style={({ pressed }) => [
              styles.button,
              index === 1 && styles.second,
              pressed && styles.pressed,
            ]}
            onPress={() => {
              // The action runs first. If it throws, `onClose` isn't reached and the dialog stays
              // open.
              button.onTap?.();
              if (!button.isNoClose) onClose();
            }}
          >
            <Text style={[styles.buttonText, button.style]}>{button.text}</Text>
          </Pressable>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { overflow: "hidden", borderRadius: 11, backgroundColor: "#fff" },
  title: {
    paddingTop: 24,
    paddingBottom: 10,
    fontSize: 17,
    fontWeight: "bold",
    textAlign: "center",
    color: theme.color.text,
  },
  content: { minHeight: 40, paddingHorizontal: 20, backgroundColor: "#fff" },
  text: { padding: 20, fontSize: 14, lineHeight: 20, textAlign: "center", color: "#969FA9" },
  buttons: {
    height: 45,
    flexDirection: "row",
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.borderE,
  },
  button: { flex: 1, height: 44, alignItems: "center", justifyContent: "center" },
  second: { borderLeftWidth: 1, borderLeftColor: colors.borderE },
  pressed: { backgroundColor: theme.color.pressed },
  buttonText: { fontSize: 16, color: theme.color.text },
  confirm: { color: "#FF3860" },
});
