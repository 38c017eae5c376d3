import { Keyboard } from "react-native";

/** Reports the software keyboard: its height in points, 0 when it has gone. */
export function onKeyboardChange(listener: (height: number) => void): () => void {
  const subscriptions = [
    Keyboard.addListener("keyboardDidShow", (event) => listener(event.endCoordinates.height)),
    Keyboard.addListener("keyboardDidHide", () => listener(0)),
  ];
  return () => {
    for (const subscription of subscriptions) subscription.remove();
  };
}

export const hideKeyboard = (): void => Keyboard.dismiss();
