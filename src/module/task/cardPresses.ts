import { movePause } from "@/component/list/movePause";

const AFTER_PRESS_MS = 700;

/**
 * A completed card leaves its list, and the next customer's button moves under the finger, where a
 * double tap would press it as well. So for a moment after a press, and after cards have moved, no
 * other card's press is taken. Whoever works down the list notices nothing.
 */
export class CardPresses {
  private card: string | undefined;
  private pressedAt = Number.NEGATIVE_INFINITY;

  /** Ignores a press that was probably meant for another card. */
  async take<T>(card: string | undefined, run: () => Promise<T>): Promise<T | undefined> {
    // The phone's clock can be set back.
    const hasJustPressed = Math.abs(Date.now() - this.pressedAt) < AFTER_PRESS_MS;
    if (card !== this.card && (hasJustPressed || movePause.isOn)) return undefined;
    return this.follow(card, run);
  }

  /**
   * For a press in a sheet, which is always taken: it is surely meant for its card. It begins the
   * pause too, because the finger is over the list when the sheet closes.
   */
  follow<T>(card: string | undefined, run: () => Promise<T>): Promise<T> {
    this.card = card;
    this.pressedAt = Date.now();
    return run();
  }
}

/** One for both task views, since they stand in the same place. */
export const cardPresses = new CardPresses();
