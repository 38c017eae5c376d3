import { action, makeObservable, observable, observableRef } from "mobx";
import type { LoadResult } from "../list/PagedRows";
import { ContactList, type ContactPage, listNeeds } from "./ContactList";
import type { ContactSort, CustomerFilter } from "./customersList";
import type { CustomerIdentityGroups } from "./identityGroups";

/**
 * One list of persons: the friends of either tab, the colleagues, the suppliers of one label or the
 * peers. Its pages also bring the counts of the tabs and of the other sections.
 */
export class MyCustomersStore extends ContactList {
  /** What stands in the search field; it counts once `search` has applied it. */
  searchKeyword = "";
  boundCount = 0;
  unboundCount = 0;
  identityGroups: CustomerIdentityGroups | null = null;
  /** When the last page came; 0 before the first. */
  lastFetchTime = 0;
  protected readonly contactType = 1;

  constructor(filter: CustomerFilter = "bound", identityLabel?: string, needs = listNeeds) {
    super(filter, identityLabel, needs);
    makeObservable(this, {
      searchKeyword: observable,
      boundCount: observable,
      unboundCount: observable,
      identityGroups: observableRef,
      setSearchKeyword: action,
      switchFilter: action,
      reload: action,
      discard: action,
    });
  }

  get isNoMoreData(): boolean {
    return this.hasEnded || (this.total !== 0 && this.datas.size >= this.total);
  }

  override get hasMore(): boolean {
    return !this.isNoMoreData;
  }

  setSearchKeyword(text: string): void {
    this.searchKeyword = text;
  }

  /** The other tab begins without a search. */
  switchFilter(filter: CustomerFilter): boolean {
    if (filter === this.currentFilter) return false;
    this.searchKeyword = "";
    return this.setQuery(filter, "", this.sort);
  }

  search(): boolean {
    return this.syncQuery(this.searchKeyword, this.sort);
  }

  setSort(sort: ContactSort): void {
    this.syncQuery(this.appliedSearchKeyword, sort);
  }

  syncQuery(keyword: string, sort: ContactSort): boolean {
    return this.setQuery(this.currentFilter, keyword, sort);
  }

  /** The rows go at once; the total and the counts stay until the answer. */
  reload(): Promise<LoadResult> {
    this.clearRows();
    return this.refresh();
  }

  /** For a section that nobody sees. */
  discard(): void {
    this.invalidate();
    this.clearRows();
    this.snapshotTotal = 0;
    this.acceptedQueryKey = null;
  }

  protected override takePage(page: ContactPage, replace: boolean): void {
    super.takePage(page, replace);
    const { bound = 0, unbound = 0 } = this.demo?.getMembershipDelta(1) ?? {};
    const { boundCount, unboundCount } = page;
    if (boundCount !== undefined) this.boundCount = Math.max(0, boundCount + bound);
    if (unboundCount !== undefined) this.unboundCount = Math.max(0, unboundCount + unbound);
    this.identityGroups = page.identityGroups;
    this.lastFetchTime = this.needs.now();
  }

  protected override countLeaver(bound: boolean): void {
    super.countLeaver(bound);
    const step = bound ? 1 : -1;
    this.boundCount = Math.max(0, this.boundCount + step);
    this.unboundCount = Math.max(0, this.unboundCount - step);
  }

  private clearRows(): void {
    this.datas.clear();
    this.pageIndex = 0;
    this.hasEnded = false;
  }
}
