/*
 * Registers the root component and starts it in the page's element "root".
 */
import type { ComponentType } from "react";
import { AppRegistry } from "react-native";

export function startRoot(name: string, root: ComponentType): void {
  AppRegistry.registerComponent(name, () => root);
  AppRegistry.runApplication(name, { rootTag: document.getElementById("root") });
}
