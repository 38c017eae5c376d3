/*
 * Holds the contacts offered for binding and leaves the paging itself to PagedRows. The method
 * show sets the kind of target and loads the first page; typed text passes through a throttle to
 * search, which refreshes only for a changed keyword. Page requests are built in fetchPage from
 * the keyword and kind of that moment, and failed loads end in a toast.
 */
import { action, makeObservable, observable } from "mobx";
import type { Load } from "@/core/async/latest";
import { latestEvery } from "@/core/async/latestEvery";
import { ECustomerType } from "@/core/enums/customerType";
import { type LoadResult, PagedRows } from "@/core/list/PagedRows";
import { RefreshState } from "@/core/list/refreshState";
import { toast } from "@/core/look/toast";
import { asPage } from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import { dataOf } from "@/core/reading/success";
import { customerUnboundContactsRequest } from "@/session/api/workphone";
import { type WxContact, wxContactFields } from "./wxContact";

const SEARCH_PAUSE_MS = 500;
const readPage = asPage(wxContactFields);

/** The contacts that the bind sheet offers. They stay while it is hidden and when a load fails. */
export class UnboundContactsStore extends PagedRows<WxContact> {
  /** What stands in the search field; the list follows it twice a second at most. */
  typed = "";
  private keyword = "";
  private isOpportunity = false;
  /**
   * For 小, 小鹿 and 小鹿女 typed in a row, 小 is searched at once and 小鹿女 after the pause; 小鹿 is
   * skipped.
   */
  private readonly searchSoon = latestEvery(SEARCH_PAUSE_MS, (text: string) => this.search(text));

  constructor(private readonly fetchWxContactList = customerUnboundContactsRequest) {
    super();
    makeObservable(this, { typed: observable, type: action, hide: action });
  }

  override get currentQueryKey(): string {
    return JSON.stringify([this.keyword, this.isOpportunity]);
  }

  /**
   * An error shows as Failure only without rows. With rows the state stays Idle while more remain,
   * so the footer can ask for the failed page again.
   */
  override get refreshState(): RefreshState {
    if (this.isBusy) return super.refreshState;
    if (this.error && this.rows.length === 0) return RefreshState.Failure;
    if (this.acceptedQueryKey === null) return RefreshState.Waiting;
    return this.hasMore ? RefreshState.Idle : RefreshState.NoMoreData;
  }

  show(isOpportunity: boolean): void {
    this.isOpportunity = isOpportunity;
    void this.refresh();
  }

  /**
   * Cancelling keeps a pending search from refreshing a hidden list. The keyword goes together
   * with the typed text, or the next showing would filter by a text that the field no longer
   * shows.
   */
  hide(): void {
    this.searchSoon.cancel();
    this.invalidate();
    this.typed = "";
    this.keyword = "";
  }

  type(text: string): void {
    this.typed = text;
    this.searchSoon(text);
  }

  override refresh(): Promise<LoadResult> {
    return super.refresh().then(tellFailure("刷新失败"));
  }

  /** Without rows this is the footer's way to try the first page again. */
  override loadMore(): Promise<LoadResult> {
    if (this.rows.length === 0) return this.refresh();
    return super.loadMore().then(tellFailure("加载更多失败"));
  }

  protected async fetchPage(pageNo: number, load: Load) {
    const request = this.fetchWxContactList({
      pageNo,
      pageSize: this.pageSize,
      keyword: this.keyword,
      ...(this.isOpportunity && { customerType: ECustomerType.UNKNOWN }),
    });
    const answer = await (pageNo === 1 ? load.underToast(request) : request);
    const { rows, total = 0 } = readPage(dataOf(answer));
    // The first page's total holds for the whole list: if it said 2 and the second page says 99,
    // the total stays 2.
    return { rows, total: pageNo === 1 ? total : this.total };
  }

  /**
   * The # keeps a row without an id at place 3 (#3) apart from a contact with id 3.
   */
  protected keyOf({ id }: WxContact, place: number): string {
    return String(id ?? `#${place}`);
  }

  /**
   * Text that returns to the last keyword within one pause, such as 小, 小鹿, 小, sends nothing more.
   */
  private search(keyword: string): void {
    if (keyword === this.keyword) return;
    this.keyword = keyword;
    void this.refresh();
  }
}

/**
 * Hands the result on unchanged, and stays silent for a load that was dropped without an error.
 */
const tellFailure = (fallback: string) => (result: LoadResult) => {
  if (!result.accepted && result.error) toast.show(failureText(result.error, fallback));
  return result;
};
