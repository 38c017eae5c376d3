import { action, computed, makeObservable, observable, observableRef, runInAction } from "mobx";
import type { PageAnswer } from "@/core/list/ListBaseStore";
import type { Id } from "@/core/reading/answer";
import type { IFilterData } from "../taskEnums";
import { FilteredListStore } from "./FilteredListStore";

/**
 * "all": every row of the query, also those not loaded. "loaded": the rows loaded so far, and those
 * that load later.
 */
export type SelectAllKey = "all" | "loaded";

/** A selection as the server expects it: the ticked rows, or the query minus the unticked ones. */
export interface BatchParams extends IFilterData {
  checkAll: 0 | 1;
  selectedCount: number;
}

export interface SortItem {
  key: string;
  title: string;
  orderBy: string;
  orderByDesc: boolean;
}

/** A sorted and filtered list whose rows can be ticked for a batch action. */
export abstract class BatchListStore<Row extends { id: Id }> extends FilteredListStore<Row> {
  isBatch = false;
  checkAllKey: SelectAllKey | "" = "";
  /** The query that loaded the current rows, without paging. */
  searchParams: IFilterData = {};

  constructor(readonly sortItems: readonly SortItem[]) {
    super();
    makeObservable<BatchListStore<Row>>(this, {
      isBatch: observable,
      checkAllKey: observable,
      searchParams: observableRef,
      selectedCount: computed,
      toggleBatch: action,
      leaveBatch: action,
      setSelectAllType: action,
      selectAll: action,
    });
    runInAction(() => {
      this.orderBy = sortItems[0]?.orderBy ?? "";
    });
  }

  /** The request of the current tab, order and filter. */
  protected abstract query(): IFilterData;

  get sortTitle(): string {
    return this.sortItems.find((item) => item.key === this.sortKey)?.title ?? "";
  }

  get hasSelectedAll(): boolean {
    return this.checkAllKey === "all";
  }

  /** 0 while no rows are shown: once a reload has begun or failed, `total` is still the old one. */
  get selectedCount(): number {
    if (this.datas.size === 0) return 0;
    return this.hasSelectedAll ? this.total - this.uncheckedRows.length : this.checkedRows.length;
  }

  protected get checkedRows(): Row[] {
    return this.hasSelectedAll ? [] : this.dataSource.filter((row) => row.check);
  }

  protected get uncheckedRows(): Row[] {
    return this.hasSelectedAll ? this.dataSource.filter((row) => !row.check) : [];
  }

  get batchParams(): BatchParams {
    return {
      checkAll: this.hasSelectedAll ? 1 : 0,
      ...this.selectionFields(),
      selectedCount: this.selectedCount,
      ...this.searchParams,
    };
  }

  protected selectionFields(): IFilterData {
    return {
      checkedRecordIds: this.checkedRows.map((row) => row.id),
      uncheckedRecordIds: this.uncheckedRows.map((row) => row.id),
    };
  }

  override formData(): IFilterData {
    const query = this.query();
    runInAction(() => {
      this.searchParams = { ...query };
    });
    return query;
  }

  override dealResponse(answer: PageAnswer<Row>, replace = false): void {
    if (replace) this.endPartialSelection();
    super.dealResponse(answer, replace, this.checkAllKey !== "");
  }

  protected override clearRows(): void {
    this.endPartialSelection();
    super.clearRows();
  }

  /** A reload ticks every row again, so a selection that left one out ends with it. */
  private endPartialSelection(): void {
    if (this.dataSource.some((row) => !row.check)) this.setSelectAllType("");
  }

  toggleBatch(): void {
    if (this.isBatch) this.leaveBatch();
    else {
      this.isBatch = true;
      this.selectAll("");
    }
  }

  leaveBatch(): void {
    this.isBatch = false;
    this.setSelectAllType("");
  }

  setSelectAllType(key: SelectAllKey | ""): void {
    this.checkAllKey = key;
  }

  /** Ticks every loaded row; an empty key unticks them all. */
  selectAll(key: SelectAllKey | ""): void {
    this.setSelectAllType(key);
    const check = key !== "";
    for (const row of this.dataSource) if (row.check !== check) this.replaceOne({ ...row, check });
  }

  toggleTick(id: Id): void {
    const row = this.datas.get(String(id));
    if (row) this.replaceOne({ ...row, check: !row.check });
  }
}
