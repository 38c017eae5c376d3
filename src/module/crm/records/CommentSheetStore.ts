import { makeAutoObservable, observableRef } from "mobx";
import type { FollowUpFlags } from "@/component/input/followUpFlags";
import { OneWrite } from "@/core/async/oneWrite";
import type { ClientFollowListStore } from "./ClientFollowListStore";
import type { CommentType, FollowRecord } from "./followRecord";

type Records = Pick<ClientFollowListStore, "setComment" | "setFollowContent">;

/** The sheet for commenting on a record or changing its text. A typed comment outlives it. */
export class CommentSheetStore {
  isOpen = false;
  text = "";
  record: (FollowRecord & { commentType: CommentType }) | undefined;

  /** The text was sent but not saved: the record's old text mustn't replace it. */
  private isUnsaved = false;
  private readonly sending = new OneWrite();

  constructor(private readonly records: Records) {
    makeAutoObservable<this, "records" | "sending">(
      this,
      { record: observableRef, records: false, sending: false },
      { autoBind: true },
    );
  }

  /** Doesn't open while a text is being sent: its success would clear the next one. */
  open(record: FollowRecord, commentType: CommentType = "comment"): void {
    if (this.sending.running) return;
    const isSameRecord = String(record.id) === String(this.record?.id);
    this.isUnsaved &&= isSameRecord && commentType === this.record?.commentType;
    if (commentType === "followContent" && !this.isUnsaved) this.text = record.followContent ?? "";
    else if (!isSameRecord) this.text = "";
    this.record = { ...record, commentType };
    this.isOpen = true;
  }

  setOpen(isOpen: boolean): void {
    this.isOpen = isOpen;
  }

  setText(text: string): void {
    this.text = text;
  }

  async submitComment(flags: FollowUpFlags): Promise<void> {
    const { record, text, records } = this;
    if (!record) return;
    this.isOpen = false;
    this.isUnsaved = true;
    await this.sending.run({
      loading: true,
      send: () =>
        record.commentType === "followContent"
          ? records.setFollowContent(record.id, text)
          : records.setComment(record.id, text, false, flags),
      done: () => {
        this.text = "";
        this.isUnsaved = false;
      },
    });
  }

  dispose(): void {
    this.sending.dispose();
  }
}
