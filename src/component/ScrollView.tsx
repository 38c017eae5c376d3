import type { Ref } from "react";
import { ScrollView as NativeScrollView, type ScrollViewProps } from "react-native";

/** With the keyboard open, controls inside respond to the first tap; other taps close it. */
export const ScrollView = (props: ScrollViewProps & { ref?: Ref<NativeScrollView> }) => (
  <NativeScrollView keyboardShouldPersistTaps="handled" {...props} />
);

/** What a ref to it holds. */
export type ScrollView = NativeScrollView;
