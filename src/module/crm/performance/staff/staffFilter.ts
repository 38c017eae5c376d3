/*
 * Describes the filter of the staff table and the state it starts in. The defaults come in two
 * shapes that must agree: plain code values for the query and lists of choice objects for the
 * selection. The staff choices are made from the rows passed in, while the two flags offer fixed
 * ones.
 */
import { DataFilterType, type FilterRecord, type SlideFilterItem } from "@/component/filter/types";
import type { StaffRow } from "./staffRows";

/** More staff than this get a search box. */
const SHORT_LIST = 20;

/**
 * Used in the defaults and among the offered choices alike, so the two can't drift apart.
 */
const NOT_ONLY_SELLERS = { codeName: "否", codeValue: false };
const EVERYBODY = { codeName: "全部", codeValue: 3 };

export const DEFAULT_VALUES: FilterRecord = {
  isOnlySeller: NOT_ONLY_SELLERS.codeValue,
  staffFlag: EVERYBODY.codeValue,
};
export const DEFAULT_CHOICES: FilterRecord = {
  isOnlySeller: [NOT_ONLY_SELLERS],
  staffFlag: [EVERYBODY],
};

/**
 * A list of 20 staff has no search box, one of 21 has.
 */
export const staffFilterItems = (rows: readonly StaffRow[]): SlideFilterItem[] => [
  {
    title: "业务员",
    key: "staffId",
    filterType: DataFilterType.StaffType,
    popData: rows.map(({ staffId = "", staffName = "" }) => ({
      codeName: staffName,
      codeValue: staffId,
    })),
    showSearch: rows.length > SHORT_LIST,
  },
  {
    title: "仅看业务员",
    key: "isOnlySeller",
    filterType: DataFilterType.FlagStatus,
    disableCancel: true,
    defaultData: [{ codeName: "是", codeValue: true }, NOT_ONLY_SELLERS],
  },
  {
    title: "仅看在职",
    key: "staffFlag",
    filterType: DataFilterType.FlagStatus,
    disableCancel: true,
    defaultData: [
      EVERYBODY,
      { codeName: "在职", codeValue: 1 },
      { codeName: "离职", codeValue: 2 },
    ],
  },
];
