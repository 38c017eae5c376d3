import { makeAutoObservable, observableRef, runInAction } from "mobx";
import type { Id } from "@/core/answer";
import { IS_DEMO } from "@/core/config";
import { failureText } from "@/core/failureText";
import { LatestLoads } from "@/core/latest";
import type { TaskIdentity } from "@/session/identity";
import { isPresentIdentity } from "@/session/presentIdentity";
import { getCrmTags } from "./api";
import { CrmTagSelection } from "./CrmTagSelection";
import { type CrmTag, type CrmTagSnapshot, isEditable } from "./snapshot";
import { announceTagChange } from "./tagChanges";

const real = { read: getCrmTags, isPresent: isPresentIdentity, isDemo: IS_DEMO };

/** The tags of one contact under one login. Another contact or login gets another store. */
export class CrmTagsStore {
  snapshot: CrmTagSnapshot | undefined = undefined;
  loading = false;
  errorText = "";
  /** While there is one, the editor is open. */
  selection: CrmTagSelection | undefined = undefined;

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
        selection: observableRef,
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

  get canEdit(): boolean {
    return this.snapshot?.canEdit === true && !this.isDemo && !this.loading;
  }

  isCurrent(): boolean {
    return this.needs.isPresent(this.identity);
  }

  load(): Promise<void> {
    return this.read((snapshot) => {
      this.snapshot = snapshot;
    });
  }

  /** Editing begins with the server's newest tags, never with those on screen. */
  async openEditor(): Promise<void> {
    if (this.isDemo || this.loading) return;
    await this.read((snapshot) => {
      if (!snapshot) return;
      this.snapshot = snapshot;
      if (!isEditable(snapshot)) return;
      this.selection = new CrmTagSelection(snapshot, String(this.wxContactId));
    });
  }

  closeEditor(): void {
    this.selection = undefined;
  }

  saved(snapshot: CrmTagSnapshot): void {
    this.snapshot = snapshot;
    this.closeEditor();
    announceTagChange();
  }

  /** The screen is left, or the section goes: a read that is under way isn't shown. */
  dropRead(): void {
    this.loads.dispose();
    this.loading = false;
  }

  /** `take` gets nothing when the read has failed. */
  private async read(take: (snapshot?: CrmTagSnapshot) => void): Promise<void> {
    if (!this.isCurrent()) return;
    const { sessionId, phoneSn } = this.identity;
    const load = this.loads.begin();
    this.loading = true;
    this.errorText = "";
    let errorText = "";
    const snapshot = await this.needs.read(this.wxContactId, sessionId, phoneSn).catch((error) => {
      errorText = failureText(error, "标签读取失败，请重试");
      return undefined;
    });
    if (load.late || !this.isCurrent()) return;
    runInAction(() => {
      this.loading = false;
      this.errorText = errorText;
      take(snapshot);
    });
  }
}
