/*
 * Builds the headers of four statistics tables from two templates, so tables of the same template
 * differ only in their first column.
 */
import type { TableColumn } from "@/component/table/types";

export enum EnumCondition {
  market = 1,
  city = 2,
}

export enum EnumStaff {
  staff = 0,
  dep = 1,
}

const clueColumns = (label: string): readonly TableColumn[] => [
  { label, key: "keyWord" },
  { label: "商机", key: "newCount" },
  { label: "跟进", key: "followCount" },
  { label: "成交", key: "formalCount" },
  { label: "他人成交", key: "otherFormalCount" },
];

/**
 * The caller also picks the first key, since staff rows are named by `staffName` and department
 * rows by `depName`, while both clue tables use `keyWord`.
 */
const peopleColumns = (label: string, key: string): readonly TableColumn[] => [
  { label, key },
  { label: "总商机", key: "allCount" },
  { label: "深度跟进", key: "deepFollowCount" },
  { label: "新客", key: "newCustomerCount" },
];

export const marketHeaderData = clueColumns("市场");
export const cityHeaderData = clueColumns("城市");
export const staffHeaderData = peopleColumns("业务员", "staffName");
export const depHeaderData = peopleColumns("部门", "depName");
