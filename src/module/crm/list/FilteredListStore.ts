import { action, computed, makeObservable } from "mobx";
import { withCachedResults } from "@/component/filter/filterFields";
import type { FilterRecord, PageChoice, SlideFilterItem } from "@/component/filter/types";
import { ListBaseStore } from "@/core/list/ListBaseStore";
import type { RangeFields } from "@/core/list/rangeFields";
import { asId } from "@/core/reading/answer";
import { setFilterLocalHistory } from "@/core/storage/appStorage";
import type { IFilterData } from "../taskEnums";
import { RANGES, REPLACED_BY } from "./filterItems";

export interface ListTab {
  key: string;
  title: string;
  /** What the tab adds to every request. */
  searchValue?: IFilterData;
}

/** For these items the panel also offers recent choices. */
const RECENT_CHOICES = [
  ["cityId", "filterCity"],
  ["industryId", "filterIndustry"],
] as const;

/** A paged list with tabs and a filter panel. A subclass names its tabs and its filter items. */
export abstract class FilteredListStore<Row extends object> extends ListBaseStore<Row> {
  override readonly ranges = RANGES;
  /** What the list was opened for, in the fields that are sent. */
  protected given: IFilterData = {};

  constructor() {
    super();
    makeObservable<FilteredListStore<Row>>(this, {
      tabItems: computed,
      filterItems: computed,
      showTab: action,
    });
  }

  protected abstract tabs(): readonly ListTab[];
  /** Those of the current tab. */
  protected abstract offeredFilters(): readonly SlideFilterItem[];

  get tabItems() {
    return this.tabs().map((tab) => ({ ...tab, value: this.formatTabCount(tab.key) }));
  }

  get tabSearchValue(): IFilterData | undefined {
    return this.tabs().find((tab) => tab.key === this.tabState)?.searchValue;
  }

  get filterItems(): SlideFilterItem[] {
    return withCachedResults(this.offeredFilters(), this);
  }

  /** Like `confirmFilter`, loads nothing: the screen does that, with its loading toast. */
  showTab(key: string): void {
    this.tabState = key;
    this.tabChanged();
  }

  override confirmFilter(values: FilterRecord, raw: FilterRecord): void {
    super.confirmFilter(values, raw);
    this.keepGiven();
    this.filterChanged();
    for (const [item, history] of RECENT_CHOICES) {
      const { key, name = "" } = (raw[item] ?? {}) as PageChoice;
      if (key !== undefined) void setFilterLocalHistory({ key: asId(key), name }, history);
    }
  }

  /** Only given dates show in the panel and can be cleared there. The rest gives way to a choice. */
  private keepGiven(): void {
    const ranges: RangeFields = this.ranges;
    const shown = this.offeredFilters().flatMap(({ key }) => ranges[key] ?? []);
    const isChosen = (field = "") => this.filterData[field] !== undefined;
    const kept = Object.entries(this.given).filter(
      ([field]) => !shown.includes(field) && !isChosen(field) && !isChosen(REPLACED_BY[field]),
    );
    Object.assign(this.filterData, Object.fromEntries(kept));
  }

  protected tabChanged(): void {}
  protected filterChanged(): void {}

  dispose(): void {
    this.loads.dispose();
  }
}
