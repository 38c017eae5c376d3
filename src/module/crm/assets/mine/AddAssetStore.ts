/*
 * Keeps the form of one new account, fills in the count read from its screenshot, and saves it.
 * Edits, the platform choice and readings all end in change(), which puts a new form in place of
 * the old. confirm() checks the form and asks the user before save() sends it. dispose() makes
 * pending answers late, but a save that has begun still runs to its end.
 */
import { action, makeObservable, observableRef } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { OneWrite } from "@/core/async/oneWrite";
import { sleep } from "@/core/async/sleep";
import { toast } from "@/core/look/toast";
import { failureText } from "@/core/reading/failureText";
import { addAsset } from "@/session/api/gateway";
import { accepted } from "@/session/api/request";
import type { AccountKind } from "../accounts";
import { READING_FAILED, readCount } from "../api";
import { EAccountType } from "../enums";
import { PlatformChoice } from "../fields/PlatformChoice";
import { askIfCorrect } from "../fields/questions";
import { firstProblem, type NewAsset } from "./newAsset";

export interface AddAssetOwner {
  onDismiss(): void;
  /** Also called if the dialog was closed during the save. */
  onAddSuccessCallback(): void;
}

/**
 * Used for the toast and for the wait after it, so the dialog closes when the message ends.
 */
const SUCCESS_SECONDS = 1;

/** One opening of the dialog: its late answers never reach the next opening. */
export class AddAssetStore {
  /**
   * Tracked by reference only: setting a field in place would not redraw the dialog.
   */
  form: NewAsset;
  readonly saving = new OneWrite();
  private readonly platforms = new PlatformChoice();
  private readonly readings = new LatestLoads();
  /**
   * Kept apart from `readings`, so that a new picture outdates the reading before it but not a
   * running save.
   */
  private readonly opening = new LatestLoads();
  /** The count that came with the last screenshot. In the form stands another once one is typed. */
  private counted: string | undefined;

  constructor(assetType: AccountKind) {
    this.form = { assetType };
    makeObservable(this, { form: observableRef, change: action });
  }

  async open(): Promise<void> {
    // WeChat accounts have no platform to choose.
    if (this.form.assetType !== EAccountType.WX) await this.platforms.fetchPlatform();
  }

  change(fields: Partial<NewAsset>): void {
    this.form = { ...this.form, ...fields };
  }

  choosePlatform(): Promise<void> {
    return this.platforms.choose(({ codeName, codeValue }) =>
      this.change({ sourceName: codeName, sourceId: codeValue ?? 0 }),
    );
  }

  /** The picture stays even if its count can't be read; of an earlier count, only a typed one. */
  async setScreenshot(friendsNumPic: string): Promise<void> {
    // Begins before the check for an empty id, so that removing a picture also outdates the
    // reading still running for it.
    const load = this.readings.begin();
    if (!friendsNumPic) return this.take({ friendsNum: "0", friendsNumPic });
    const reading = load.underToast(readCount(this.form.assetType, friendsNumPic), "正在解析");
    // A failure becomes undefined, so the check for lateness below covers it too and a late
    // failure shows no toast.
    const friendsNum = await reading.catch(() => undefined);
    if (load.late) return;
    if (friendsNum !== undefined) return this.take({ friendsNum, friendsNumPic });
    // If the reading gave "12" and the form says "15", the user typed it and it stays. If it still
    // says "12", it belongs to the old picture and is emptied.
    const isTyped = this.form.friendsNum !== this.counted;
    if (isTyped) this.change({ friendsNumPic });
    else this.take({ friendsNum: "", friendsNumPic });
    toast.show(READING_FAILED, 2);
  }

  /**
   * Sets both values together; a later difference between them means that the user typed.
   */
  private take(read: { friendsNum: string; friendsNumPic: string }): void {
    this.counted = read.friendsNum;
    this.change(read);
  }

  confirm(owner: AddAssetOwner): void {
    const problem = firstProblem(this.form);
    if (problem) toast.show(problem);
    else askIfCorrect(() => this.save(owner));
  }

  private save(owner: AddAssetOwner): Promise<void> {
    // Taken before sending, so that closing the dialog at any point of the save is noticed.
    const opening = this.opening.join();
    return this.saving.run({
      send: () => addAsset(this.form).then(accepted),
      done: async () => {
        toast.show("保存成功", SUCCESS_SECONDS);
        await sleep(SUCCESS_SECONDS * 1000);
        // After a close, onDismiss could shut a dialog that was opened since.
        if (!opening.late) owner.onDismiss();
        owner.onAddSuccessCallback();
      },
      failed: (error) => toast.show(failureText(error), 2),
    });
  }

  dispose(): void {
    for (const part of [this.opening, this.readings, this.platforms]) part.dispose();
  }
}
