import type { ComponentType } from "react";
import { lazyScreen } from "./navigation/lazyScreen";

/** The browser form opens the kit's page for development at `/?gallery`. */
export function developmentRoot(): ComponentType | undefined {
  if (!new URLSearchParams(location.search).has("gallery")) return undefined;
  return lazyScreen(() => import("../gallery/Gallery").then((file) => file.Gallery));
}
