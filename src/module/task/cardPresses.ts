import { observable, runInAction, when } from "mobx";
import { afterFrame } from "@/core/async/afterFrame";

const AFTER_PRESS_MS = 700;
const AFTER_MOVING_MS = 400;

/** A press on a card, or without one a reload: something that may make cards leave their list. */
interface CardPress<T> {
  card?: string | undefined;
  isListed: () => boolean;
  run: () => Promise<T>;
}

/**
 * A completed card leaves its list, and the next customer's button moves under the finger, where a
 * double tap would press it as well. So for a moment after a press, and after the others have moved,
 * no other card's press is taken. Whoever works down the list notices nothing.
 */
export class CardPresses {
  private card: string | undefined;
  private pressedAt = Number.NEGATIVE_INFINITY;
  /** The pressed card has left, and the others aren't drawn in their new places yet. */
  private hasLeft = false;
  private readonly haveJustMoved = observable.box(false);
  private stopWaiting = () => {};

  /** For the style of the cards' container: just after they have moved, a touch only scrolls. */
  get pointerEvents(): "auto" | "none" {
    return this.haveJustMoved.get() ? "none" : "auto";
  }

  /** For a layout effect of the cards' container: the pause begins once the moved cards show. */
  haveBeenDrawn = (): void => {
    if (!this.hasLeft) return;
    this.hasLeft = false;
    const tell = (isSo: boolean) => runInAction(() => this.haveJustMoved.set(isSo));
    tell(true);
    this.stopWaiting();
    this.stopWaiting = afterFrame(() => {
      const timer = setTimeout(tell, AFTER_MOVING_MS, false);
      return () => clearTimeout(timer);
    });
  };

  /** Ignores a press that was probably meant for another card. */
  async take<T>(press: CardPress<T>): Promise<T | undefined> {
    // The phone's clock can be set back.
    const hasJustPressed = Math.abs(Date.now() - this.pressedAt) < AFTER_PRESS_MS;
    const isTooSoon = hasJustPressed || this.haveJustMoved.get();
    if (press.card !== this.card && isTooSoon) return undefined;
    return this.follow(press);
  }

  /**
   * For a press in a sheet, which is always taken: it is surely meant for its card. It begins the
   * pause too, because the finger is over the list when the sheet closes. And for a list that
   * reloads by itself.
   */
  follow<T>({ card, isListed, run }: CardPress<T>): Promise<T> {
    this.card = card;
    this.pressedAt = Date.now();
    const stopWatching = when(
      () => !isListed(),
      () => {
        this.hasLeft = true;
      },
    );
    return run().finally(stopWatching);
  }
}

/** One for both task views, since they stand in the same place. */
export const cardPresses = new CardPresses();
