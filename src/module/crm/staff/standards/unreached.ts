/*
 * Defines how staff who missed a standard are shown, from bucket labels to table columns.
 * unreachedRow turns a checked record into a row with ready texts and the keys of its pressable
 * cells, and the column lists find those fields by key. A column that shows a text such as 12/0
 * names the number behind it in sortField, which serves both sorting and totals. The full table
 * and the panels start from the same HEADERS and differ in totals, sorting and the review column.
 */
import { type Columns, sharedColumns } from "@/component/table/types";
import { getEmptyValueKeys } from "@/core/list/rowFields";
import { type Figure, totalOf } from "@/core/numbers/figure";
import {
  EDayType,
  EDayTypeValueKeys,
  EStandardType,
  ESubmitStatus,
} from "@/session/enums/staffReview";
import type { Unreached } from "./api";

// Titles, buckets, rows and columns of the staff who missed a standard.

export const problemTypeTitle: Record<EStandardType, string> = {
  [EStandardType.ORDER]: "未开单员工",
  [EStandardType.BUSINESS]: "商机未达标",
  [EStandardType.DEEP_FOLLOW]: "跟进未达标",
};

/** For how many days in a row the standard was missed. */
export const statTypes = [
  { key: EDayType.oneDayNum, label: "昨日", valueKey: EDayTypeValueKeys.ONE_DAY },
  { key: EDayType.twoDayNum, label: "2天", valueKey: EDayTypeValueKeys.TWO_DAYS },
  { key: EDayType.manyDayNum, label: "3天以上", valueKey: EDayTypeValueKeys.MANY_DAYS },
] as const;

export const defaultDayType = EDayType.oneDayNum;

export type Bucket = (typeof statTypes)[number] & { value: Figure };

const submitStatusTxt = { [ESubmitStatus.NOT]: "未复盘", [ESubmitStatus.FINISHED]: "已复盘" };

/**
 * Keeps the raw numbers beside the texts made from them, because sorting and totals need them: 3
 * and 7 give the sevenDaysStr 3/7, while sevenDayFollowUserNum stays 3. getEmptyValueKeys leaves
 * out the keys without a value, such as a potentialNum of 0, so those cells can't be pressed.
 */
export function unreachedRow(staff: Unreached) {
  // Any status but FINISHED counts as not reviewed, an unknown or absent one too, so
  // submitStatusTxt is only asked for a key it has.
  const hasReviewed = staff.reviewStatus === ESubmitStatus.FINISHED;
  return {
    ...staff,
    sevenDaysStr: `${staff.sevenDayFollowUserNum}/${staff.sevenDayNeedFollowUserNum}`,
    monthCreateStr: `${staff.monthCreateNum}/${staff.monthNeedCreateNum}`,
    editText: submitStatusTxt[hasReviewed ? ESubmitStatus.FINISHED : ESubmitStatus.NOT],
    enablePressKeys: [
      ...getEmptyValueKeys(staff, ["staffName", "potentialNum"]),
      ...(hasReviewed ? ["edit"] : []),
    ],
  };
}

export type UnreachedRow = ReturnType<typeof unreachedRow>;

const person = {
  label: "人员",
  key: "staffName",
  subValueKey: "depName",
  extraAlign: "right",
} as const;

const noOrderHeaders = sharedColumns([
  person,
  { label: "未开单天数", key: "noBillDays", sort: true },
  { label: "30天商机", key: "potentialNum", sort: true },
  { label: "本月发生", key: "monthProPerformance", sort: true },
]);

/**
 * As text 9/0 would sort above 12/0, hence the sortField with the plain number.
 */
const notFinishedHeaders = sharedColumns([
  person,
  { label: "昨日自建", key: "lastFinishNum", sort: true },
  { label: "本月自建", key: "monthCreateStr", sort: true, sortField: "monthCreateNum" },
  { label: "本月日均", key: "monthAvg", sort: true },
]);

const deepFollowHeaders = sharedColumns([
  person,
  { label: "昨日", key: "lastFinishNum", sort: true },
  { label: "七天内", key: "sevenDaysStr", sort: true, sortField: "sevenDayFollowUserNum" },
]);

const HEADERS: Record<EStandardType, Columns> = {
  [EStandardType.ORDER]: noOrderHeaders,
  [EStandardType.BUSINESS]: notFinishedHeaders,
  [EStandardType.DEEP_FOLLOW]: deepFollowHeaders,
};

/**
 * These are number fields, not column keys: monthCreateStr gets its total through its sortField,
 * monthCreateNum.
 */
const SUMMED = ["lastFinishNum", "monthCreateNum", "sevenDayFollowUserNum"];

/** The columns of the full table: with totals, and with the review. */
export const fullColumns = (standard: EStandardType, rows: readonly UnreachedRow[]): Columns => [
  ...HEADERS[standard].map((column) => {
    const field = column.sortField ?? column.key;
    // The total goes into a copy, since HEADERS is shared by the full table and the panels and
    // must not keep the sum of one set of rows.
    return SUMMED.includes(field) ? { ...column, value: totalOf(rows, field) } : column;
  }),
  { label: "复盘", key: "edit", sort: true, sortField: "reviewStatus", width: 60 },
];

/** The columns of a panel, whose few rows can't be sorted. */
export const briefColumns = (standard: EStandardType): Columns =>
  HEADERS[standard].map((column) => ({ ...column, sort: false }));
