import type { LoadResult } from "../list/PagedRows";
import type { ContactList, ListNeeds } from "./ContactList";
import type { SectionSnapshot } from "./customerRows";
import type { IdentityFilter } from "./customersList";
import { GroupSentinelArmGate } from "./GroupSentinelArmGate";
import { MyCustomersStore } from "./MyCustomersStore";

/** A list that pages in the middle of the tab, at its own "load more" row. */
export class PagedSection<Store extends ContactList = ContactList> {
  readonly gate = new GroupSentinelArmGate();

  constructor(readonly store: Store) {}

  get snapshot(): SectionSnapshot {
    const { listData, total, isBusy, error, offersMore } = this.store;
    return { contacts: listData, total, loading: isBusy, error, hasMore: offersMore };
  }

  async loadNextPage(): Promise<LoadResult> {
    if (!this.store.canLoadMore) return { accepted: false };
    this.gate.beginRequest();
    const result = await this.store.loadMore();
    // What overtook the page has reset the gate, which may serve a newer one by now.
    if (result.accepted || result.error) this.gate.endRequest({ hasMore: this.store.hasMore });
    return result;
  }

  /** Drops what is on its way. */
  stop(): void {
    this.store.invalidate();
    this.gate.reset();
  }
}

type Query = Pick<ContactList, "appliedSearchKeyword" | "sort">;

/** The colleagues, the suppliers of one label, or the peers. They follow the friends' query. */
export class IdentitySection extends PagedSection<MyCustomersStore> {
  constructor(
    filter: IdentityFilter,
    label: string | undefined,
    private readonly query: Query,
    needs: ListNeeds,
  ) {
    super(new MyCustomersStore(filter, label, needs));
  }

  reload(): Promise<LoadResult> {
    this.followQuery();
    this.gate.reset();
    return this.store.reload();
  }

  /** For a section that has just been opened. */
  ensureLoaded(): void {
    this.followQuery();
    if (!this.store.refreshing && !this.store.isAnswered) void this.reload();
  }

  /** Asks again for the page that failed. */
  retry(): Promise<LoadResult> {
    this.followQuery();
    const hasRows = this.store.isAnswered && this.store.listData.length > 0;
    return hasRows ? this.loadNextPage() : this.reload();
  }

  discard(): void {
    this.store.discard();
    this.gate.reset();
  }

  private followQuery(): void {
    if (this.store.syncQuery(this.query.appliedSearchKeyword, this.query.sort)) this.gate.reset();
  }
}
