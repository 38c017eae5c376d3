/*
 * Supplies the customer side of a distribution list, and prepares a batch when "all" can't be sent
 * as a filter. prepareBatch() then loads the remaining pages and turns the selection into ids.
 * Meanwhile isPreparing is true. Clearing the rows, leaving the batch or disposing the store ends
 * a preparation, whose result is then dropped.
 */
import { observable, runInAction } from "mobx";
import { dateItem, staffItem } from "@/component/filter/itemKinds";
import type { SlideFilterItem } from "@/component/filter/types";
import { LatestLoads, type Load } from "@/core/async/latest";
import type { PageRequest } from "@/core/list/ListBaseStore";
import { CommonStore } from "@/session/commonStore";
import { FormalScopeEnum } from "@/session/enums/formalCustomer";
import { isAdmin } from "@/session/roles";
import { fetchCustomers } from "../list/api";
import type { BatchParams } from "../list/BatchListStore";
import { CUSTOMER_SORTS, customerFields } from "../list/customerQuery";
import { ITEM } from "../list/filterItems";
import type { CustomerRow } from "../list/rows";
import type { IFilterData } from "../taskEnums";
import { DistributeListStore } from "./DistributeListStore";

/** The customers of the user's department; for the boss, all customers. */
export class ClientFollowDistributeStore extends DistributeListStore<CustomerRow> {
  private readonly preparations = new LatestLoads();
  /**
   * A box of its own, so that reading it through the isPreparing getter is tracked by observers.
   */
  private readonly preparing = observable.box(false);

  constructor() {
    super(CUSTOMER_SORTS);
  }

  protected offeredFilters(): SlideFilterItem[] {
    return [
      dateItem("按成交时间", "formalDate"),
      ITEM.lastServeDate,
      ITEM.includeNotServe,
      staffItem("归属人", "belongStaffId"),
      ...(this.isAllocatedTab ? [ITEM.assignStaff] : []),
      ITEM.city,
      ITEM.market,
      ITEM.address,
      ITEM.bought,
      ITEM.notBought,
      ITEM.devices,
      ITEM.isActive,
      ITEM.levels,
    ];
  }

  protected query(): IFilterData {
    // The department comes last, so no filter or tab value can replace it. For an admin the spread
    // of `false` adds nothing.
    return {
      ...customerFields(this.filterData, ["devType", "excludeDevType"]),
      scope: FormalScopeEnum.list,
      orderBy: this.orderBy,
      orderByDesc: this.orderByDesc,
      assignInfo: true,
      ...this.tabSearchValue,
      ...(!isAdmin() && { belongDepId: CommonStore.user?.depId }),
    };
  }

  override executeRequest(request: PageRequest) {
    return fetchCustomers(request);
  }

  override get isPreparing(): boolean {
    return this.preparing.get();
  }

  /**
   * The form sends the new follower as `assignStaffId`, which is also the name of the filter "分配跟进"
   * and would overwrite it: "all" would then include other people's customers. So with that filter
   * every row is loaded, and the chosen ones are sent by id.
   */
  override async prepareBatch(): Promise<BatchParams | undefined> {
    // Without "all" or without that filter nothing collides, and the usual params will do.
    if (!this.hasSelectedAll || !this.searchParams.assignStaffId) return this.batchParams;
    // If the list shows nothing, loading would select rows that nobody has seen.
    if (this.selectedCount <= 0) return this.batchParams;
    const load = this.preparations.begin();
    runInAction(() => this.preparing.set(true));
    try {
      await load.underToast(this.loadRemainingPages(load));
      // Undefined tells the caller that the preparation was ended and there is nothing to send.
      return load.late ? undefined : this.namedSelection();
    } catch (error) {
      // Nobody waits for an ended preparation any more, so its error is dropped too.
      if (load.late) return undefined;
      throw error;
    } finally {
      // A late one must leave the flag alone, as a newer preparation may be running by now.
      if (!load.late) this.endPreparation();
    }
  }

  private async loadRemainingPages(load: Load): Promise<void> {
    // Pages load one after another, since each continues from the place the last one reached.
    // Lateness is checked before each page, and a rejected load leaves the loop for the catch in
    // prepareBatch().
    while (!load.late && !this.place.isAtEnd) await this.loadMore();
  }

  private namedSelection(): BatchParams {
    // With 45 rows loaded and 2 of them unchecked, 43 ids are sent with checkAll 0 and a count of
    // 43. The fields below must follow the spread to replace its "all" form.
    const ids = this.dataSource.filter((row) => row.check).map((row) => row.id);
    return {
      ...this.batchParams,
      checkAll: 0,
      checkedRecordIds: ids,
      uncheckedRecordIds: [],
      selectedCount: ids.length,
    };
  }

  private endPreparation(): void {
    // Makes a running load late before the flag falls. The same object serves the next
    // preparation, so it must stay usable after this.
    this.preparations.dispose();
    runInAction(() => this.preparing.set(false));
  }

  protected override clearRows(): void {
    // Ends first, or the loop could go on and select rows of the list that comes next.
    this.endPreparation();
    super.clearRows();
  }

  override leaveBatch(): void {
    this.endPreparation();
    super.leaveBatch();
  }

  override dispose(): void {
    this.endPreparation();
    super.dispose();
  }
}
