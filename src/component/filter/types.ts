import type { FilterOption, OptionValue } from "../select/option";

/** The field kind that a screen writes into a filter item. */
export enum DataFilterType {
  DateType = 0,
  SwitchType = 1,
  MultiSelectType = 2,
  RadioType = 3,
  TextType = 5,
  Intention = 8,
  DictTypeSingle = 9,
  CustomLabel = 11,
  FlagStatus = 12,
  StaffType = 14,
  SelectMarket = 15,
  DictDataById = 16,
  BizType = 17,
  RangeInput = 18,
  SysDevType = 19,
  DepType = 20,
}

/** The kind that the filter panel draws. */
export enum FilterType {
  DateType = 0,
  SwitchType = 1,
  MultiSelectType = 2,
  RadioType = 3,
  PageType = 4,
  TextType = 5,
  DropDownType = 6,
  SelectPageType = 7,
  RangeInput = 18,
}

/** Days as "YYYY-MM-DD", or "" for an open end. */
export interface DateRange {
  start?: string;
  end?: string;
}

/** The choice of an option page, or of a row that only displays a choice. */
export interface PageChoice {
  key?: OptionValue | undefined;
  name?: string;
  index?: number;
}

/** Chosen options of a grid; a number stands for the option at that position. */
export type GridChoice = (FilterOption | OptionValue)[];

/** What an item holds while the panel is open; the form depends on the item's kind. */
export type FilterResult =
  DateRange | PageChoice | GridChoice | string[] | string | number | boolean;

export interface SlideFilterItem {
  title: string;
  /** The name under which the value is reported. */
  key: string;
  /** A `DataFilterType` or a `FilterType`; the panel's own copy holds a `FilterType`. */
  filterType: number;
  /** Name of a common dictionary, or the id of a dictionary type. */
  dictKey?: string | number;
  /** Fixed options of a `FlagStatus` item. */
  defaultData?: FilterOption[];
  /** Fixed options of a `StaffType` item. */
  popData?: FilterOption[];
  staffType?: "all" | "dep" | "";
  datas?: FilterOption[];
  /** Date range: show the shortcuts, and which of them. */
  showExt?: boolean;
  dateTitles?: string[];
  /** Single choice: the chosen option can't be deselected. */
  disableCancel?: boolean;
  placeholder?: string;
  /** Option page: grouped cells in place of a list. */
  showGrid?: boolean;
  dataSourceKey?: "devType" | string;
  showSearch?: boolean;
  /** The value being edited. */
  result?: FilterResult | undefined;
  /** The last confirmed value, restored whenever the panel opens; see `SlideFilterPanel.show`. */
  cacheResult?: FilterResult | undefined;
  /** Date range: what "重置" restores. */
  defaultResult?: FilterResult | undefined;
}

export type FilterRecord = Record<string, unknown>;
