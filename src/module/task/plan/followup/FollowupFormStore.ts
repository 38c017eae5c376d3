import { makeAutoObservable, observableRef, runInAction } from "mobx";
import type { PlanPayload } from "../../planEntry";
import {
  type FollowupSubject,
  type FollowupValues,
  initialValues,
  objectionTo,
  valuesToSave,
} from "./followupValues";

const MOST_DRAFTS = 100;

/** The values of forms that went without a save, the oldest first. They never reach storage. */
const drafts = new Map<string, FollowupValues>();

function remember(key: string, values: FollowupValues): void {
  drafts.delete(key);
  drafts.set(key, values);
  for (const oldest of [...drafts.keys()].slice(0, -MOST_DRAFTS)) drafts.delete(oldest);
}

export const formKey = (actorScope: string, { item, reminderOnly }: FollowupSubject): string =>
  JSON.stringify([actorScope, item.planTaskRef, !!reminderOnly]);

/** One follow-up form from its opening to its end. Whatever ends it, only a save drops its values. */
export class FollowupFormStore {
  values: FollowupValues;
  /** The form's own word, which stands before the plan's feedback. */
  message = "";
  saving = false;
  private state: "open" | "saved" | "gone" = "open";
  private readonly key: string;

  constructor(
    private readonly actorScope: string,
    subject: FollowupSubject,
  ) {
    this.key = formKey(actorScope, subject);
    this.values = drafts.get(this.key) ?? initialValues(subject);
    makeAutoObservable(this, { values: observableRef }, { autoBind: true });
  }

  change(change: Partial<FollowupValues>): void {
    this.values = { ...this.values, ...change };
    this.message = "";
  }

  /** Says whether the form is to close now. */
  async save(subject: FollowupSubject, onSave: (values: PlanPayload) => Promise<boolean>) {
    if (this.saving) return false;
    this.message = objectionTo(this.values, subject);
    if (this.message) return false;
    this.saving = true;
    const isSaved = await onSave(valuesToSave(this.values, subject)).catch(() => undefined);
    return runInAction(() => {
      this.saving = false;
      if (isSaved === undefined) this.message = "保存未成功，请重试；填写内容已保留";
      if (!isSaved) return false;
      drafts.delete(this.key);
      const isOpen = this.state === "open";
      this.state = "saved";
      return isOpen;
    });
  }

  dispose(): void {
    if (this.state === "open" && this.actorScope) remember(this.key, this.values);
    this.state = "gone";
  }
}
