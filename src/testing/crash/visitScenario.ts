/*
 * Plays an employee at the visit sheet and the visit history, for the harness to interrupt. Each
 * step works on whatever sheet is open and does nothing if there is none, so the steps may come in
 * any order. Text goes from `type` into the sheet's draft and from `save` to the server; `finish`
 * then completes the work after any interruption, and `checkEnd` compares the server's records,
 * the phone's storage and the requests sent.
 */
import { expect } from "vitest";
import { isRecord } from "@/core/reading/answer";
import type { VisitHistoryStore } from "@/module/task/visit/history/VisitHistoryStore";
import type { VisitSheetStore } from "@/module/task/visit/record/VisitSheetStore";
import type { VisitForm } from "@/module/task/visit/record/visitForm";
import type { Backend } from "../../../server/backend";
import { isOpen } from "../../../server/world/tasks";
import { stagesOf } from "../../../server/world/visitCards";
import { changeStage, visitRecordsOf } from "../../../server/world/visits";
import { addPurchase, type Purchase } from "../purchase";
import { type Feature, nextDay, type Run, type Step } from "./harness";

// An employee who has one visit to record, with the sheets' real stores and drafts.

type VisitKind = "visit" | "visit with follow-up" | "completion" | "correction";

const SAID = "聊了尺码，下周补货";
const NEXT_VISIT = "第二次回访";
const FIRST_RECORD = "first-record";

/**
 * Handed to the visitor as values, because each app start loads the store classes anew and the
 * imports above are only types.
 */
type Stores = { Sheet: typeof VisitSheetStore; History: typeof VisitHistoryStore };

/**
 * Lives as long as one opened view, while `purchase` and `storage` outlast it. An undefined
 * `sheet` means that the screen is free.
 */
class Visitor {
  sheet: VisitSheetStore | undefined;
  history: VisitHistoryStore | undefined;

  constructor(
    private readonly kind: VisitKind,
    private readonly purchase: Purchase,
    private readonly stores: Stores,
    private readonly storage: Map<string, string>,
  ) {}

  /**
   * Opens this kind of visit's form: a correction from the history, any other from the task's card,
   * or from the history once the task is closed.
   */
  async begin(): Promise<void> {
    const { task, card } = this.purchase;
    if (this.kind !== "correction" && !isOpen(task)) return this.openFromHistory();
    if (this.kind !== "correction") {
      // If the present sheet refuses to close, it stays, and the steps that follow act on it.
      if (await this.leave())
        await this.open({ ...card, quickCompletion: this.kind === "completion" });
      return;
    }
    const history = await this.openHistory();
    // Without date bounds, the record is found however many days `nextDay` has skipped.
    await history?.filter({ dateFrom: undefined, dateTo: undefined });
    const record = history?.records.find((one) => one.rootRecordRef === FIRST_RECORD);
    if (record) await history?.edit(record);
    await this.openInner(history);
  }

  /** The pending save, if the history shows one, else "补录回访". */
  async openFromHistory(): Promise<void> {
    const history = await this.openHistory();
    if (history?.pending[0]) history.settle(history.pending[0]);
    else history?.recordVisit();
    await this.openInner(history);
  }

  /** Types the visit, unless it is already saved or typed, or the form is of the wrong kind. */
  type(): void {
    const { sheet, kind } = this;
    if (!sheet || this.isSaved || (sheet.mode === "correction") !== (kind === "correction")) return;
    // Looks in storage, not in the sheet, so text typed before a restart counts too and isn't
    // typed twice.
    const isTyped = [...this.storage].some(
      ([key, text]) => key.includes("draft") && text.includes(SAID),
    );
    if (isTyped) return;
    sheet.chooseResult("COMMUNICATED");
    // The space at the end is deliberate: `checkEnd` expects the record's content without it.
    sheet.update({ content: `${SAID} ` });
    if (kind !== "visit with follow-up") return;
    sheet.update({ followupEnabled: true, problem: "少了两件" });
    sheet.updateFollowup({ waitingType: "WAIT_WAREHOUSE", nextDate: "2026-03-09" });
  }

  /** Saves what was typed even if it is saved already: the employee may not know that. */
  async save(): Promise<void> {
    const { sheet } = this;
    if (sheet?.draft.values.content.trim() !== SAID) return;
    // A correction form that already starts from this text has nothing to correct. The two saves
    // at once are a double press, which may still make only one record.
    if (sheet.form.correction?.content !== SAID) await Promise.all([sheet.save(), sheet.save()]);
  }

  async query(): Promise<void> {
    await this.sheet?.query();
  }

  async keep(): Promise<void> {
    await this.sheet?.keepActivityOnly();
  }

  /** Returns whether the screen is free for another sheet. */
  async leave(): Promise<boolean> {
    // Closing can fail to free the screen: `sheet` is cleared only by `onClose`, so that is what
    // tells.
    await this.sheet?.close();
    if (this.sheet) return false;
    this.dispose();
    return true;
  }

  dispose(): void {
    this.sheet?.dispose();
    this.history?.dispose();
    this.history = undefined;
  }

  /** Presses what is offered until the visit is saved, then records the customer's next one. */
  async finish(): Promise<void> {
    // A follow-up flow still stored on the phone must be offered in the history, exactly once, or
    // the employee couldn't go on with it.
    const awaitsFollowup = [...this.storage].some(
      ([key, text]) => key.includes("purchase-followup-flow") && text !== "[]",
    );
    if (awaitsFollowup) expect((await this.openHistory())?.pending).toHaveLength(1);
    // Tries the card, the history and the card again. Each round first settles what an earlier
    // attempt left behind, and only then types. On a fresh phone the first `save` finds no text,
    // `type` enters it and the second `save` sends it; in later rounds `isSaved` keeps `type` from
    // entering it again.
    for (const open of [this.begin, this.openFromHistory, this.begin]) {
      await open.call(this);
      await this.query();
      await this.query();
      await this.keep();
      await this.save();
      this.type();
      await this.save();
      await this.keep();
    }
    await this.openFromHistory();
    // If no sheet opened, these calls do nothing, but the dead end still shows: `checkEnd` then
    // misses the record of the next visit.
    this.sheet?.chooseResult("NOT_REACHED");
    this.sheet?.update({ content: NEXT_VISIT, followupEnabled: false });
    await this.sheet?.save();
  }

  private get isSaved(): boolean {
    // Asks the server's records, so it is true even when the answer to the save never reached the
    // phone.
    return this.purchase.records().some(({ content }) => content === SAID);
  }

  private async openHistory(): Promise<VisitHistoryStore | undefined> {
    if (!(await this.leave())) return undefined;
    const { wxContactId } = this.purchase.card;
    const history = new this.stores.History({ wxContactId }, { onClose() {} });
    // Set before the refresh, so that a history whose loading fails or hangs is still disposed of.
    this.history = history;
    await history.refresh();
    return history;
  }

  private async openInner(history: VisitHistoryStore | undefined): Promise<void> {
    // A slow step can go on after a later one has opened another history; the form of the old one
    // is then ignored.
    const inner = history === this.history ? history?.inner : undefined;
    if (inner && "form" in inner) await this.open(inner.form);
  }

  private async open(form: VisitForm): Promise<void> {
    if (this.sheet) return;
    this.sheet = new this.stores.Sheet(form, {
      // The app may report as saved only what the server really has.
      onSaved: ({ recordRef }) =>
        expect(this.purchase.records().map((one) => one.recordRef)).toContain(recordRef),
      onClose: () => {
        this.sheet = undefined;
      },
    });
    await this.sheet.open();
  }
}

export function visitScenario(
  kind: VisitKind,
  prepareServer?: (server: Backend, purchase: Purchase) => void,
): Feature<Visitor, Purchase> {
  return {
    prepare(server) {
      const purchase = addPurchase(server, [{ title: "首次关怀", after: 1 }]);
      // An hour old when the run starts. It is what a correction corrects, and for the other kinds
      // it must simply remain.
      visitRecordsOf(server.world).push({
        recordRef: FIRST_RECORD,
        staffId: purchase.task.staffId,
        wxContactId: purchase.card.wxContactId,
        customerId: Number(purchase.card.customerId),
        origin: "MANUAL",
        channel: "PHONE",
        result: "NOT_REACHED",
        at: server.world.now() - 3_600_000,
        content: "没人接",
        links: [],
      });
      // Comes last, so it can change the purchase and find the first record in place.
      prepareServer?.(server, purchase);
      return purchase;
    },
    async open({ notes, phone }) {
      const { VisitSheetStore } = await import("@/module/task/visit/record/VisitSheetStore");
      const { VisitHistoryStore } = await import("@/module/task/visit/history/VisitHistoryStore");
      return new Visitor(
        kind,
        notes,
        { Sheet: VisitSheetStore, History: VisitHistoryStore },
        phone.storage,
      );
    },
    focus() {},
    close: (visitor) => visitor.dispose(),
    finish: (visitor) => visitor.finish(),
    check: (_visitor, run) => checkEnd(run),
  };
}

function checkEnd({ phone, notes }: Run<Purchase>): void {
  // The same for each kind, since a correction too must leave the first record and add its own. A
  // lost, doubled or misplaced record fails here.
  expect(notes.records().map(({ content }) => content)).toEqual(["没人接", SAID, NEXT_VISIT]);
  expect(notes.task.effects.filter((one) => one === "followup").length).toBeLessThanOrEqual(1);
  const left = [...phone.storage].filter(([key]) => /purchase|task-plan-actions/.test(key));
  // An emptied list may stay under its key, but no unfinished work may.
  expect(left.filter(([, text]) => text !== "[]")).toEqual([]);
  for (const { path, body, stored, staffId } of phone.sent) {
    if (!/\/(save|correct)$/.test(path)) continue;
    // `stored` is what the phone held when it sent the request. The key must be in it already, or
    // an app that died right then couldn't repeat the save under the same key.
    expect(stored).toContain(isRecord(body) && body.idempotencyKey);
    // A colleague whom a mishap logs in must not send this employee's visit.
    expect(staffId).toBe(phone.employee);
  }
}

type VisitStep = Step<Visitor, Purchase>;

export const STEPS = {
  begin: (visitor) => visitor.begin(),
  openFromHistory: (visitor) => visitor.openFromHistory(),
  type: (visitor) => visitor.type(),
  save: (visitor) => visitor.save(),
  query: (visitor) => visitor.query(),
  keep: (visitor) => visitor.keep(),
  leave: (visitor) => visitor.leave(),
  // A whole visit in one step, so that a mishap can strike at each wait from opening the form to
  // saving it.
  async writeDown(visitor) {
    await visitor.begin();
    visitor.type();
    await visitor.save();
  },
  /** The server refuses the next save from a form that is open now. */
  stageChanges(_visitor, { server, notes: { task } }) {
    for (const stage of stagesOf(task)) changeStage(server.world, task, stage);
  },
  nextDay,
} satisfies Record<string, VisitStep>;

/**
 * A shorter list than `ALL_MISHAPS`: three of these can strike at a write, three at a request and
 * none at a read.
 */
export const INTERRUPTIONS = [
  "dies before",
  "dies after",
  "answer is lost",
  "write fails",
] as const;
