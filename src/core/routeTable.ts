import type { NativeStackNavigationOptions } from "@react-navigation/native-stack";
import type { ComponentType } from "react";

/** A route as a feature offers it. Its screen is loaded when it is first opened. */
export interface RouteEntry {
  name: string;
  // biome-ignore lint/suspicious/noExplicitAny: each screen has parameters of its own
  load: () => Promise<ComponentType<any>>;
  options?: NativeStackNavigationOptions;
  /** Parameters with another id open another screen, not the one that is already in the stack. */
  getId?: (opened: { params?: object | undefined }) => string | undefined;
}
