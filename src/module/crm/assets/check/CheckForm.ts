/*
 * Connects the rows of one check, held in a DigitalAssetsStore, to the controls on the screen.
 * Loading fills the store first; edits then go through change, which passes a row on as its list
 * and current index. Saving runs in a fixed order: a duplicate is emptied, counts are checked, the
 * employee is asked, and only then does the store send the rows. The owner must call dispose at
 * the end, which disposes both the store and the submission.
 */
import { action, makeObservable, observable, runInAction } from "mobx";
import { alert } from "@/component/alert/AppAlert";
import { OneWrite } from "@/core/async/oneWrite";
import { toast } from "@/core/look/toast";
import { failureText } from "@/core/reading/failureText";
import { EAccountType } from "../enums";
import { askForReason, askIfCorrect, askToConfirm } from "../fields/questions";
import { type CurrentCheck, DigitalAssetsStore } from "./DigitalAssetsStore";
import {
  areCountsWhole,
  type CheckRow,
  DATA_KEYS,
  type DataKey,
  firstDuplicate,
  isNew,
} from "./rows";

/**
 * Account sources have no text here, so clearDuplicate returns false for them and leaves repeated
 * names alone.
 */
const DUPLICATE_TEXTS: Partial<Record<EAccountType, string>> = {
  [EAccountType.PHONE]: "手机号不可重复",
  [EAccountType.WX]: "微信账号不可重复",
};

const showFailure = (error: unknown) => toast.show(failureText(error), 2);

/**
 * What the employee can do in a check, with the questions and messages. Methods take the row itself
 * and look up its index when they act: rows above may have been removed while a question was open.
 */
export class CheckForm {
  readonly store: DigitalAssetsStore;
  /** The configuration or the rows couldn't be loaded. */
  hasFailed = false;
  private readonly submission = new OneWrite();

  constructor(check: CurrentCheck) {
    this.store = new DigitalAssetsStore(check);
    makeObservable(this, { hasFailed: observable, load: action });
  }

  get canSubmit(): boolean {
    // While a screenshot is being read its count isn't in the row yet, so submitting waits for it.
    const { enableSubmit, isReading } = this.store;
    return enableSubmit && !isReading && !this.submission.running;
  }

  /** True if leaving the form would lose changes. */
  isUnsent(): boolean {
    // A submission on its way counts as sent, although the rows still differ from the loaded ones.
    return this.store.hasChanges() && !this.submission.running;
  }

  async load(): Promise<void> {
    const { store } = this;
    if (!store.routerParams.id) return;
    this.hasFailed = false;
    const fail = (error: unknown) => {
      runInAction(() => {
        this.hasFailed = true;
      });
      showFailure(error);
    };
    await Promise.all([store.platforms.fetchPlatform(), store.fetchCheckConfig().catch(fail)]);
  }

  change(key: DataKey, row: CheckRow, field: string, value: unknown): void {
    this.store.onChangeValue(key, field, this.store[key].indexOf(row), value);
  }

  async setScreenshot(key: DataKey, row: CheckRow, docId: string): Promise<void> {
    this.change(key, row, "picId", docId);
    // Clearing the picture has already cancelled a running reading in change, and there is nothing
    // new to read.
    if (!docId) return;
    await this.store.uploadImgCallback(key, docId, this.store[key].indexOf(row)).catch(showFailure);
  }

  choosePlatform(row: CheckRow): Promise<void> {
    return this.store.platforms.choose(({ codeName, codeValue }) => {
      this.change("accountSource", row, "source", codeName);
      this.change("accountSource", row, "sourceId", codeValue);
    });
  }

  remove(dataKey: DataKey, row: CheckRow): void {
    const { store } = this;
    // A new row has no id to be found by, so it goes by index, at once and without a reason.
    if (isNew(row)) {
      store.removeItem({ dataKey, removeIndex: store[dataKey].indexOf(row) });
      return;
    }
    askForReason("删除原因（必填）", (deleteReason) =>
      store.removeItem({ dataKey, id: row.id, deleteReason }),
    );
  }

  recover(key: DataKey, row: CheckRow): void {
    askToConfirm("确认", "确认取消删除操作", () =>
      this.store.recoverItem(key, this.store[key].indexOf(row)),
    );
  }

  /** Empties the first duplicate number, and returns whether there was one. */
  clearDuplicate(kind: EAccountType): boolean {
    const key = DATA_KEYS[kind];
    const message = DUPLICATE_TEXTS[kind];
    const row = firstDuplicate(this.store[key]);
    if (!message || !row) return false;
    this.change(key, row, "accountNumber", "");
    toast.show(message, 2);
    return true;
  }

  save(onSubmitted?: () => void): void {
    const { store } = this;
    // The search stops at the first kind with a duplicate, so one save empties one number and
    // shows one message.
    if (store.checkedKinds.some((kind) => this.clearDuplicate(kind))) return;
    // A count such as "12a" is filled in, so it leaves the button enabled and is caught here.
    if (areCountsWhole(store, store.checkedKinds)) askIfCorrect(() => this.submit(onSubmitted));
    else toast.show("必须为正整数", 2);
  }

  private submit(onSubmitted: (() => void) | undefined): Promise<void> {
    return this.submission.run({
      send: () => this.store.submit(),
      loading: true,
      done: (_answer, screen) => {
        toast.show("已提交");
        onSubmitted?.();
        return screen.stepBack(1);
      },
      failed: (error) => alert(failureText(error)),
    });
  }

  dispose(): void {
    this.store.dispose();
    this.submission.dispose();
  }
}
