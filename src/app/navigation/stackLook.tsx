import type { NativeStackNavigationOptions } from "@react-navigation/native-stack";

/** Screens bring their own headers and come in from the right. */
export const stackOptions: NativeStackNavigationOptions = {
  headerShown: false,
  animation: "slide_from_right",
};
