/*
 * Fetches the performance totals, departments and staff, and turns a pressed department into a
 * route. The fetch functions add the key of the one cell that can be pressed in each row, and the
 * exported types are derived from their results, so a changed row changes its type too.
 */
import type { RouteTarget } from "@/core/navigation/routeTable";
import { dataOf } from "@/core/reading/success";
import { performanceTableHeader } from "../columns";
import { dailyStatApi } from "../dailyStatApi";
import { EDateKeys } from "../enums";
import type { IDateTabItem } from "../period/dateOptions";
import { DateType } from "../period/dateRange";
import { withRates } from "../renderRateInfo";
import { headCount, lifting } from "./indices";

export const getProcessedHeaders = (columns = performanceTableHeader) =>
  withRates(columns, { proPerf: "proPerfCompleteRate", payPerf: "payPerfCompleteRate" });

export const fetchTotals = (range: object) => dailyStatApi.fetchCoreIndexPref(range).then(dataOf);

export async function fetchDepartments(range: object) {
  // The figures are lifted out of prefStat first, so sellerNum is read from the merged row. It
  // then changes from a number to text, 3 becoming 3人.
  const rows = await lifting(dailyStatApi.fetchCoreIndexDepPref, "prefStat")(range);
  return rows.map((row) => ({
    ...row,
    sellerNum: headCount(row.sellerNum),
    enablePressKeys: ["name"],
  }));
}

export async function fetchStaff(range: object) {
  const { rows } = dataOf(await dailyStatApi.fetchCoreIndexStaffPref(range));
  // Staff rows carry their name in staffName, so that is the pressable key here, not name.
  return rows.map((row) => ({ ...row, enablePressKeys: ["staffName"] }));
}

export type PerformanceTotals = Awaited<ReturnType<typeof fetchTotals>>;
export type DepartmentRow = Awaited<ReturnType<typeof fetchDepartments>>[number];
export type StaffRow = Awaited<ReturnType<typeof fetchStaff>>[number];

/** The performance screens have no tab for the week. */
const DATE_TYPES: Partial<Record<EDateKeys, DateType>> = {
  [EDateKeys.Today]: DateType.Today,
  [EDateKeys.ThisMonth]: DateType.ThisMonth,
  [EDateKeys.ThisYear]: DateType.ThisYear,
};

/** A date item as the performance screens take it. */
export const dateRangeOf = ({ key, startDate, endDate }: IDateTabItem) => ({
  receivePaymentTimeBegin: startDate,
  receivePaymentTimeEnd: endDate,
  type: (key && DATE_TYPES[key]) ?? DateType.Custom,
});

export function departmentPress(
  { id, name, hasNext }: Pick<DepartmentRow, "id" | "name" | "hasNext">,
  dateItem: IDateTabItem,
): RouteTarget {
  // An item with no key, or with one missing from DATE_TYPES, gets the type Custom and keeps its
  // own dates.
  const dateRange = dateRangeOf(dateItem);
  // A missing hasNext counts as no sub-departments. The two screens take the department in
  // different shapes: a label and value pair, or a bare depId.
  return hasNext
    ? ["DepPerformanceListScreen", { dateRange, depData: { label: name, value: id } }]
    : ["StaffPerformanceListScreen", { depId: id, dateRange }];
}
