import type { ComponentType } from "react";

export interface GallerySection {
  /** Also its address: `/?gallery=浮层` opens it at once. */
  title: string;
  load: () => Promise<ComponentType>;
  /** It fills the screen itself, as a list does; others stand in a scrolling page. */
  fills?: boolean;
}

/** One line for each family of components. */
export const sections: GallerySection[] = [
  { title: "浮层", load: () => import("./sections/Overlays").then((file) => file.Overlays) },
];
