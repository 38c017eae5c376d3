import { createContext, createRef } from "react";
import type { View } from "react-native";
import type { ScrollView } from "@/component/ScrollView";

/** The air that is left above what is brought into view. */
const MARGIN = 12;

/** Which stretch of a scrolling area is in view. Moving it draws nothing by itself. */
export class Viewport {
  readonly scroller = createRef<ScrollView>();
  readonly content = createRef<View>();
  offset = 0;
  height = 0;

  private readonly listeners = new Set<() => void>();

  onMove(listener: () => void): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }

  /** Without changes: the content has moved under it. */
  move(changes?: { offset: number } | { height: number }): void {
    Object.assign(this, changes);
    for (const listener of this.listeners) listener();
  }

  /** Tells how far under the upper edge of the view something begins, and how high it is. */
  locate(view: View | null, onFound: (top: number, height: number) => void): void {
    const content = this.content.current;
    if (!view || !content) return;
    view.measureLayout(content, (_x, y, _width, height) => onFound(y - this.offset, height));
  }

  reveal(view: View | null): void {
    this.locate(view, (top, height) => {
      if (top >= 0 && top + height <= this.height) return;
      // Gliding a long way would draw everything that lies on it.
      const animated = Math.abs(top) < 2 * this.height;
      this.scroller.current?.scrollTo({ y: Math.max(0, this.offset + top - MARGIN), animated });
    });
  }
}

export const ViewportContext = createContext<Viewport | undefined>(undefined);
