import type { Ref } from "react";
import { ScrollView as NativeScrollView, type ScrollViewProps } from "react-native";

/** While the keyboard is up, the controls in it answer the first tap; any other tap closes it. */
export const ScrollView = (props: ScrollViewProps & { ref?: Ref<NativeScrollView> }) => (
  <NativeScrollView keyboardShouldPersistTaps="handled" {...props} />
);

/** What a ref of it gives. */
export type ScrollView = NativeScrollView;
