import { action, makeObservable, observable, observableRef } from "mobx";
import type { LoadResult } from "@/core/list/PagedRows";
import { ContactList, type ContactPage, listNeeds } from "./ContactList";
import type { ContactSort, CustomerFilter } from "./customersList";
import type { CustomerIdentityGroups } from "./identityGroups";

/**
 * One list of persons: the friends of either tab, the colleagues, the suppliers of one label or the
 * peers. Its pages also bring the counts of the other sections.
 */
export class MyCustomersStore extends ContactList {
  /** What stands in the search field; it counts once `search` has applied it. */
  searchKeyword = "";
  identityGroups: CustomerIdentityGroups | null = null;
  /** When the last page came; 0 before the first. */
  lastFetchTime = 0;
  protected readonly contactType = 1;

  constructor(filter: CustomerFilter = "bound", identityLabel?: string, needs = listNeeds) {
    super(filter, identityLabel, needs);
    makeObservable(this, {
      searchKeyword: observable,
      identityGroups: observableRef,
      setSearchKeyword: action,
      switchFilter: action,
      reload: action,
      discard: action,
    });
  }

  get isNoMoreData(): boolean {
    return this.total !== 0 && !super.hasMore;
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

  /** The rows of another query go at once; the total and the counts stay until the answer. */
  reload(keepsPlace = false): Promise<LoadResult> {
    if (!this.isAnswered) this.clearRows();
    return this.refresh(keepsPlace);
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
    this.identityGroups = page.identityGroups;
    this.lastFetchTime = this.needs.now();
  }

  private clearRows(): void {
    this.datas.clear();
    this.place.restart();
  }
}
