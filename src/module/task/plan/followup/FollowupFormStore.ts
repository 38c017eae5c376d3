import { makeAutoObservable, observableRef, runInAction } from "mobx";
import type { PlanActionEntry, PlanPayload } from "../protocol/planEntry";
import {
  type FollowupSubject,
  type FollowupValues,
  initialValues,
  isWriteOf,
  objectionTo,
  valuesToSave,
} from "./followupValues";

const MOST_FORMS = 100;

/**
 * The latest form of each task and mode, the oldest first. One that was closed without a save is
 * the draft of the next. They are kept in memory only.
 */
const forms = new Map<string, FollowupFormStore>();

function remember(key: string, form: FollowupFormStore): void {
  forms.delete(key);
  forms.set(key, form);
  for (const oldest of [...forms.keys()].slice(0, -MOST_FORMS)) forms.delete(oldest);
}

/** The form that is open on the write's task. */
export const openFormOn = (entry: PlanActionEntry): FollowupFormStore | undefined =>
  [...forms.values()].find((form) => form.isOpen && form.isOn(entry));

/** The write took effect, so any form or draft with exactly its values counts as saved. */
export function forgetFormsOf(entry: PlanActionEntry): void {
  for (const form of forms.values()) if (form.isOn(entry)) form.takeSaved(entry);
}

export const formKey = (actorScope: string, { item, reminderOnly }: FollowupSubject): string =>
  JSON.stringify([actorScope, item.planTaskRef, !!reminderOnly]);

/** One follow-up form from its opening to its end. Whatever ends it, only a save drops its input. */
export class FollowupFormStore {
  /** The form's own message, shown instead of the plan's feedback. */
  message = "";
  saving = false;
  isSaved = false;
  private entered: Partial<FollowupValues>;
  /** What the task says. It applies wherever nothing was entered. */
  private initial: FollowupValues;
  /** After a lost answer or a failed reload, the reminder moves to one of these only later. */
  private readonly sentDays: Set<string>;
  private readonly subject: FollowupSubject;

  constructor(
    private readonly actorScope: string,
    subject: FollowupSubject,
    /** Only while the form is open. */
    private onClose: (() => void) | undefined,
  ) {
    const key = formKey(actorScope, subject);
    const earlier = forms.get(key);
    const draft = earlier?.isSaved ? undefined : earlier;
    this.entered = draft?.entered ?? {};
    this.initial = draft?.initial ?? initialValues(subject);
    this.sentDays = earlier?.sentDays ?? new Set();
    // Keeps only these fields of the caller's object: this form can far outlive its screen.
    const { item, reminderOnly, canConfirmContact } = subject;
    this.subject = { item, reminderOnly, canConfirmContact };
    makeAutoObservable<this, "entered" | "initial" | "sentDays" | "subject" | "onClose">(
      this,
      {
        entered: observableRef,
        initial: observableRef,
        sentDays: false,
        subject: false,
        onClose: false,
        isOpen: false,
      },
      { autoBind: true },
    );
    this.follow(subject);
    if (actorScope) remember(key, this);
  }

  get isOpen(): boolean {
    return this.onClose !== undefined;
  }

  get values(): FollowupValues {
    return { ...this.initial, ...this.entered };
  }

  /**
   * For each new record of the task. A reminder that was moved elsewhere overrides the day that was
   * chosen.
   */
  follow(subject: FollowupSubject): void {
    const initial = initialValues(subject);
    if (initial.day !== this.initial.day && !this.sentDays.has(initial.day)) {
      const { day: _, acceptedProposalId: __, ...others } = this.entered;
      this.entered = others;
    }
    this.initial = initial;
  }

  change(change: Partial<FollowupValues>): void {
    this.entered = { ...this.entered, ...change };
    this.message = "";
  }

  async save(
    subject: FollowupSubject,
    onSave: (values: PlanPayload) => Promise<boolean>,
  ): Promise<void> {
    if (this.saving) return;
    this.message = objectionTo(this.values, subject);
    if (this.message) return;
    this.saving = true;
    this.sentDays.add(this.values.day);
    const isConfirmed = await onSave(valuesToSave(this.values, subject)).catch(() => undefined);
    runInAction(() => {
      this.saving = false;
      if (isConfirmed || this.isSaved) this.close();
      else if (isConfirmed === undefined) this.message = "保存未成功，请重试；填写内容已保留";
    });
  }

  /** Whether the write is about this form's task. */
  isOn({ actorScope, payload }: PlanActionEntry): boolean {
    return actorScope === this.actorScope && payload.planTaskRef === this.subject.item.planTaskRef;
  }

  takeSaved(entry: PlanActionEntry): void {
    this.isSaved ||= isWriteOf(entry, this.values, this.subject);
    if (this.isSaved && !this.saving) this.close();
  }

  dispose(): void {
    this.onClose = undefined;
  }

  private close(): void {
    this.isSaved = true;
    this.onClose?.();
    this.onClose = undefined;
  }
}
