import { action, makeObservable, observable } from "mobx";
import { type LoadResult, PagedRows, type RowsPage } from "@/core/list/PagedRows";
import { type Id, sentCount } from "@/core/reading/answer";
import { IS_DEMO } from "@/core/settings/config";
import { getMyCustomers } from "@/session/api/bff/customers";
import { DemoOverlayStore, type DemoOverlays } from "@/session/demo/DemoOverlayStore";
import {
  asContactIdentity,
  type ContactIdentity,
  type ContactType,
} from "../identity/contactIdentity";
import type { SectionSnapshot } from "./customerRows";
import {
  type ContactSort,
  type CustomerFilter,
  type CustomersListAnswer,
  type CustomersListRequest,
  fetchCustomers,
  type GroupCustomerFilter,
  isIdentityFilter,
  type RequestCustomers,
} from "./customersList";
import { GroupSentinelArmGate } from "./GroupSentinelArmGate";

export interface ListNeeds {
  request: RequestCustomers;
  now(): number;
  /** Only in the demo, whose server forgets what is bound there. */
  demo: DemoOverlays | undefined;
}

export const listNeeds: ListNeeds = {
  request: getMyCustomers,
  now: () => Date.now(),
  demo: IS_DEMO ? DemoOverlayStore : undefined,
};

export type ContactPage = RowsPage<ContactIdentity> & CustomersListAnswer;

/** One section of the customers tab: its query, its own paging, and how a bind moves a row. */
export abstract class ContactList extends PagedRows<ContactIdentity, ContactPage> {
  appliedSearchKeyword = "";
  sort: ContactSort = "lastContactDesc";
  /** How many friends the bound tab holds, by the last answer that says so. */
  boundCount = 0;
  /** How many friends the unbound tab holds, by the last answer that says so. */
  unboundCount = 0;
  /** For the section's "load more" row. */
  readonly gate = new GroupSentinelArmGate();
  protected abstract readonly contactType: ContactType;
  /** A contact has left the server's list since the first page, and it isn't known which. */
  private hasUnknownLeaver = false;

  constructor(
    public currentFilter: CustomerFilter,
    readonly identityLabel: string | undefined,
    protected readonly needs: ListNeeds,
  ) {
    super();
    makeObservable(this, {
      currentFilter: observable,
      appliedSearchKeyword: observable,
      sort: observable,
      boundCount: observable,
      unboundCount: observable,
      setQuery: action,
      applyBindChange: action,
    });
  }

  override get currentQueryKey(): string {
    const { currentFilter, identityLabel, appliedSearchKeyword, sort } = this;
    return JSON.stringify([currentFilter, identityLabel, appliedSearchKeyword, sort]);
  }

  get listData(): ContactIdentity[] {
    return this.rows;
  }

  /** Only a list that already has rows offers a next page. */
  get offersMore(): boolean {
    return this.hasMore && this.listData.length > 0;
  }

  get snapshot(): SectionSnapshot {
    const { listData, total, isBusy, error, offersMore } = this;
    return { contacts: listData, total, loading: isBusy, error, hasMore: offersMore };
  }

  /** The reader's place is only kept in the list that it belongs to. */
  override refresh(keepsPlace = false): Promise<LoadResult> {
    if (!keepsPlace || this.loading) this.gate.reset();
    return super.refresh(keepsPlace && this.isAnswered);
  }

  override async loadMore(): Promise<LoadResult> {
    if (!this.canLoadMore) return { accepted: false };
    this.gate.beginRequest();
    const result = await super.loadMore();
    // Whatever overtook this page has reset the gate, which may serve a newer page by now.
    if (result.accepted || result.error) this.gate.endRequest({ hasMore: this.hasMore });
    return result;
  }

  override invalidate(): void {
    super.invalidate();
    this.gate.reset();
  }

  /** Says whether the query changed; the caller then loads it. */
  setQuery(filter: CustomerFilter, keyword: string, sort: ContactSort): boolean {
    const before = this.currentQueryKey;
    this.currentFilter = filter;
    this.appliedSearchKeyword = keyword;
    this.sort = sort;
    if (this.currentQueryKey === before) return false;
    this.invalidate();
    return true;
  }

  /**
   * Follows a bind or unbind without a request, as far as it can. False: only the server knows the
   * rest, so reload.
   */
  applyBindChange(wxContactId: Id | undefined, bound: boolean): boolean {
    if (isIdentityFilter(this.currentFilter)) return true;
    if (!wxContactId || !this.isAnswered) return false;
    // An answer that is on its way may be from before the change or from after it.
    const isSure = !this.isBusy && !this.hasUnknownLeaver;
    const key = String(wxContactId);
    const held = this.datas.get(key);
    if (bound === (this.currentFilter === "bound")) {
      if (held) this.datas.set(key, { ...held, boundCustomerCount: undefined });
      return isSure && held !== undefined;
    }
    // The counts may include the change already, or another customer keeps the contact in its tab.
    if (!held) return false;
    this.datas.delete(key);
    this.place.rowRemoved();
    this.snapshotTotal = Math.max(0, this.snapshotTotal - 1);
    if (this.contactType === 1) {
      const step = bound ? 1 : -1;
      this.boundCount = Math.max(0, this.boundCount + step);
      this.unboundCount = Math.max(0, this.unboundCount - step);
    }
    return isSure && (this.datas.size > 0 || this.snapshotTotal === 0);
  }

  protected override takePage(page: ContactPage, replace: boolean): void {
    const total = this.shownTotal(page);
    this.hasUnknownLeaver = !replace && (this.hasUnknownLeaver || total < this.snapshotTotal);
    super.takePage({ ...page, total }, replace);
    const { bound = 0, unbound = 0 } = this.demoDelta(1) ?? {};
    const { boundCount, unboundCount } = page;
    if (boundCount !== undefined) this.boundCount = Math.max(0, boundCount + bound);
    if (unboundCount !== undefined) this.unboundCount = Math.max(0, unboundCount + unbound);
  }

  protected buildParams(pageIndex: number): CustomersListRequest {
    const { identityLabel, appliedSearchKeyword: searchKeyword } = this;
    return {
      tab: this.contactType === 2 ? "group" : "wx",
      filter: this.currentFilter,
      ...(identityLabel && { identityLabel }),
      ...(searchKeyword && { searchKeyword }),
      sort: this.sort,
      pageIndex,
      pageSize: this.pageSize,
    };
  }

  protected async fetchPage(pageIndex: number): Promise<ContactPage> {
    const answer = await fetchCustomers(this.needs.request, this.buildParams(pageIndex));
    const rows = this.applyDemoOverlayToList(answer.list);
    return { ...answer, rows, count: sentCount(answer.list) };
  }

  protected keyOf({ wxContactId }: ContactIdentity, place: number): string {
    return String(wxContactId || place);
  }

  /** The demo changes only what depends on bindings. */
  protected get demo(): DemoOverlays | undefined {
    return isIdentityFilter(this.currentFilter) ? undefined : this.needs.demo;
  }

  private demoDelta(contactType: ContactType) {
    return this.demo?.getMembershipDelta(contactType, this.appliedSearchKeyword);
  }

  private shownTotal({ rows, total }: ContactPage): number {
    const moved = this.demoDelta(this.contactType)?.[this.currentFilter as GroupCustomerFilter];
    return moved === undefined ? total : Math.max(rows.length, total + moved);
  }

  private applyDemoOverlayToList(list: ContactIdentity[]): ContactIdentity[] {
    const { currentFilter, contactType, appliedSearchKeyword: keyword } = this;
    const shown = this.demo?.applyMembershipToList(list, currentFilter, contactType, keyword);
    return shown?.flatMap((row) => asContactIdentity(row) ?? []) ?? list;
  }
}
