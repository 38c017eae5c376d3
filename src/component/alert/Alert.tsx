import type { StyleProp, TextStyle, ViewStyle } from "react-native";
import { logFailure, logShown } from "@/core/log/failure";
import { showOverlay } from "../overlay/showOverlay";
import { AlertContainer, type AlertContainerProps } from "./AlertContainer";

export interface AlertButton {
  text?: string;
  /** Runs when the alert has closed; for an alert with an input, it gets the value. */
  onPress?: (value?: string) => unknown;
  /** Accepted as in React Native's own alert, but has no effect. */
  style?: "default" | "cancel" | "destructive";
  textStyle?: StyleProp<TextStyle>;
  buttonContainerStyle?: StyleProp<ViewStyle>;
}

export interface AlertSettings extends Omit<AlertContainerProps, "alertType" | "onChoose"> {
  /** Whether a tap beside the box closes it; it does unless this is false. */
  maskClosable?: boolean;
  unique?: boolean;
  owner?: "app";
  /** Keeps the alert open when the back button is pressed. */
  forbidAndroidHomeBack?: boolean;
  /** Called if it closes unanswered: by a tap beside it, the back button, or with its screen. */
  onDismiss?: () => void;
}

/** Boxes that ask for an answer, above all screens. */
export const Alert = {
  alert: (settings: AlertSettings): void => open("default", settings),
  /** Asks for a text as well. */
  alertInput: (settings: AlertSettings): void => open("input", settings),
};

function open(alertType: "default" | "input", settings: AlertSettings): void {
  const {
    maskClosable = true,
    unique,
    owner,
    forbidAndroidHomeBack = true,
    onDismiss,
    ...box
  } = settings;
  logShown([box.title, box.message].filter(Boolean).join(" "));
  let chosen = false;
  const choose = async (button: AlertButton, value: string) => {
    if (chosen) return;
    chosen = true;
    if (!(await overlay.hide())) return;
    try {
      await (alertType === "input" ? button.onPress?.(value) : button.onPress?.());
    } catch (error) {
      logFailure("alert", error);
    }
  };
  const overlay = showOverlay(<AlertContainer {...box} alertType={alertType} onChoose={choose} />, {
    animation: false,
    maskClosable,
    modalType: forbidAndroidHomeBack ? "alert" : undefined,
    unique,
    owner,
    onClosed: () => {
      if (!chosen) onDismiss?.();
    },
  });
}
