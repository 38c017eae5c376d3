import type { ComponentType } from "react";
import { AppRegistry } from "react-native";

// Loads the parts that `import()` splits off. A plain `require`, because the package offers this
// file only as source, which an `import` would put under our own type checks.
declare const require: (file: string) => unknown;
require("expo/src/async-require");

export function startRoot(name: string, root: ComponentType): void {
  AppRegistry.registerComponent(name, () => root);
  AppRegistry.runApplication(name, { rootTag: document.getElementById("root") });
}
