/*
 * Holds the list of how far each member met the standards in a period, with its filters and table
 * columns. The opener's values fill both the request and the filter panel; afterwards `formData`
 * joins filter and period for each request, and `rows` and `columns` are derived from what was
 * loaded. Changing the period doesn't load anything, so the caller has to reload after it.
 */
import { action, computed, makeObservable, observableRef } from "mobx";
import { withCachedResults } from "@/component/filter/filterFields";
import { DataFilterType, type SlideFilterItem } from "@/component/filter/types";
import type { PageRequest } from "@/core/list/ListBaseStore";
import { WholeListStore } from "@/core/list/WholeListStore";
import { EUnReachType } from "../../statistics/enums";
import { defaultDateOption, type IDateTabItem } from "../../statistics/period/dateOptions";
import type { StaffPreset } from "../routes";
import { depItem, presetChoices, staffItem } from "../staffFilter";
import { type Completion, fetchCompletion } from "./api";
import { completionColumns, completionRow } from "./completion";

const ALL = { codeValue: EUnReachType.ALL, codeName: "全部" };

const defaultStandTypeOpt = [
  ALL,
  { codeValue: EUnReachType.CREATED_POTENTIAL, codeName: "商机未达标" },
  { codeValue: EUnReachType.DEEP_FOLLOW, codeName: "跟进未达标" },
];

const FILTER_ITEMS: readonly SlideFilterItem[] = [
  {
    title: "类型",
    key: "unReachType",
    filterType: DataFilterType.FlagStatus,
    defaultData: defaultStandTypeOpt,
  },
  depItem,
  staffItem,
];

interface Opening {
  dateItem?: IDateTabItem | undefined;
  /** Its other fields are sent as they are. */
  filterData?: StaffPreset & { unReachType?: number };
}

/** Every member's completion of the standards in a period. */
export class StandardStatListStore extends WholeListStore<Completion> {
  dateTabItem: IDateTabItem;

  constructor({ dateItem = defaultDateOption(), filterData = {} }: Opening = {}) {
    super();
    this.mapKey = "staffId";
    this.dateTabItem = dateItem;
    // Comes after the default, so an opener's type replaces 全部.
    this.setFilterData({ unReachType: EUnReachType.ALL, ...filterData });
    const type = defaultStandTypeOpt.find(({ codeValue }) => codeValue === filterData.unReachType);
    // `filterData` is what gets sent and this is what the panel shows as chosen. Both are set here
    // so that the panel opens on the opener's choice.
    this.catchFilterData = { unReachType: [type ?? ALL], ...presetChoices(filterData) };
    makeObservable(this, {
      dateTabItem: observableRef,
      filterItems: computed,
      rows: computed,
      columns: computed,
      setDateTabItem: action,
    });
  }

  get filterItems() {
    return withCachedResults(FILTER_ITEMS, this);
  }

  get rows() {
    return this.dataSource.map(completionRow);
  }

  get columns() {
    return completionColumns(this.dataSource);
  }

  /** Drops the creation days of an opener, which were those of its period. */
  setDateTabItem(item: IDateTabItem): void {
    // Left in, these days would go out beside the new `dateBegin` and `dateEnd` and still narrow
    // the list to the old period. The other filters stay.
    const { createdDateBegin: _, createdDateEnd: __, ...filter } = this.filterData;
    this.filterData = filter;
    this.dateTabItem = item;
  }

  override formData() {
    const { startDate, endDate } = this.dateTabItem;
    // The period is spread last, so it wins over fields of the same name in the filter.
    return { ...this.filterData, dateBegin: startDate, dateEnd: endDate };
  }

  override executeRequest(request: PageRequest) {
    return fetchCompletion(request);
  }

  dispose(): void {
    this.loads.dispose();
  }
}
