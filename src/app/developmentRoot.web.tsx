import type { ComponentType } from "react";
import { lazyScreen } from "@/component/lazyScreen";
import { openRoute } from "@/core/navigation/NavigationService";
import { workPhone } from "@/core/platform/workPhone.web";

workPhone.onOpen(openRoute);

/** In a browser, `/?gallery` opens the gallery of components, for development. */
export function developmentRoot(): ComponentType | undefined {
  if (!new URLSearchParams(location.search).has("gallery")) return undefined;
  return lazyScreen(() => import("@/gallery/Gallery").then((file) => file.Gallery));
}
