/*
 * Takes keyboard heights from the simulated phone; hiding the keyboard means taking focus off the
 * active element.
 */
import { workPhone } from "./workPhone.web";

export function onKeyboardChange(listener: (height: number) => void): () => void {
  return workPhone.on("keyboard", (height) => listener(Number(height)));
}

export function hideKeyboard(): void {
  (globalThis.document?.activeElement as HTMLElement | null | undefined)?.blur();
}
