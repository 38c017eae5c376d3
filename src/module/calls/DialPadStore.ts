import { makeAutoObservable, runInAction } from "mobx";
import { CallManager } from "./callManager";
import { formatPhoneNumberRealTime } from "./phoneNumberFormat";
import { type SimInfo, SimInfoManager } from "./simInfo";

const DELETE_EVERY_MS = 50;
const CLEAR_AFTER_MS = 100;

/** An open dial pad: what is typed, and the SIM card that the call goes out on. */
export class DialPadStore {
  number = "";
  cards: SimInfo[] = [];
  /** Slot of the chosen card. With two cards it is also the index in `cards`. */
  selectedSim = 0;
  private hasChosenSim = false;
  private deleting: ReturnType<typeof setInterval> | undefined;
  private clearing: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly sims = SimInfoManager,
    private readonly calls = CallManager,
  ) {
    makeAutoObservable<this, "sims" | "calls" | "hasChosenSim" | "deleting" | "clearing">(
      this,
      { sims: false, calls: false, hasChosenSim: false, deleting: false, clearing: false },
      { autoBind: true },
    );
  }

  get shownNumber(): string {
    return formatPhoneNumberRealTime(this.number);
  }

  /** If this fails, the pad keeps the cards it had. Dialling asks for the permission again. */
  async loadCards(): Promise<void> {
    try {
      const cards = await this.sims.getSimInfo();
      runInAction(() => {
        this.cards = cards;
      });
      const slot = cards.length > 0 ? await this.sims.getDefaultSlot() : undefined;
      const onlySlot = cards.length === 1 ? cards[0]?.slotIndex : undefined;
      runInAction(() => {
        if (!this.hasChosenSim) this.selectedSim = slot ?? onlySlot ?? this.selectedSim;
      });
    } catch {
      // The pad dials without a choice of cards.
    }
  }

  chooseSim(place: number): void {
    this.hasChosenSim = true;
    this.selectedSim = place;
  }

  type(key: string): void {
    this.stopDeleting();
    this.number += key;
  }

  deleteLast(): void {
    this.number = this.number.slice(0, -1);
    // The delete key disappears with the last digit, so its `onPressOut` would never come.
    if (!this.number) this.stopDeleting();
  }

  /** Deletes one digit at once, then one after the other until `stopDeleting`. */
  startDeleting(): void {
    this.stopDeleting();
    this.deleting = setInterval(this.deleteLast, DELETE_EVERY_MS);
    this.deleteLast();
  }

  stopDeleting(): void {
    clearInterval(this.deleting);
  }

  call(): void {
    if (!this.number) return;
    this.calls.makeCallWithSim(this.number, this.selectedSim, () => {
      this.clearing = setTimeout(this.clear, CLEAR_AFTER_MS);
    });
  }

  private clear(): void {
    this.number = "";
  }

  dispose(): void {
    this.stopDeleting();
    clearTimeout(this.clearing);
  }
}
