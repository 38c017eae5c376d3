import type { Id } from "@/core/answer";

/** Days as "YYYY-MM-DD"; a date tab's item also has its `key` and `label`. */
interface GivenDates {
  startDate: string;
  endDate: string;
  key?: string | undefined;
  label?: string | undefined;
}

interface Department {
  depId?: Id | undefined;
  depName?: string | undefined;
}

declare module "@/core/routeTable" {
  interface RouteParams {
    ProductSellListScreen:
      | {
          dateItem?: GivenDates;
          sysTab?: string;
          orgData?: Department & { staffId?: Id | undefined; staffName?: string | undefined };
        }
      | undefined;
    MarketStateListScreen: { dateItem?: GivenDates } | undefined;
    StaffAnalysisDetailListScreen:
      | {
          dateItem?: GivenDates & { offset?: number; page?: number };
          filterData?: Department;
          statType?: number;
          perfType?: number;
          headerData?: readonly object[];
        }
      | undefined;
    PotentialAnalysisListScreen:
      | {
          type?: number;
          pageTitle?: string;
          filterData?: { createdDateBegin?: string; createdDateEnd?: string };
          dateItem?: GivenDates;
        }
      | undefined;
    CustomerCityDistributionScreen: { dateItem?: GivenDates } | undefined;
  }
}
