/*
 * Puts text on the phone's clipboard through Expo; the promise settles when Expo's does.
 */
import * as Clipboard from "expo-clipboard";

export const copyText = (text: string): Promise<unknown> => Clipboard.setStringAsync(text);
