import type { NativeStackNavigationOptions } from "@react-navigation/native-stack";
import type { ReactElement } from "react";
import { ScreenFrame } from "@/component/ScreenFrame";

interface LayoutProps {
  options: NativeStackNavigationOptions;
  children: ReactElement;
}

/** What all stacks have in common: `<Stack.Navigator {...stackLook}>`. */
export const stackLook = {
  /** Screens bring their own headers and come in from the right. */
  screenOptions: {
    headerShown: false,
    animation: "slide_from_right",
  } satisfies NativeStackNavigationOptions,
  /** A transparent screen has no frame: like an overlay, it covers the whole screen below. */
  screenLayout: ({ options, children }: LayoutProps) =>
    options.presentation === "transparentModal" ? children : <ScreenFrame>{children}</ScreenFrame>,
};

/** The layout of the main tabs: their floating bar keeps clear of the lower edge itself. */
export const tabsLayout = ({ children }: LayoutProps) => (
  <ScreenFrame toLowerEdge>{children}</ScreenFrame>
);
