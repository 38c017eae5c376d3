/*
 * Holds a review's text and the colleagues who get a copy, and sends them. The colleagues come
 * from a remembered list until the user changes them; every change goes through setCopied, which
 * makes a load still under way late. submit takes the values as they stand, and after a success
 * finish remembers the colleagues, tells the rest of the app and closes the form.
 */
import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { alert } from "@/component/alert/AppAlert";
import { loadCopiedStaff, saveCopiedStaff } from "@/component/select/copiedStaff";
import { EventBus, EventTypes } from "@/core/async/events";
import { LatestLoads } from "@/core/async/latest";
import { OneWrite, type WriteScreen } from "@/core/async/oneWrite";
import { logFailure } from "@/core/log/failure";
import { toast } from "@/core/look/toast";
import {
  asId,
  asRows,
  asTextOrEmpty,
  type Checked,
  type Id,
  required,
} from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import { submitReview } from "./api";

const readColleagues = asRows({ crmId: required(asId), name: asTextOrEmpty });

export type Colleague = Checked<typeof readColleagues>[number];

/** Seconds for which the form stays open while it shows "已提交". */
const CLOSES_AFTER = 1;

interface Opening {
  id?: Id | undefined;
  submitCallback?: (() => void) | undefined;
}

/** A review that is being written, and the colleagues who get a copy. */
export class ReviewFormStore {
  content = "";
  copied: Colleague[] = [];
  private readonly submitting = new OneWrite();
  /** Any change to the copied staff makes a load of the remembered ones late. */
  private readonly remembering = new LatestLoads();

  constructor(private readonly opening: Opening) {
    // autoBind lets the screen pass methods such as submit and setContent as bare props.
    makeAutoObservable<this, "opening">(
      this,
      { copied: observableRef, opening: false },
      { autoBind: true },
    );
  }

  /** True while the review is being sent or has been: a change would no longer reach it. */
  get isLocked(): boolean {
    return this.submitting.running;
  }

  get canSubmit(): boolean {
    // Text of blanks alone can't be sent, but the text that does go out is not trimmed.
    return !this.isLocked && this.content.trim() !== "";
  }

  async loadRemembered(): Promise<void> {
    const load = this.remembering.begin();
    // The user may choose colleagues or submit during this wait; the load is then late and its
    // result is dropped.
    const staff = await loadCopiedStaff();
    if (!load.late) this.setCopied(staff);
  }

  setContent(content: string): void {
    this.content = content;
  }

  setCopied(staff: unknown): void {
    this.remembering.dispose();
    this.copied = readColleagues(staff);
  }

  remove(colleague: Colleague): void {
    // Compares by identity, so the argument has to be an object taken from the current list.
    this.setCopied(this.copied.filter((one) => one !== colleague));
  }

  async submit(): Promise<void> {
    if (!this.canSubmit) return;
    this.remembering.dispose();
    // Taken once, so that finish remembers exactly the colleagues who were sent.
    const { content, copied } = this;
    const ccUserList = copied.map(({ name, crmId }) => ({ staffName: name, staffId: crmId }));
    await this.submitting.run({
      send: () => submitReview({ id: this.opening.id, content, ccUserList }),
      loading: true,
      done: (_answer, screen) => this.finish(copied, screen),
      failed: (error) => alert(failureText(error)),
    });
  }

  /**
   * Saving isn't awaited and its failure is only logged, so it can't hold up the closing. Ids 3
   * and 8 are saved as "3,8".
   */
  private async finish(sent: Colleague[], screen: WriteScreen): Promise<void> {
    saveCopiedStaff(sent.map(({ crmId }) => crmId).join(",")).catch((error) =>
      logFailure("Remembering the copied staff", error),
    );
    EventBus.emit(EventTypes.REFRESH_LAST_REVIEW_CONTENT);
    this.opening.submitCallback?.();
    toast.show("已提交");
    await screen.stepBack(CLOSES_AFTER);
    // Code after an await runs outside the action, so these changes need one of their own. They
    // wait for stepBack, which keeps the sent text in place until then.
    runInAction(() => {
      this.content = "";
      this.copied = [];
    });
  }

  dispose(): void {
    this.remembering.dispose();
    this.submitting.dispose();
  }
}
