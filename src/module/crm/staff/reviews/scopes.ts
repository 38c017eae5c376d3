import { dateItem } from "@/component/filter/itemKinds";
import type { SlideFilterItem } from "@/component/filter/types";
import { EReviewStatusType, EReviewTabState } from "@/session/enums/staffReview";
import { depItem, staffItem } from "../staffFilter";

// What the review list offers to whom, in each scope.

const { MY, RECEIVE, TEAM, NOT_SUBMIT } = EReviewStatusType;

const SCOPES = [
  { key: MY, item: { title: "我的" } },
  { key: RECEIVE, item: { title: "抄送" } },
  { key: TEAM, item: { title: "团队" } },
  { key: NOT_SUBMIT, item: { title: "未提交" } },
];

const KINDS = [
  { key: EReviewTabState.ALL, title: "全部" },
  { key: EReviewTabState.REVIEW, title: "复盘" },
  { key: EReviewTabState.BUSINESS, title: "商机未达标" },
  { key: EReviewTabState.FOLLOW, title: "跟进未达标" },
];

const CREATED = dateItem("时间", "createDate");

export const scopeTabs = (isManager: boolean) =>
  SCOPES.filter(({ key }) => isManager || key !== TEAM);

/** A plain review is never due, so none can be missing. */
export const kindTabs = (scope: EReviewStatusType) =>
  KINDS.filter(({ key }) => scope !== NOT_SUBMIT || key !== EReviewTabState.REVIEW);

export function offeredFilters(scope: EReviewStatusType, isManager: boolean): SlideFilterItem[] {
  if (isManager) return scope === MY ? [CREATED] : [CREATED, depItem, staffItem];
  return scope === RECEIVE ? [CREATED, staffItem] : [CREATED];
}

/** The filter fields that the scope's panel can't show, and so couldn't clear either. */
export function hiddenFilterFields(scope: EReviewStatusType, isManager: boolean): string[] {
  const offered = offeredFilters(scope, isManager);
  return [
    ...(offered.includes(depItem) ? [] : ["depId", "depName"]),
    ...(offered.includes(staffItem) ? [] : ["staffId", "staffName"]),
  ];
}

/** In a link every code is a string. */
export const readScope = (given: unknown) =>
  SCOPES.find(({ key }) => String(key) === String(given))?.key;

export const readKind = (given: unknown) => KINDS.find(({ key }) => key === String(given))?.key;
