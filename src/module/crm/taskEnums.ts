// Codes of the workbench's task, distribution and statistics lists. A tab for "all" is "", not 0.

/** The rules from which the CRM makes tasks. */
export enum RuleIdEnum {
  todayFollow = 1,
  deepFollow = 2,
  threeMonthWithin = 3,
  threeMonthAgo = 4,
  deepFollowComment = 5,
  scanToStore = 6,
  todayWaitFollow = 7,
  overdueFollow = 8,
  threeDayFollow = 9,
  returnVisitCustomer = 10,
  shopInspection = 11,
  newCustomerReturnVisit = 12,
  distributeBusiness = 13,
  distributeClient = 14,
  businessFollow = 19,
  publicSeaBusinessFollow = 25,
}

export enum TaskProgressTabEnum {
  all = "",
  unFinished = 0,
  finished = 1,
}

export { TaskProgressTabEnum as FollowAuditTabEnum };

export enum DistributeTaskTabEnum {
  wait = 0,
  finished = 1,
  expired = 2,
}

export enum TaskCycleEnum {
  ONCE = 0,
  DAY = 1,
  WEEK = 2,
}

/** Tabs of the new-customer statistics. */
export enum newCusTabEnum {
  all = 0,
  wholesale = 1,
  retail = 2,
}

/** What was done to an order. */
export enum operateTypeEnum {
  add = 0,
  edit = 1,
  back = 2,
}

/** The caption of an order's kind. */
export const orderTypeEnum: Partial<Record<number, string>> = { 0: "独立单", 1: "合作单" };

/** A list's filter values, by the field names of its request. */
export type IFilterData = Record<string, unknown>;
