/*
 * Keeps the keyword, the sort order and the rows of the binding screen, and loads the rows from
 * one of two sources. If isPelmar is false, the base class does the paging with formData and
 * executeRequest. Otherwise reload and loadMore go through loadPelmarPage, which counts pages
 * itself and learns from each answer whether another follows. Where isPelmarEmployee holds,
 * editing the keyword drops the rows at once, so that old matches do not stand under a new number.
 */
import { action, makeObservable, observable, override, runInAction } from "mobx";
import type { Load } from "@/core/async/latest";
import { ListBaseStore, type PageRequest } from "@/core/list/ListBaseStore";
import { asPage } from "@/core/reading/answer";
import { queryPelmarEmployeeCustomers } from "@/session/api/bff/customers";
import { getR1CustomerSaleSummaryPage } from "@/session/api/customerRoutes";
import { isPelmarTestBuild, requestPelmar } from "@/session/api/partner";
import { pelmarCustomerQuery, readPelmarCustomers } from "@/session/api/pelmarCustomers";
import { withData } from "@/session/api/request";
import { CommonStore } from "@/session/commonStore";
import type { ContactType } from "../identity/contactIdentity";
import { type CustomerSaleItem, customerSaleFields } from "./customerSale";

/**
 * The default for the constructor's second argument, through which other implementations can be
 * passed in.
 */
const real = { isPelmarTestBuild, requestPelmar };

/** The customers among whom the binding screen chooses: the business system's, or Pelmar's. */
export class BindStore extends ListBaseStore<CustomerSaleItem> {
  searchKeyword = "";
  sort: "lastOrderDesc" | "lastOrderAsc" = "lastOrderDesc";
  /** An answer for the keyword has come. */
  pelmarSearched = false;
  /**
   * Observable, because isNoMoreData is derived from it.
   */
  private pelmarHasNext = false;
  /**
   * The last page whose answer was taken, 0 before the first.
   */
  private pelmarPage = 0;

  constructor(
    private readonly contactType: ContactType,
    private readonly needs = real,
  ) {
    super();
    // The type argument names the private members, which makeObservable would otherwise reject.
    makeObservable<this, "pelmarHasNext" | "forgetPelmarSearch">(this, {
      searchKeyword: observable,
      sort: observable,
      pelmarSearched: observable,
      pelmarHasNext: observable,
      isNoMoreData: override,
      setSearchKeyword: action,
      toggleSort: action,
      forgetPelmarSearch: action,
    });
  }

  /** Such an employee has to enter the whole phone number and press the search key. */
  get isPelmarEmployee(): boolean {
    // Without a signed-in user this is false.
    return this.contactType === 1 && CommonStore.user?.providerType === "PELMAR";
  }

  /** Never for a group: Pelmar has no group chats. */
  get isPelmar(): boolean {
    return this.isPelmarEmployee || (this.contactType === 1 && this.needs.isPelmarTestBuild);
  }

  override get isNoMoreData(): boolean {
    return this.isPelmar ? !this.pelmarHasNext : super.isNoMoreData;
  }

  setSearchKeyword(text: string): void {
    // Setting the same text again keeps the rows and any running load. The comparison needs the
    // old keyword, so the new one is stored last.
    if (this.isPelmarEmployee && text !== this.searchKeyword) {
      this.loads.dispose();
      this.forgetPelmarSearch();
      this.paging.accept();
    }
    this.searchKeyword = text;
  }

  /** The screen then refreshes its list, as after a search. */
  toggleSort(): void {
    this.sort = this.sort === "lastOrderDesc" ? "lastOrderAsc" : "lastOrderDesc";
  }

  override formData() {
    // An empty keyword leaves searchToken out altogether instead of sending an empty one.
    return { sort: this.sort, ...(this.searchKeyword && { searchToken: this.searchKeyword }) };
  }

  override executeRequest(request: PageRequest) {
    return getR1CustomerSaleSummaryPage(request).then(withData(asPage(customerSaleFields)));
  }

  override async reload(): Promise<unknown> {
    if (!this.isPelmar) return super.reload();
    // Sets the page count back to 0, so that the load asks for page 1.
    this.forgetPelmarSearch();
    return this.paging.first((load) => this.loadPelmarPage(load));
  }

  override async loadMore(): Promise<unknown> {
    if (!this.isPelmar) return super.loadMore();
    return this.pelmarHasNext ? this.paging.next((load) => this.loadPelmarPage(load)) : undefined;
  }

  dispose(): void {
    this.loads.dispose();
  }

  /**
   * Clears pelmarSearched as well, so that the screen asks for a number again instead of reporting
   * no customers.
   */
  private forgetPelmarSearch(): void {
    this.clearRows();
    this.pelmarPage = 0;
    this.pelmarHasNext = false;
    this.pelmarSearched = false;
  }

  private async loadPelmarPage(load: Load): Promise<void> {
    const keyword = this.searchKeyword.trim();
    // A blank keyword sends no request and still ends the load as accepted. pelmarSearched stays
    // false.
    if (!keyword) return this.paging.accept();
    // The count moves on only after a good answer, so if page 3 fails, the next attempt asks for
    // page 3 again.
    const pageNum = this.pelmarPage + 1;
    const { items, hasNext } = readPelmarCustomers(await this.askPelmar(keyword, pageNum));
    // The keyword may have changed while the answer was on its way. Both sides are trimmed, so a
    // space typed at the end does not discard the answer.
    if (load.late || keyword !== this.searchKeyword.trim()) return;
    const rows = items.map((item) => ({
      id: item.customerId,
      name: item.customerName,
      mobile: item.customerPhone,
      categoryLine: item.categoryLine,
    }));
    // After an await the code is outside any action. One action for all four changes lets
    // observers see the rows and the flags together.
    runInAction(() => {
      this.dealResponse({ data: { rows } }, pageNum === 1);
      this.pelmarPage = pageNum;
      this.pelmarHasNext = hasNext;
      this.pelmarSearched = true;
    });
  }

  private async askPelmar(keyword: string, pageNum: number): Promise<unknown> {
    if (!this.isPelmarEmployee) {
      // pageNum follows the spread, so it wins over a page number in the query.
      return this.needs.requestPelmar("customers", { ...pelmarCustomerQuery(keyword), pageNum });
    }
    const sessionId = CommonStore.user?.sessionId;
    // Thrown before any request is made, so the load fails with a text that asks the user to sign
    // in again.
    if (!sessionId) throw new Error("请在系统管理重新登录Pelmar账号后查询");
    return { items: await queryPelmarEmployeeCustomers([keyword], sessionId) };
  }
}
