import { makeAutoObservable, observable, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { intentionOptions } from "@/core/enums/crm";
import { logFailure } from "@/core/log/failure";
import { NEW_DICT_SOURCE } from "@/session/dictionaries";
import { type FilterOption, searchOptions } from "../select/option";
import { type FilterSources, sessionSources } from "./filterSources";
import { DataFilterType, FilterType, type SlideFilterItem } from "./types";

/** Dictionaries that are long enough for a search bar, by the key of their item. */
const SEARCHABLE_KEYS = ["customerStatusId", "industryId", "followUserId", "cityId", "sourceId"];

/**
 * The items of one filter panel: a copy of what the screen gave, with their options. It lives as
 * long as the panel's component.
 */
export class SlideFilterStore {
  readonly dataSource: SlideFilterItem[];
  /** Every item's full list of options; a search filters only the item's own `datas`. */
  readonly dataSourceMap = observable.map<string, FilterOption[]>({}, { deep: false });
  private readonly loads = new Map<SlideFilterItem, LatestLoads>();
  /** Each item's current search, so that options that load later are filtered too. */
  private readonly searchTexts = new Map<SlideFilterItem, string | undefined>();

  constructor(
    items: SlideFilterItem[],
    private readonly sources: FilterSources = sessionSources,
  ) {
    const copies: SlideFilterItem[] = JSON.parse(JSON.stringify(items));
    // Options and results are only ever replaced, so each is watched as a whole.
    this.dataSource = copies.map((item) => observable(item, undefined, { deep: false }));
    makeAutoObservable<this, "sources" | "loads" | "searchTexts">(
      this,
      {
        dataSource: false,
        dataSourceMap: false,
        sources: false,
        loads: false,
        searchTexts: false,
      },
      { autoBind: true },
    );
    this.setDataSource();
  }

  /** Turns each item into one that the panel can draw and starts to load its options. */
  setDataSource(): void {
    for (const item of this.dataSource) this.prepare(item);
  }

  private prepare(item: SlideFilterItem): void {
    const { sources } = this;
    if (item.datas) this.dataSourceMap.set(item.key, item.datas);
    switch (item.filterType) {
      case DataFilterType.DateType:
        if (item.result) {
          item.defaultResult = item.result;
          item.cacheResult = item.result;
        }
        break;
      case DataFilterType.Intention:
        item.filterType = FilterType.RadioType;
        this.offer(item, [...intentionOptions]);
        break;
      case DataFilterType.CustomLabel:
        this.loadPage(item, () => sources.dictionary(NEW_DICT_SOURCE.label, true));
        break;
      case DataFilterType.BizType:
        this.loadPage(item, () => sources.dictionary(NEW_DICT_SOURCE.bizType, true, 1));
        break;
      case DataFilterType.DictTypeSingle:
        this.loadPage(item, () => sources.dictionary(item.dictKey ?? ""), isLong(item));
        break;
      case DataFilterType.DictDataById:
        this.loadPage(item, () => sources.itemsOfType(item.dictKey ?? ""), isLong(item));
        break;
      case DataFilterType.FlagStatus:
        item.filterType = FilterType.RadioType;
        if (item.defaultData) this.offer(item, item.defaultData);
        else this.load(item, () => sources.dictionary(item.dictKey ?? ""));
        break;
      case DataFilterType.StaffType:
        item.filterType = FilterType.PageType;
        if (item.popData?.length) this.offer(item, item.popData);
        else this.load(item, () => this.staff(item), offerWithSearch);
        break;
      case DataFilterType.SelectMarket: {
        item.filterType = FilterType.PageType;
        const city = this.dataSource.find(({ key }) => key === "cityId")?.cacheResult;
        const cityId = (city as { key?: unknown } | undefined)?.key;
        if (cityId) this.load(item, () => sources.markets(cityId));
        break;
      }
      case DataFilterType.SysDevType:
        this.load(item, sources.productSystems, showAsPage);
        break;
      case DataFilterType.DepType:
        this.load(item, sources.departments, showAsPage);
        break;
    }
  }

  /** A department manager sees his own department's staff unless the screen asks for all. */
  private staff({ staffType }: SlideFilterItem): Promise<FilterOption[]> {
    const ofDepartment =
      staffType === "dep" || (staffType !== "all" && this.sources.isDepartmentManager());
    return ofDepartment ? this.sources.staffOfDepartment() : this.sources.allStaff();
  }

  /** For when another city or department is chosen: resets the item that depends on it. */
  setDataSourceByKey(key: string, params: { cityId?: unknown; depId?: unknown }): void {
    const item = this.dataSource.find((candidate) => candidate.key === key);
    if (!item) return;
    this.loadsOf(item).begin();
    this.offer(item, []);
    item.result = {};
    item.cacheResult = {};
    if (key === "marketId" && params.cityId) {
      this.load(item, () => this.sources.markets(params.cityId), offerWithSearch);
    } else if (key === "staffId") {
      this.load(
        item,
        () => this.sources.staffOfDepartment({ depId: params.depId }),
        offerWithSearch,
      );
    }
  }

  onHeaderRefresh(item: SlideFilterItem, text?: string): void {
    if (item.showSearch) this.dealSearch(item, text);
  }

  /** Shows only the options whose name or code contains the text; without a text, all of them. */
  dealSearch(item: SlideFilterItem, text?: string): void {
    this.searchTexts.set(item, text);
    item.datas = searchOptions(this.dataSourceMap.get(item.key) ?? [], text, true);
  }

  /** For when the panel unmounts: answers that are still pending are then ignored. */
  dispose(): void {
    for (const loads of this.loads.values()) loads.dispose();
  }

  private offer(item: SlideFilterItem, options: FilterOption[]): void {
    this.dataSourceMap.set(item.key, options);
    item.datas = searchOptions(options, this.searchTexts.get(item), true);
  }

  private loadPage(
    item: SlideFilterItem,
    request: () => Promise<FilterOption[] | undefined>,
    withSearch = false,
  ): void {
    item.filterType = FilterType.PageType;
    this.load(item, request, (loaded) => {
      if (withSearch) loaded.showSearch = true;
    });
  }

  /** Loads an item's options. A failure is only logged, and the item stays as it is. */
  private async load(
    item: SlideFilterItem,
    request: () => Promise<FilterOption[] | undefined>,
    onLoaded: (item: SlideFilterItem) => void = () => {},
  ): Promise<void> {
    const load = this.loadsOf(item).begin();
    try {
      const options = await request();
      if (load.late || !options) return;
      runInAction(() => {
        this.offer(item, options);
        onLoaded(item);
      });
    } catch (error) {
      logFailure(`Options of the filter ${item.key}`, error);
    }
  }

  private loadsOf(item: SlideFilterItem): LatestLoads {
    const loads = this.loads.get(item) ?? new LatestLoads();
    this.loads.set(item, loads);
    return loads;
  }
}

const isLong = ({ key }: SlideFilterItem) => SEARCHABLE_KEYS.includes(key);

const showAsPage = (item: SlideFilterItem) => {
  item.filterType = FilterType.PageType;
};

const offerWithSearch = (item: SlideFilterItem) => {
  item.showSearch = true;
  item.result ??= {};
  item.cacheResult ??= {};
};
