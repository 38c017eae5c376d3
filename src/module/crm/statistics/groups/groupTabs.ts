import { asNumber, isRecord } from "@/core/reading/answer";

/** The attributes by which the server groups opportunities. */
export enum TabTypeEnum {
  industry = 1,
  bizType = 2,
  market = 3,
  intention = 4,
  source = 5,
  status = 6,
  intentionSysType = 7,
}

export interface GroupTab {
  title: string;
  /** Also the opportunity list's filter field for a group's id. */
  key: string;
  groupType: TabTypeEnum;
}

export const tabItems: readonly [GroupTab, ...GroupTab[]] = [
  { title: "产品意向", key: "intentionSysType", groupType: TabTypeEnum.intentionSysType },
  { title: "行业", key: "industryId", groupType: TabTypeEnum.industry },
  { title: "业务类型", key: "bizTypeId", groupType: TabTypeEnum.bizType },
  { title: "市场", key: "marketId", groupType: TabTypeEnum.market },
  { title: "客户意向", key: "intention", groupType: TabTypeEnum.intention },
  { title: "客户来源", key: "sourceId", groupType: TabTypeEnum.source },
  { title: "竞品", key: "customerStatusId", groupType: TabTypeEnum.status },
];

/** Finds a tab by its record or group type (number or string); always returns the same object. */
export function asGroupTab(value: unknown): GroupTab | undefined {
  const groupType = asNumber(isRecord(value) ? value.groupType : value);
  return tabItems.find((tab) => tab.groupType === groupType);
}
