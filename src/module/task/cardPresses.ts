import { observable, runInAction, when } from "mobx";

const AFTER_PRESS_MS = 700;
const AFTER_LEAVING_MS = 400;
const NEVER = Number.NEGATIVE_INFINITY;

/** What a press does about a card, which may end with the card leaving its list. */
interface CardPress<T> {
  card: string | undefined;
  isListed: () => boolean;
  run: () => Promise<T>;
}

/**
 * A completed card leaves its list, and the next customer's button moves under the finger, where a
 * double tap would press it as well. So for a moment after a press, and after its card has left, no
 * other card's press is taken. Whoever works down the list notices nothing.
 */
export class CardPresses {
  private card: string | undefined;
  private pressedAt = NEVER;
  /** Forgotten after its moment, so that the lists are drawn again. */
  private readonly leftAt = observable.box(NEVER);
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly now = () => Date.now()) {}

  /** For the style of what holds the cards: when they have just moved, a touch only scrolls them. */
  get pointerEvents(): "auto" | "none" {
    return this.leftAt.get() === NEVER ? "auto" : "none";
  }

  /** Does nothing when the press was hardly meant for this card. */
  async take<T>(press: CardPress<T>): Promise<T | undefined> {
    const isTooSoon =
      this.isWithin(AFTER_PRESS_MS, this.pressedAt) ||
      this.isWithin(AFTER_LEAVING_MS, this.leftAt.get());
    if (press.card !== this.card && isTooSoon) return undefined;
    return this.follow(press);
  }

  /** For a press in a sheet, which is meant for its card, but leaves the finger above the list. */
  follow<T>({ card, isListed, run }: CardPress<T>): Promise<T> {
    this.card = card;
    this.pressedAt = this.now();
    const stopWatching = when(
      () => !isListed(),
      () => {
        this.leftAt.set(this.now());
        clearTimeout(this.timer);
        const forget = () => runInAction(() => this.leftAt.set(NEVER));
        this.timer = setTimeout(forget, AFTER_LEAVING_MS);
      },
    );
    return run().finally(stopWatching);
  }

  /** The phone's clock can be set back. */
  private isWithin(ms: number, time: number): boolean {
    return Math.abs(this.now() - time) < ms;
  }
}

/** One for both task views, since they stand in the same place. */
export const cardPresses = new CardPresses();
