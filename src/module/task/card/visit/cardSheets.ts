import { makeAutoObservable, observableRef } from "mobx";
import { useAppEvent } from "@/component/useAppEvent";
import { EventBus, EventTypes } from "@/core/async/events";
import { CommonStore } from "@/session/commonStore";
import type { AiTask } from "../../aiTask";
import type { PurchaseFollowup } from "../../visitModel/purchaseFollowup";

export interface OpenCardSheet {
  kind: "materials" | "manual" | "complete";
  /** The task and its `followup` as they were when the button was pressed. */
  task: AiTask;
  followup: PurchaseFollowup;
}

/**
 * The sheet that a rule card has opened. The task tab renders it, not the card: while the employee
 * types, the lists reload on their own, drop rows and recycle them for other customers.
 */
class CardSheets {
  shown: OpenCardSheet | undefined = undefined;
  /** Preparing the materials reads the card again, and may bring a newer suggestion. */
  reread: { task: AiTask; suggestedReply: string } | undefined = undefined;

  constructor() {
    makeAutoObservable(this, { shown: observableRef, reread: observableRef }, { autoBind: true });
  }

  open(sheet: OpenCardSheet): void {
    this.shown ??= sheet;
  }

  close(): void {
    this.shown = undefined;
  }

  takeSuggestion(task: AiTask, suggestedReply: string): void {
    this.reread = { task, suggestedReply };
  }

  reportSaved(): void {
    CommonStore.setLastTaskUpdateTime();
    if (this.shown) EventBus.emit(EventTypes.CARD_VISIT_SAVED, this.shown.task);
  }
}

export const cardSheets = new CardSheets();

/** For a task view: while it is visible, calls `reload` for every visit saved from a card. */
export function useActivitySaved(reload: (task: AiTask) => void, isOnShow = true): void {
  useAppEvent(EventTypes.CARD_VISIT_SAVED, (task) => isOnShow && reload(task as AiTask));
}
