import { makeAutoObservable, observable, observableRef } from "mobx";
import { EventBus, EventTypes } from "@/core/async/events";
import { OneWrite } from "@/core/async/oneWrite";
import { RowWrites } from "@/core/async/rowWrites";
import { toast } from "@/core/look/toast";
import type { Id } from "@/core/reading/answer";
import type { ReviewRecordListStore } from "./ReviewRecordListStore";

export type CardAction = "comment" | "write" | "urge";

type Writes = Pick<ReviewRecordListStore, "addComment" | "submitReview" | "urgeReview" | "delete">;

interface Listeners {
  refreshList(): unknown;
  reloadInPlace(): unknown;
  onFilledIn?: (() => void) | undefined;
}

interface Sheet {
  id: Id;
  action: "comment" | "write";
}

const keyOf = ({ id, action }: Sheet) => `${action} ${id}`;

/** What the buttons of the cards do, and the sheet that two of them open. */
export class ReviewActions {
  sheet: Sheet | undefined = undefined;
  /** Unsent texts by review and action. */
  private readonly texts = observable.map<string, string>();
  private readonly sending = new OneWrite();
  private readonly urges = new RowWrites();
  private isGone = false;

  constructor(
    private readonly writes: Writes,
    private readonly listeners: Listeners,
  ) {
    makeAutoObservable<this, "writes" | "listeners" | "isGone">(
      this,
      { sheet: observableRef, writes: false, listeners: false, isGone: false, isUrging: false },
      { autoBind: true },
    );
  }

  /** The open sheet's. */
  get text(): string {
    return (this.sheet && this.texts.get(keyOf(this.sheet))) ?? "";
  }

  isUrging(id: Id): boolean {
    return this.urges.of(id).running;
  }

  /** The sheet doesn't open during a send: it would offer the text being sent once more. */
  press(id: Id, action: CardAction): void {
    if (action === "urge") this.urge(id);
    else if (!this.sending.running) this.sheet = { id, action };
  }

  private urge(id: Id): void {
    void this.urges.of(id).run({
      send: () => this.writes.urgeReview(id),
      loading: true,
      done: () => toast.show("已催办"),
    });
  }

  setText(text: string): void {
    if (this.sheet) this.texts.set(keyOf(this.sheet), text);
  }

  closeSheet(): void {
    this.sheet = undefined;
  }

  async send(): Promise<void> {
    const { sheet, text, writes } = this;
    if (!sheet) return;
    this.closeSheet();
    const fillsIn = sheet.action === "write";
    await this.sending.run({
      send: () => (fillsIn ? writes.submitReview : writes.addComment)(sheet.id, text),
      loading: true,
      done: () => {
        if (fillsIn) {
          // Until the reload, its button would offer it once more.
          this.writes.delete(sheet.id);
          this.listeners.onFilledIn?.();
        }
        this.texts.delete(keyOf(sheet));
        if (!this.isGone) this.listeners.reloadInPlace();
        EventBus.emit(EventTypes.REFRESH_LAST_REVIEW_CONTENT);
      },
    });
  }

  /** For a new review, which stands at the top. Does nothing if the list was closed meanwhile. */
  refreshList(): void {
    if (!this.isGone) this.listeners.refreshList();
  }

  dispose(): void {
    this.isGone = true;
    this.sending.dispose();
    this.urges.dispose();
  }
}
