import type { Ref } from "react";
import {
  Text as NativeText,
  TextInput as NativeTextInput,
  type TextInputProps,
  type TextProps,
} from "react-native";
import { deviceInfo } from "@/core/platform/device";
import { TEXT_FONT } from "@/core/platform/font";

const family = deviceInfo().os === "android" ? { fontFamily: TEXT_FONT } : undefined;

/** Every text of the app: its size ignores the phone's font-size setting, so that layouts hold. */
export function Text({ style, ...props }: TextProps) {
  return <NativeText allowFontScaling={false} {...props} style={[family, style]} />;
}

export function TextInput({ style, ...props }: TextInputProps & { ref?: Ref<TextInputHandle> }) {
  return <NativeTextInput allowFontScaling={false} {...props} style={[family, style]} />;
}

/** What a ref of a text field gives. */
export type TextInputHandle = NativeTextInput;

export type { TextInputProps, TextProps };
