/*
 * Asks for a confirmation in an alert whose cancel button has no handler, or for a reason of up to
 * 100 characters in the input dialog.
 */
import { alert } from "@/component/alert/AppAlert";
import { InputDlg } from "./InputDlg";

export function askToConfirm(title: string, message: string, onPress: () => unknown): void {
  alert(title, message, [{ text: "取消" }, { text: "确定", onPress }]);
}

export const askIfCorrect = (save: () => unknown): void =>
  askToConfirm("确认", "请确认填写信息无误", save);

export function askForReason(hint: string, onConfirm: (reason: string) => void): void {
  InputDlg.show({ hint, fieldType: "text", maxLength: 100, onConfirm });
}
