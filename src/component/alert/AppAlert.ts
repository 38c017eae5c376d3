import { Alert, type AlertButton } from "./Alert";

/** The message of a request that the app itself cancelled: it isn't shown. */
const CANCELLED = "cancel request";
const SAME_MESSAGE_MS = 500;

interface AppAlertOptions {
  /** A tap beside the box closes it. */
  cancelable?: boolean;
  /** Belongs to the app, not to the screen on top: it stays when that screen closes. */
  owner?: "app";
}

const accepted = { message: "", at: 0 };

/**
 * Messages and confirmations of the app. The same message is shown once when it comes several
 * times within half a second, as when all calls of a screen fail together.
 */
export function alert(
  title?: string,
  message?: string,
  buttons?: AlertButton[],
  options: AppAlertOptions = {},
): void {
  const heading = message ? title : "提示";
  const text = message || title || "";

  const now = Date.now();
  if (text === accepted.message && Math.abs(now - accepted.at) < SAME_MESSAGE_MS) return;
  accepted.message = text;
  accepted.at = now;
  if (!text || text === CANCELLED) return;

  Alert.alert({
    title: heading,
    message: text,
    messageStyle: { textAlign: "center" },
    buttons: named(buttons),
    maskClosable: options.cancelable === true,
    unique: true,
    owner: options.owner,
  });
}

/** Gives the first two buttons their usual names where the caller has given none. */
function named(buttons: AlertButton[] = [{}]): AlertButton[] {
  const first = buttons[0]?.text || "确定";
  const texts = [first, first === "取消" ? "确定" : "取消"];
  return buttons.map((button, index) => ({ ...button, text: button.text || texts[index] }));
}

/** Replaces the phone's own alert; unlike `alert`, it never suppresses a repeated message. */
export function systemAlert(
  title: string,
  message = "",
  buttons: AlertButton[] = [{ text: "确定" }],
  /** `onDismiss`: called if it closes without an answer, as when its screen closes. */
  options: AppAlertOptions & { onDismiss?: () => void } = {},
): void {
  Alert.alert({
    title,
    message,
    buttons,
    maskClosable: options.cancelable === true,
    unique: true,
    owner: options.owner,
    onDismiss: options.onDismiss,
  });
}
