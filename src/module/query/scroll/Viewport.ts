import { createContext, createRef } from "react";
import type { View } from "react-native";
import type { ScrollView } from "@/component/ScrollView";

/** The space left above what is scrolled into view. */
const MARGIN = 12;

/** Which part of a scrolling area is in view. Moving it doesn't re-render anything by itself. */
export class Viewport {
  readonly scroller = createRef<ScrollView>();
  readonly content = createRef<View>();
  offset = 0;
  height = 0;

  /** Whether the user has scrolled since the last press. */
  hasDragged = false;

  /** The card on which the last press shows its outcome. */
  private card: View | null = null;
  /** Before an answer stretched the card, perhaps into view. */
  private cardHeight = 0;
  private readonly listeners = new Set<() => void>();

  onMove(listener: () => void): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }

  /** Without `changes`, it reports that the content has moved. */
  move(changes?: { offset: number } | { height: number }): void {
    Object.assign(this, changes);
    for (const listener of this.listeners) listener();
  }

  /** Reports how far below the top of the visible part `view` begins, and its height. */
  locate(view: View | null, onFound: (top: number, height: number) => void): void {
    const content = this.content.current;
    if (!view || !content) return;
    view.measureLayout(content, (_x, y, _width, height) => onFound(y - this.offset, height));
  }

  pressed(card: View | null): void {
    this.card = card;
    this.hasDragged = false;
  }

  /**
   * Scrolls to `view`, unless the user has scrolled the card of the last press out of view. For the
   * card itself, half of it is enough: its edge still shows to who reads an answer further up.
   */
  reveal(view: View | null): void {
    // Without a drag, a card out of view is one that is still being scrolled to.
    if (!this.hasDragged) this.scrollTo(view);
    else {
      this.locate(this.card, (top) => {
        const needed = view === this.card ? this.cardHeight / 2 : 0;
        if (top + this.cardHeight > 0 && top + needed < this.height) this.scrollTo(view);
      });
    }
  }

  private scrollTo(view: View | null): void {
    this.locate(view, (top, height) => {
      if (view === this.card) this.cardHeight = height;
      if (top >= 0 && top + height <= this.height) return;
      // An animated scroll over a long way would render everything on it.
      const animated = Math.abs(top) < 2 * this.height;
      this.scroller.current?.scrollTo({ y: Math.max(0, this.offset + top - MARGIN), animated });
    });
  }
}

export const ViewportContext = createContext<Viewport | undefined>(undefined);
