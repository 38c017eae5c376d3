/*
 * Holds one tag editor's state from the first ticks until it closes. Both save and refresh pass
 * through run, which admits one request at a time and applies its answer only while the editor is
 * open under the login that opened it. A save that may have taken effect without the opener
 * hearing of it is remembered, and announced on the event bus once the editor has gone.
 */
import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { EventBus, EventTypes } from "@/core/async/events";
import { randomUUID } from "@/core/platform/random";
import { failureText } from "@/core/reading/failureText";
import { IS_DEMO } from "@/core/settings/config";
import { getCrmTags, saveCrmTags } from "./api";
import { CRM_TAG_CODE, CrmTagError } from "./CrmTagError";
import { CrmTagSelection } from "./CrmTagSelection";
import { type CrmTag, type CrmTagSnapshot, isEditable } from "./snapshot";

export interface CrmTagEditing {
  initial: CrmTagSelection;
  wxContactId: string;
  sessionId: string;
  phoneSn: string;
  /** The login is still the one that opened the editor. */
  isCurrent(): boolean;
  /**
   * Called for an editable answer that arrives while the editor is live. Other saves that may have
   * taken effect are announced on the event bus.
   */
  onSaved(snapshot: CrmTagSnapshot): void;
}

const real = { read: getCrmTags, save: saveCrmTags, isDemo: IS_DEMO };

/**
 * An invalid answer, -1411, is also in UNREADABLE_CODES: it asks for a refresh and still counts as
 * a save that may have happened.
 */
const STALE_CODES: number[] = [CRM_TAG_CODE.outdated, CRM_TAG_CODE.invalid];
const LOCKING_CODES: number[] = [CRM_TAG_CODE.noRight, CRM_TAG_CODE.loggedOut];
/** The codes of an unreadable answer. As with no answer at all, the save may have taken effect. */
const UNREADABLE_CODES: number[] = [CRM_TAG_CODE.unknown, CRM_TAG_CODE.invalid];

const isRefusal = (error: unknown) =>
  error instanceof CrmTagError && !UNREADABLE_CODES.includes(error.code);

/** One open tag editor. A failure keeps the ticks; only a refresh replaces them. */
export class CrmTagEditorStore {
  /**
   * Watched by reference, since a refresh replaces the whole object and the selection observes its
   * own ticks.
   */
  selection: CrmTagSelection;
  searchText = "";
  /** A save or a refresh is under way. */
  busy = false;
  errorText = "";
  /** The server's tags have moved on: only a refresh helps. */
  stale = false;
  /** The employee may no longer edit. */
  locked = false;

  private isOpen = true;
  /** A save may have taken effect that the tag sections don't know of yet. */
  private hasUntoldSave = false;
  private readonly needs: typeof real;

  constructor(
    private readonly editing: CrmTagEditing,
    needs: Partial<typeof real> = {},
  ) {
    this.selection = editing.initial;
    this.needs = { ...real, ...needs };
    // The plain flags stay unobserved, so send may set one after an await without an action.
    // Binding lets save pass this.send as a bare function.
    makeAutoObservable<this, "editing" | "needs" | "isOpen" | "hasUntoldSave">(
      this,
      {
        selection: observableRef,
        editing: false,
        needs: false,
        isOpen: false,
        hasUntoldSave: false,
      },
      { autoBind: true },
    );
  }

  /**
   * Also blocks saving, through canSave. A refresh doesn't ask it, which is the way out of a stale
   * editor.
   */
  get chipsOff(): boolean {
    const { busy, stale, locked, needs, selection } = this;
    return busy || stale || locked || needs.isDemo || !selection.snapshot.canEdit;
  }

  get canSave(): boolean {
    return this.selection.changed && !this.chipsOff;
  }

  get keyword(): string {
    return this.searchText.trim().toLowerCase();
  }

  get matches(): CrmTag[] {
    const { keyword, selection } = this;
    return selection.snapshot.catalog.filter(({ name }) => name.toLowerCase().includes(keyword));
  }

  search(text: string): void {
    this.searchText = text;
  }

  async save(): Promise<void> {
    if (!this.canSave) return;
    await this.run(this.send, (snapshot) => {
      // Cleared before the opener is told, so that a dispose set off by onSaved wouldn't announce
      // the same save again.
      this.hasUntoldSave = false;
      this.editing.onSaved(snapshot);
    });
  }

  refresh(): Promise<void> {
    const { wxContactId, sessionId, phoneSn } = this.editing;
    return this.run(
      () => this.needs.read(wxContactId, sessionId, phoneSn),
      (snapshot) => {
        this.selection = new CrmTagSelection(snapshot, wxContactId);
        this.stale = false;
        this.searchText = "";
      },
    );
  }

  dispose(): void {
    this.isOpen = false;
    this.tellOfSave();
  }

  private isLive(): boolean {
    return this.isOpen && this.editing.isCurrent();
  }

  private async run(
    request: () => Promise<CrmTagSnapshot>,
    take: (snapshot: CrmTagSnapshot) => void,
  ): Promise<void> {
    if (this.busy || !this.isLive()) return;
    this.busy = true;
    this.errorText = "";
    // Either outcome becomes a function to run later, so that the check below comes before any
    // change of state.
    const report = await request().then(
      (snapshot) => () => (isEditable(snapshot) ? take(snapshot) : this.lock()),
      (error) => () => this.fail(error),
    );
    if (!this.isLive()) return this.tellOfSave();
    runInAction(() => {
      this.busy = false;
      report();
    });
  }

  private async send(): Promise<CrmTagSnapshot> {
    const { wxContactId, sessionId, phoneSn } = this.editing;
    // Stands outside the try: if it throws, nothing was sent and the flag keeps its value. As send
    // is async, the error still reaches fail.
    const submission = this.selection.submission(wxContactId, randomUUID);
    try {
      const snapshot = await this.needs.save(submission, sessionId, phoneSn);
      // Set even on success, because run may yet drop the answer if the editor has closed.
      this.hasUntoldSave = true;
      return snapshot;
    } catch (error) {
      // An earlier doubt survives a later refusal: after a lost answer and then -1410, the first
      // save may still have taken effect.
      this.hasUntoldSave ||= !isRefusal(error);
      throw error;
    }
  }

  private tellOfSave(): void {
    if (this.hasUntoldSave && this.editing.isCurrent()) EventBus.emit(EventTypes.CRM_TAGS_CHANGED);
    this.hasUntoldSave = false;
  }

  private lock(): void {
    this.locked = true;
    this.errorText = "当前已无编辑权限，请关闭后重新查看";
  }

  private fail(error: unknown): void {
    this.errorText = failureText(error, "标签未保存，请重试");
    // Other errors, such as a lost connection, leave stale and locked as they were.
    if (!(error instanceof CrmTagError)) return;
    this.stale = STALE_CODES.includes(error.code);
    this.locked = LOCKING_CODES.includes(error.code);
  }
}
