/*
 * Reads one contact's tags for display, and opens the editor on a fresh read. Both go through
 * read, where a newer request replaces an older one and an answer for a login that has gone is
 * dropped. The editor reports back through saved, which shows the new tags and emits the event on
 * which the sections load again.
 */
import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { EventBus, EventTypes } from "@/core/async/events";
import { LatestLoads } from "@/core/async/latest";
import type { Id } from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import { IS_DEMO } from "@/core/settings/config";
import type { TaskIdentity } from "@/session/identity";
import { isCurrentIdentity } from "@/session/presentIdentity";
import { getCrmTags } from "./api";
import type { CrmTagEditing } from "./CrmTagEditorStore";
import { CrmTagSelection } from "./CrmTagSelection";
import { type CrmTag, type CrmTagSnapshot, isEditable } from "./snapshot";

const real = {
  read: getCrmTags,
  isPresent: isCurrentIdentity,
  isDemo: IS_DEMO,
  // Imported when an editor is first opened, so that showing tags doesn't load the editor's code.
  loadEditor: () => import("./showTagEditor").then((file) => file.showTagEditor),
};

/**
 * An outcome without failed keeps the current snapshot: openEditor leaves it out, so the tags
 * survive a failed opening.
 */
interface Outcome<T> {
  done(answer: T): void;
  failed?(): void;
}

/** The tags of one contact under one login. Another contact or login gets another store. */
export class CrmTagsStore {
  snapshot: CrmTagSnapshot | undefined = undefined;
  loading = false;
  errorText = "";

  private readonly loads = new LatestLoads();
  private readonly needs: typeof real;

  constructor(
    readonly wxContactId: Id,
    readonly identity: TaskIdentity,
    needs: Partial<typeof real> = {},
  ) {
    this.needs = { ...real, ...needs };
    makeAutoObservable<this, "loads" | "needs">(
      this,
      {
        snapshot: observableRef,
        wxContactId: false,
        identity: false,
        loads: false,
        needs: false,
      },
      { autoBind: true },
    );
  }

  get tags(): readonly CrmTag[] {
    return this.snapshot?.crmTags ?? [];
  }

  /** Nothing is known yet, not even that there are no tags. */
  get isUnread(): boolean {
    return !this.snapshot && !this.errorText;
  }

  get isDemo(): boolean {
    return this.needs.isDemo;
  }

  /**
   * False during any read, so the edit control goes away until the answer is in.
   */
  get canEdit(): boolean {
    return this.snapshot?.canEdit === true && !this.isDemo && !this.loading;
  }

  isCurrent(): boolean {
    return this.needs.isPresent(this.identity);
  }

  load(): Promise<void> {
    return this.read(this.fetchTags, {
      done: (snapshot) => {
        this.snapshot = snapshot;
      },
      failed: () => {
        // Drops the old right to edit along with the tags. During a retry the store then counts as
        // unread again.
        this.snapshot = undefined;
      },
    });
  }

  /** Editing begins with the server's newest tags, never with those on screen. */
  async openEditor(): Promise<void> {
    // Unlike load, this gives way to a read under way, so two quick presses open one editor.
    if (this.isDemo || this.loading) return;
    // Both must succeed: a failed import ends in the same error text as a failed read.
    await this.read(() => Promise.all([this.fetchTags(), this.needs.loadEditor()]), {
      done: ([snapshot, showEditor]) => {
        this.snapshot = snapshot;
        if (isEditable(snapshot)) showEditor(this.editingOf(snapshot));
      },
    });
  }

  /** For when the screen or the section goes: drops a read that is under way. */
  dropRead(): void {
    this.loads.dispose();
    // A dropped read returns before it would reset this, and editing would stay blocked.
    this.loading = false;
  }

  private fetchTags(): Promise<CrmTagSnapshot> {
    return this.needs.read(this.wxContactId, this.identity.sessionId, this.identity.phoneSn);
  }

  private editingOf(snapshot: CrmTagSnapshot): CrmTagEditing {
    // The selection refuses a submission whose contact id differs, so both get this same string.
    const wxContactId = String(this.wxContactId);
    const { sessionId, phoneSn } = this.identity;
    const initial = new CrmTagSelection(snapshot, wxContactId);
    return {
      initial,
      wxContactId,
      sessionId,
      phoneSn,
      isCurrent: this.isCurrent,
      onSaved: this.saved,
    };
  }

  private saved(snapshot: CrmTagSnapshot): void {
    this.snapshot = snapshot;
    EventBus.emit(EventTypes.CRM_TAGS_CHANGED);
  }

  private async read<T>(request: () => Promise<T>, outcome: Outcome<T>): Promise<void> {
    if (!this.isCurrent()) return;
    const load = this.loads.begin();
    this.loading = true;
    this.errorText = "";
    // The answer is held back as a function until the check below has passed.
    const report = await request().then(
      (answer) => () => outcome.done(answer),
      (error) => () => {
        this.errorText = failureText(error, "标签读取失败，请重试");
        outcome.failed?.();
      },
    );
    // A late read leaves loading alone, as it belongs to the newer read or was reset by dropRead.
    if (load.late || !this.isCurrent()) return;
    runInAction(() => {
      this.loading = false;
      report();
    });
  }
}
