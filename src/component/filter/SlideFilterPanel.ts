import { makeAutoObservable } from "mobx";
import { RefreshState } from "@/core/list/refreshState";
import type { FilterOption } from "../select/option";
import {
  checkRanges,
  confirmResults,
  DEPENDENT_ITEMS,
  type DependentKey,
  isDateRangeInOrder,
  isDependent,
  type Message,
  pageChoice,
  pickedResult,
  resetResult,
  restoreResults,
  withBound,
} from "./filterValues";
import { type FilterRecord, FilterType, type GridChoice, type SlideFilterItem } from "./types";

const SEARCH_DELAY_MS = 300;

export interface PanelOwner {
  /** What "重置" restores, by item key. */
  defaultCatchFilterData?: FilterRecord | undefined;
  onValueChanged?: ((values: FilterRecord, raw: FilterRecord) => void) | undefined;
  onChangeFilter?: ((change: { key: string; value: unknown }) => void) | undefined;
  onHeaderRefresh(item: SlideFilterItem, text?: string): void;
  onSetDataSource(key: string, params: { cityId?: unknown; depId?: unknown }): void;
}

/** What happens in the filter panel: its two pages, its items' values and their checks. */
export class SlideFilterPanel {
  /** The item list is shown; otherwise the option page of the item at `index`. */
  first = true;
  index = 0;
  toastText = "";
  refreshState = RefreshState.Idle;
  filterText = "";

  private toastTimer: ReturnType<typeof setTimeout> | undefined;
  private searchTimer: ReturnType<typeof setTimeout> | undefined;
  /** For each dependent item, the parent's choice that its options were last loaded for. */
  private readonly lastParents = new Map<DependentKey, unknown>();

  constructor(
    readonly dataSource: SlideFilterItem[],
    public owner: PanelOwner,
  ) {
    makeAutoObservable<this, "toastTimer" | "searchTimer" | "lastParents">(
      this,
      {
        dataSource: false,
        owner: false,
        toastTimer: false,
        searchTimer: false,
        lastParents: false,
      },
      { autoBind: true },
    );
  }

  get last(): boolean {
    return !this.first;
  }

  get item(): SlideFilterItem | undefined {
    return this.dataSource[this.index];
  }

  /**
   * Restores the confirmed values. A market or staff item may still have the options for a city
   * or department that was never confirmed; it then gets those for the confirmed one, but no value.
   */
  show(open: () => void): void {
    restoreResults(this.dataSource);
    for (const [key, last] of this.lastParents) {
      const parent = this.parentChoice(key);
      if (parent !== last) this.cascade(key, parent);
    }
    open();
  }

  onTextDidChanged(item: SlideFilterItem, text: string, bound = 0): void {
    item.result = item.filterType === FilterType.RangeInput ? withBound(item, bound, text) : text;
  }

  onDateSelectDidChanged(item: SlideFilterItem, start = "", end = ""): void {
    if (isDateRangeInOrder({ start, end })) item.result = { start, end };
    else this.showToast("开始日期需小于结束日期");
  }

  onDropDownMenuSelecteDidChanged(item: SlideFilterItem, position: number): void {
    item.result = position;
  }

  onSelectChanged(item: SlideFilterItem, options: GridChoice): void {
    item.result = options;
    const chosen = options[0] as FilterOption | undefined;
    this.owner.onChangeFilter?.({ key: item.key, value: chosen?.codeValue || "" });
  }

  onCheckBoxChanged(item: SlideFilterItem): void {
    item.result = !item.result;
  }

  onPageChanged(item: SlideFilterItem, option: FilterOption | undefined, position: number): void {
    item.result = pickedResult(item, option, position);
    for (const [key, parent] of Object.entries(DEPENDENT_ITEMS)) {
      if (item.key === parent) this.cascade(key as DependentKey, option?.codeValue || "");
    }
  }

  /** A choice on the open option page. */
  pick(option: FilterOption | undefined, position: number): void {
    if (this.item) this.onPageChanged(this.item, option, position);
  }

  openOptions(item: SlideFilterItem): void {
    if (item.filterType !== FilterType.PageType) return;
    this.refreshState = RefreshState.Idle;
    this.index = this.dataSource.indexOf(item);
    this.first = false;
  }

  backParent(): void {
    this.first = true;
    this.leaveSearch();
  }

  /** Narrows the open item's options once typing has paused. */
  setFilterText(text: string): void {
    clearTimeout(this.searchTimer);
    const { item } = this;
    this.searchTimer = setTimeout(() => this.search(item, text), SEARCH_DELAY_MS);
  }

  onHeaderRefresh(): void {
    this.search(this.item, this.filterText);
  }

  /** For when the option page closes: ends its search, so the item has all its options again. */
  leaveSearch(): void {
    clearTimeout(this.searchTimer);
    this.search(this.item, "");
  }

  private search(item: SlideFilterItem | undefined, text: string): void {
    if (!item) return;
    this.filterText = text;
    this.owner.onHeaderRefresh(item, text || undefined);
    this.refreshState = RefreshState.NoMoreData;
  }

  /** Checks the ranges, closes the panel and then reports what was chosen, once. */
  confirm(close: (done: () => void) => void): void {
    const problem = checkRanges(this.dataSource);
    if (problem) {
      this.showToast(problem.text, problem.duration);
      return;
    }
    close(this.report);
  }

  private report(): void {
    const { values, raw } = confirmResults(this.dataSource);
    this.owner.onValueChanged?.(values, raw);
  }

  /** Resets every item. The screen's filter changes only when this is confirmed. */
  reset(): void {
    this.leaveSearch();
    const { defaultCatchFilterData } = this.owner;
    const fresh = this.dataSource.map((item) => resetResult(item, defaultCatchFilterData));
    this.dataSource.forEach((item, position) => {
      const { key } = item;
      if (isDependent(key)) {
        const parent = this.dataSource.findIndex((other) => other.key === DEPENDENT_ITEMS[key]);
        const choice = fresh[parent] as { key?: unknown } | undefined;
        this.cascade(key, choice?.key || "");
      }
      if (item.datas?.some((option) => option.isSelect)) {
        item.datas = item.datas.map((option) => ({ ...option, isSelect: false }));
      }
      item.result = fresh[position];
    });
  }

  showToast(text: Message["text"], duration: Message["duration"] = 2000): void {
    clearTimeout(this.toastTimer);
    this.toastText = text;
    this.toastTimer = setTimeout(() => this.endToast(), duration);
  }

  private endToast(): void {
    this.toastText = "";
  }

  dispose(): void {
    clearTimeout(this.toastTimer);
    clearTimeout(this.searchTimer);
  }

  private parentChoice(key: DependentKey): unknown {
    const parent = this.dataSource.find((item) => item.key === DEPENDENT_ITEMS[key]);
    return (parent && pageChoice(parent)?.key) || "";
  }

  /** Reloads the options of an item that depend on another item's choice. */
  private cascade(key: DependentKey, parent: unknown): void {
    if (!this.dataSource.some((item) => item.key === key)) return;
    this.lastParents.set(key, parent);
    this.owner.onSetDataSource(key, { [DEPENDENT_ITEMS[key]]: parent });
  }
}
