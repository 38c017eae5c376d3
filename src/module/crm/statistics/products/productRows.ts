import type { Period } from "@/component/calendar/period";
import type { RouteTarget } from "@/core/navigation/routeTable";
import type { Id } from "@/core/reading/answer";
import { dataOf } from "@/core/reading/success";
import { ownStaffId } from "@/session/ownStaffId";
import { isManager } from "@/session/roles";
import { dailyStatApi } from "../dailyStatApi";
import { detTypeMap } from "../options";
import { getDataRange, type IDateTabItem } from "../period/dateOptions";
import type { ProductTab } from "./productColumns";

/** Numbered the other way round from `ETableDimensionType`. */
export enum EOrgType {
  STAFF = 0,
  DEPARTMENT = 1,
}

/** The server's last row is the total of the others. */
export async function fetchSales(period: Period, { statType }: ProductTab) {
  const filter = { staffId: ownStaffId(), ...getDataRange(period), statType };
  const { rows } = dataOf(await dailyStatApi.fetchProductLineSaleList(filter));
  const products = rows
    .slice(0, -1)
    .map((row) => ({ ...row, id: row.statDimensionId, hasSubData: isManager() }));
  return { products, total: rows.at(-1) };
}

export type Sales = Awaited<ReturnType<typeof fetchSales>>;

/** The departments and the staff behind one product. */
export async function fetchOrganisations(
  period: Period,
  { statType }: ProductTab,
  statDimensionId: Id | undefined,
) {
  const filter = { ...getDataRange(period), statType, statDimensionId };
  const { rows } = dataOf(await dailyStatApi.fetchOrgProductLineSaleList(filter));
  return rows.map((row) => ({
    ...row,
    id: row.orgId,
    statDimensionId,
    statDimensionName: row.orgName,
  }));
}

/** The customer list's scope for the customers behind an amount. */
const SALES_SCOPE = 5;

/** The customer list's filter for the customers behind an amount, without a department or staff. */
export function salesFilter(
  { statDimensionId }: { statDimensionId?: Id },
  key: string,
  { statType }: ProductTab,
  { startDate, endDate }: Period,
) {
  const detTypes: Partial<Record<string, number>> = detTypeMap;
  return {
    saleStartDate: startDate,
    saleEndDate: endDate,
    statType,
    statDimensionId,
    detType: detTypes[key],
    scope: SALES_SCOPE,
  };
}

/** The screen behind a cell. The panel doesn't offer it: there a press unfolds the row. */
export function productPress(
  row: { orgId?: Id; orgName?: string; orgType?: number; statDimensionId?: Id },
  key: string,
  tab: ProductTab,
  dateItem: IDateTabItem,
): RouteTarget {
  const { orgId, orgName } = row;
  if (key === "statDimensionName") {
    const orgData =
      row.orgType === EOrgType.DEPARTMENT
        ? { depId: orgId, depName: orgName }
        : { staffId: orgId, staffName: orgName };
    return ["ProductSellListScreen", { dateItem, sysTab: tab.key, orgData }];
  }
  return [
    "FormalListScreen",
    { filterData: { depId: orgId, ...salesFilter(row, key, tab, dateItem) } },
  ];
}
