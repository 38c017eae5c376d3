/*
 * Turns the opening parameters, the current tab and the filter panel into one customer query, and
 * keeps the loaded rows in step with stars and follow-ups. The constructor stores the opening
 * filter twice: `filterData` is what is in force, `given` is what a confirmed panel falls back to.
 * `query()` reads `filterData` and the tab whenever a request is built. Star changes and
 * follow-ups edit the loaded rows directly instead of loading the list again.
 */
import { runInAction } from "mobx";
import type { PageChoice } from "@/component/filter/types";
import { RowWrites } from "@/core/async/rowWrites";
import type { PageRequest } from "@/core/list/ListBaseStore";
import { logFailure } from "@/core/log/failure";
import { asId, asList, asRecord, asText, type Id } from "@/core/reading/answer";
import { CommonStore } from "@/session/commonStore";
import { FormalScopeEnum, panelEnum } from "@/session/enums/formalCustomer";
import { ownStaffId } from "@/session/ownStaffId";
import { fetchCustomers } from "../list/api";
import { BatchListStore } from "../list/BatchListStore";
import { CUSTOMER_SORTS, customerFields, listOrNull, PRODUCT_FIELDS } from "../list/customerQuery";
import type { CustomerRow } from "../list/rows";
import type { IFilterData } from "../taskEnums";
import { formalFilters, RECEIVED_FILTERS } from "./formalFilters";
import { sendStar } from "./star";

/**
 * The full list must stay first: `tabs()` cuts the array down to that entry when the other tabs
 * aren't offered.
 */
const TABS = [
  { key: panelEnum.all, title: "全部", searchValue: { scope: FormalScopeEnum.list } },
  { key: panelEnum.receive, title: "交接获得", searchValue: { scope: FormalScopeEnum.receive } },
  {
    key: panelEnum.collected,
    title: "星标客户",
    searchValue: { scope: FormalScopeEnum.collected },
  },
];

/**
 * Names only the fields that the constructor reads itself. Other filter fields, such as `devType`,
 * still have to pass through, because `setFilterData` gets the whole record.
 */
const readParams = asRecord({
  pageFrom: asText,
  tabState: asText,
  filterData: asRecord({ belongStaffId: asId, name: asText }),
});

/** The customers who have closed a deal. */
export class FormalListStore extends BatchListStore<CustomerRow> {
  readonly showAllTab: boolean;
  /** The customers of somebody who has left. */
  readonly isResignation: boolean;
  readonly stars = new RowWrites();
  /** Whose customers the list was opened for; shown in the panel whenever it names nobody else. */
  private readonly givenOwner: PageChoice;

  constructor(params?: unknown) {
    super(CUSTOMER_SORTS);
    const { pageFrom, tabState = panelEnum.all, filterData } = readParams(params);
    this.showAllTab = pageFrom === "client";
    this.isResignation = pageFrom === "ResignationListScreen";
    this.givenOwner = { key: filterData.belongStaffId, name: filterData.name };
    runInAction(() => {
      this.tabState = tabState;
      this.setFilterData(filterData);
      // Copies the result of `setFilterData`, so it has to come after it. The name is blanked
      // because it is only for display and must not return as a filter.
      this.given = { ...this.filterData, name: undefined };
      this.catchFilterData = { belongStaffId: this.givenOwner };
    });
  }

  get isReceivedTab(): boolean {
    return this.tabState === panelEnum.receive;
  }

  get isCollectedTab(): boolean {
    return this.tabState === panelEnum.collected;
  }

  protected tabs() {
    return this.showAllTab ? TABS : TABS.slice(0, 1);
  }

  protected offeredFilters() {
    return this.isReceivedTab
      ? RECEIVED_FILTERS
      : formalFilters({ withOwner: !this.isResignation });
  }

  protected override filterChanged(): void {
    // Another owner was chosen, so that choice stays. Otherwise the opening owner is in force
    // again, and the panel needs its key and name back.
    if (this.filterData.belongStaffId !== this.givenOwner.key) return;
    this.catchFilterData.belongStaffId = this.givenOwner;
  }

  protected query(): IFilterData {
    // These three belong to 交接获得 alone, so they are taken out before the other tabs build their
    // query.
    const { joinDateStart, joinDateEnd, operatorId, ...values } = this.filterData;
    if (this.isReceivedTab) {
      const chosen = Object.entries({ joinDateStart, joinDateEnd, operatorId });
      // Falsy values are left out: a start of "2026-03-01" with an end of "" sends `joinDateStart`
      // and no `joinDateEnd`.
      return {
        scope: FormalScopeEnum.receive,
        ...Object.fromEntries(chosen.filter(([, value]) => value)),
      };
    }
    // The fields after the spread win over those from `customerFields`. A scope in the filter,
    // such as 5, beats the tab's own; without one, the full list sends 1.
    return {
      ...customerFields(values, PRODUCT_FIELDS),
      receiptActiveLevels: listOrNull(values.receiptActiveLevels),
      orderBy: this.orderBy,
      orderByDesc: this.orderByDesc,
      scope: values.scope || this.tabSearchValue?.scope,
    };
  }

  override executeRequest(request: PageRequest) {
    return fetchCustomers(request);
  }

  /**
   * An empty list doesn't count as selected, although 0 of 0 rows would match.
   */
  get isEverythingSelected(): boolean {
    return this.total > 0 && this.selectedCount === this.total;
  }

  /** Clears the selection if "全选" made it and no row was unticked; otherwise selects all. */
  toggleSelectAll(): void {
    // With 20 customers and one unticked, 19 < 20 selects all again; the next press finds 20 of 20
    // and clears.
    this.selectAll(!this.hasSelectedAll || this.selectedCount < this.total ? "all" : "");
  }

  /** Whose customers a hand-over moves: the chosen owner's or else, under 交接获得, the user's. */
  get handoverOwner(): IFilterData | undefined {
    const { key, name } = (this.catchFilterData.belongStaffId ?? {}) as PageChoice;
    if (key) return { fromUser: { staffId: key, name } };
    // Only the fallback below adds `belongStaffId`, since the query of 交接获得 doesn't carry an
    // owner.
    if (!this.isReceivedTab) return undefined;
    const staffId = ownStaffId();
    return { fromUser: { staffId, name: CommonStore.user?.staffName }, belongStaffId: staffId };
  }

  /** A failed change leaves the star as it was, without a message. */
  toggleCollect(id: Id, isCollected: boolean | undefined): Promise<void> {
    // `isCollected` is the present state, and undefined counts as unstarred. `done` looks at the
    // tab when the answer arrives, not when the star was pressed.
    return this.stars.of(id).run({
      send: () => sendStar(String(id), !isCollected),
      done: () => this.showStar(id, !isCollected),
      failed: (error) => logFailure("Star", error),
    });
  }

  /** Without its star, a customer leaves 星标客户. */
  showStar(id: Id, isCollected: boolean | undefined): void {
    // The row may be gone after a reload; then there is nothing to update.
    const row = this.datas.get(String(id));
    if (isCollected === false && this.isCollectedTab) this.delete(id);
    else if (row) this.replaceOne({ ...row, isCollected });
  }

  /** Removes a followed-up customer from a list of given ones, or returns true for the last. */
  dropFollowed(id: Id): boolean {
    const named = asList(asId)(this.filterData.formalUserIds);
    const remaining = named.filter((one) => String(one) !== String(id));
    if (remaining.length === named.length) return false;
    // Returns before touching the list, so the last customer stays in both filters and the caller
    // decides what happens next.
    if (remaining.length === 0) return true;
    runInAction(() => {
      this.filterData.formalUserIds = remaining;
      this.given.formalUserIds = remaining;
      this.delete(id);
    });
    return false;
  }
}
