import type { ComponentType } from "react";
import type { ContactView } from "../contactView";

export interface LayoutProps {
  view: ContactView;
}

/** What stands above a contact's labels and tags, and what follows them. */
export interface Layout {
  Head: ComponentType<LayoutProps>;
  Cards: ComponentType<LayoutProps>;
}
