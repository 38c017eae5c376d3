import { action, makeObservable, observable } from "mobx";
import type { CrmTagSubmission } from "./api";
import { type CrmTagSnapshot, isCrmTagScopeRef, isEditable } from "./snapshot";

/** The tags ticked in one open editor, and the snapshot that it began with. */
export class CrmTagSelection {
  readonly snapshot: CrmTagSnapshot;
  /** A map is observed key by key, so that a tick re-renders one chip and not all. */
  private readonly ticks = observable.map<string, true>();
  private pending: CrmTagSubmission | undefined;

  constructor(
    snapshot: CrmTagSnapshot,
    readonly wxContactId: string,
  ) {
    this.snapshot = frozenCopy(snapshot);
    this.ticks.replace(snapshot.crmTags.map(({ id }) => [id, true]));
    makeObservable(this, { toggle: action });
  }

  get tagScopeRef(): string | null {
    return this.snapshot.tagScopeRef;
  }

  /** In the order in which they were ticked. */
  get selected(): string[] {
    return [...this.ticks.keys()];
  }

  get changed(): boolean {
    const { crmTags } = this.snapshot;
    return crmTags.length !== this.ticks.size || crmTags.some(({ id }) => !this.has(id));
  }

  has(id: string): boolean {
    return this.ticks.has(id);
  }

  toggle(id: string): void {
    const { canEdit, catalog } = this.snapshot;
    if (!canEdit || !catalog.some((tag) => tag.id === id)) return;
    if (!this.ticks.delete(id)) this.ticks.set(id, true);
    this.pending = undefined;
  }

  /** The same object until the next tick: the server recognises a repeat by its request id. */
  submission(wxContactId: string, makeRequestId: () => string): CrmTagSubmission {
    const { snapshot, tagScopeRef } = this;
    if (!isEditable(snapshot)) throw new Error("当前不可编辑标签");
    if (!isCrmTagScopeRef(tagScopeRef)) throw new Error("标签账套暂不可用，请刷新后重试");
    const owner = this.wxContactId || this.pending?.wxContactId;
    if (owner && owner !== wxContactId) throw new Error("微信好友已变化，请重新打开标签编辑");
    this.pending ??= Object.freeze({
      wxContactId,
      tagIds: Object.freeze(this.selected.sort()),
      expectedVersion: snapshot.version,
      expectedCatalogVersion: snapshot.catalogVersion,
      expectedTagScopeRef: tagScopeRef,
      requestId: makeRequestId(),
    });
    return this.pending;
  }
}

function frozenCopy(snapshot: CrmTagSnapshot): CrmTagSnapshot {
  const copy = (tags: CrmTagSnapshot["catalog"]) =>
    Object.freeze(tags.map((tag) => Object.freeze({ ...tag })));
  const { crmTags, catalog } = snapshot;
  return Object.freeze({ ...snapshot, crmTags: copy(crmTags), catalog: copy(catalog) });
}
