import { actionBound, makeObservable, observable, observableRef } from "mobx";
import { RowWrites } from "@/core/async/rowWrites";
import type { WaitingRow } from "./api";
import { REVIEW, type WaitServiceListStore } from "./WaitServiceListStore";

/** The sheet for the review of an inactive customer. Unsent text is kept for that customer. */
export class ReviewSheetStore {
  isOpen = false;
  text = "";
  row: WaitingRow | undefined = undefined;
  readonly writes = new RowWrites();

  constructor() {
    makeObservable(this, {
      isOpen: observable,
      text: observable,
      row: observableRef,
      open: actionBound,
      setOpen: actionBound,
      setText: actionBound,
    });
  }

  open(row: WaitingRow): void {
    if (!this.isFor(row)) this.text = "";
    this.row = row;
    this.isOpen = true;
  }

  setOpen(isOpen: boolean): void {
    this.isOpen = isOpen;
  }

  setText(text: string): void {
    this.text = text;
  }

  async submit(list: Pick<WaitServiceListStore, "setComment">): Promise<void> {
    const { row } = this;
    if (!row) return;
    this.setOpen(false);
    await this.writes.of(row.id).run({
      send: () => list.setComment(row.id, this.text.trim(), REVIEW),
      loading: true,
      done: () => {
        if (this.isFor(row)) this.setText("");
      },
    });
  }

  private isFor({ id }: WaitingRow): boolean {
    return this.row !== undefined && String(this.row.id) === String(id);
  }

  dispose(): void {
    this.writes.dispose();
  }
}
