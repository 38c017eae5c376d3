import type { Id } from "@/core/answer";

/** Days as "YYYY-MM-DD"; `type` is that of the period's tab. */
export interface GivenPeriod {
  receivePaymentTimeBegin: string;
  receivePaymentTimeEnd: string;
  type?: string | undefined;
}

declare module "@/core/routeTable" {
  interface RouteParams {
    /** Without a `staffId` these two show the user's own. */
    PerformanceDetailListScreen: { staffId?: Id | undefined } | undefined;
    PersonalPerformanceScreen:
      | { staffId?: Id | undefined; staffName?: string | undefined; showRightNav?: boolean }
      | undefined;
    DepPerformanceListScreen:
      | { dateRange?: GivenPeriod; depData?: { label: string | undefined; value: Id | undefined } }
      | undefined;
    StaffPerformanceListScreen: { dateRange?: GivenPeriod; depId?: Id | undefined } | undefined;
  }
}
