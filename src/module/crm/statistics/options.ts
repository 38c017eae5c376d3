/*
 * Holds the dashboard's fixed choices: the tabs for each role, the core index tabs and the numbers
 * that product sales use in requests. The first tab in a role's list is also its default, so
 * reordering a list changes the default too.
 */
import { isOperator, isStaff } from "@/session/roles";
import { ECoreIndexTabKeys, ETypeTabKeys } from "./enums";

export interface TypeTabItem {
  key: ETypeTabKeys;
  label: string;
}

const CORE_INDEX = { key: ETypeTabKeys.CORE_INDEX, label: "321指标" };
const PRODUCT_SELL = { key: ETypeTabKeys.PRODUCT_SELL, label: "产品售卖" };
const MARKET_STATE = { key: ETypeTabKeys.MARKET_STATE, label: "市场动态" };
const STAFF_ANALYSIS = { key: ETypeTabKeys.STAFF_ANALYSIS, label: "员工分析" };

/** The dashboard's tabs for whoever is logged in. */
export function typeTabItems(): [TypeTabItem, ...TypeTabItem[]] {
  // Staff are checked first, so a login that is both staff and operator gets the two staff tabs.
  if (isStaff()) return [PRODUCT_SELL, STAFF_ANALYSIS];
  if (isOperator()) return [STAFF_ANALYSIS];
  return [CORE_INDEX, PRODUCT_SELL, MARKET_STATE, STAFF_ANALYSIS];
}

/**
 * The list's type has at least one element, which is why `[0]` needs no check.
 */
export const defaultTypeOption = (): TypeTabItem => typeTabItems()[0];

export const coreIndexTabItems = [
  { key: ECoreIndexTabKeys.POTENTIAL, item: { title: "商机" } },
  { key: ECoreIndexTabKeys.FOLLOW, item: { title: "跟进" } },
  { key: ECoreIndexTabKeys.FINISH, item: { title: "客户" } },
  { key: ECoreIndexTabKeys.PERFORMANCE, item: { title: "业绩" } },
] as const;

/** The kind of records behind each amount of the product sales, as the server numbers them. */
export const detTypeMap = {
  newCustomerMoney: 0,
  oldCustomerMoney: 1,
  shouldRenewMoney: 2,
  alreadyRenewMoney: 3,
} as const;
