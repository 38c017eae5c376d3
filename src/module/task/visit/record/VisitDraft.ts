import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { inTurn } from "@/core/async/inTurn";
import { businessToday, shanghaiDay } from "@/core/date/businessDay";
import type { ActivityDraft } from "../../visitModel/activityDraft";
import type { PurchaseFollowupNode } from "../../visitModel/purchaseFollowup";
import { readDraft, writeDraft } from "../../visitModel/storedDrafts";
import { type DraftEdit, involveOnly } from "./draftEdits";
import {
  dueActivityRefs,
  fitToStages,
  isCustomerLevel,
  startingDraft,
  type VisitForm,
} from "./visitForm";

/**
 * The content of the visit form, and its copy in the phone's storage. An untouched form is never
 * stored: it would replace an earlier draft, or pass its time on to a later visit.
 */
export class VisitDraft {
  values: ActivityDraft;
  /** The stages that the form shows and a save may name. */
  stages: readonly PurchaseFollowupNode[];
  isFeedbackOpen: boolean;
  /** Known once the server has said who the customer is. */
  key: string | undefined;

  /** The employee's work that the storage doesn't hold yet. */
  private unstored: ActivityDraft | undefined;
  /** The ticked stages come from the employee, in this form or in an earlier one. */
  private hasChosen = false;
  private stageFollowsTime: boolean;
  private readonly opened: ActivityDraft;

  constructor(private readonly form: VisitForm) {
    this.opened = startingDraft(form);
    this.values = this.opened;
    this.stages = form.nodes;
    this.isFeedbackOpen = !!form.correction?.customerFeedback;
    this.stageFollowsTime = isCustomerLevel(form);
    makeAutoObservable<this, "form" | "opened" | "unstored">(
      this,
      { values: observableRef, stages: observableRef, form: false, opened: false, unstored: false },
      { autoBind: true },
    );
  }

  toggleFeedback(): void {
    this.isFeedbackOpen = !this.isFeedbackOpen;
  }

  /** The employee's change. */
  edit(change: DraftEdit): void {
    if (change.involved) {
      this.hasChosen = true;
      this.stageFollowsTime = false;
    }
    this.values = { ...this.values, ...change };
    if (change.contactTime && this.stageFollowsTime) {
      const due = dueActivityRefs(this.stages, change.contactTime);
      this.values = { ...this.values, ...involveOnly(this.values, due) };
    }
    this.keep();
  }

  /** Shows the values of a save without storing them: the journal keeps those, not the draft. */
  show(values: ActivityDraft, stages = this.stages): void {
    this.values = values;
    this.stages = stages;
  }

  /** Stores refused values as a draft, for the employee to change and send again. */
  holdRefused(): void {
    this.hasChosen = true;
    this.keep();
  }

  /**
   * Starts with the form's initial values, overlaid with the draft of an earlier form, if any.
   * Resolves to whether that is about an earlier day.
   */
  async takeOverStored(): Promise<boolean> {
    const stored = this.key ? await readDraft(this.key).catch(() => undefined) : undefined;
    runInAction(() => {
      this.values = { ...this.opened, ...stored };
      this.hasChosen = !!stored;
      if (stored) this.isFeedbackOpen = !!stored.customerFeedback;
    });
    return !!stored && shanghaiDay(stored.contactTime) < businessToday();
  }

  fitTo(stages: readonly PurchaseFollowupNode[]): void {
    this.stages = stages;
    this.values = fitToStages(this.form, this.values, stages, this.hasChosen);
  }

  /** Resolves once all of the employee's input is stored; rejects if it can't be. */
  async store(): Promise<void> {
    const { key } = this;
    if (key) await inTurn(`${key} typed`, () => this.writeNewest(key));
  }

  /** If this write fails, the next change, the save or the closing tries again. */
  private keep(): void {
    this.unstored = this.values;
    this.store().catch(() => {});
  }

  /** Of the changes that have queued up behind a slow write, only the newest is written. */
  private async writeNewest(key: string): Promise<void> {
    const newest = this.unstored;
    if (!newest) return;
    await writeDraft(key, newest);
    if (this.unstored === newest) this.unstored = undefined;
  }
}
