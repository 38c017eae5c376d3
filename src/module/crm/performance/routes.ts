/*
 * Registers the four performance screens: the parameters each accepts, as an extension of the
 * app's route types, and how each is loaded and told apart. The screen code is imported only when
 * a route's `load` is called.
 */
import { byParams, type RouteEntry } from "@/core/navigation/routeTable";
import type { Id } from "@/core/reading/answer";
import type { PaymentPeriod } from "./period";

/**
 * This merges with the interface in the route table, so navigation to these screens is checked by
 * type. Every parameter object may be left out, and the screens must cope with that.
 */
declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    /** Without a `staffId` these two show the user's own. */
    PerformanceDetailListScreen: { staffId?: Id | undefined } | undefined;
    PersonalPerformanceScreen:
      | { staffId?: Id | undefined; staffName?: string | undefined; showRightNav?: boolean }
      | undefined;
    DepPerformanceListScreen:
      | {
          dateRange?: PaymentPeriod;
          depData?: { label: string | undefined; value: Id | undefined };
        }
      | undefined;
    StaffPerformanceListScreen: { dateRange?: PaymentPeriod; depId?: Id | undefined } | undefined;
  }
}

export const performanceRoutes: RouteEntry[] = [
  {
    name: "PerformanceDetailListScreen",
    load: () =>
      import("./records/PerformanceDetailList").then((file) => file.PerformanceDetailList),
    // Another person gets another screen, while the same id finds the existing one. Without an id
    // the result is the string "undefined", one shared screen for the user's own records.
    getId: ({ params }) => String(params?.staffId),
  },
  {
    name: "DepPerformanceListScreen",
    load: () => import("./departments/DepPerformanceList").then((file) => file.DepPerformanceList),
    getId: byParams,
    beginsAnewDaily: true,
  },
  {
    name: "PersonalPerformanceScreen",
    load: () =>
      import("./personal/PersonalPerformanceScreen").then((file) => file.PersonalPerformanceScreen),
    // `staffName` and `showRightNav` have no part in the identity.
    getId: ({ params }) => String(params?.staffId),
    beginsAnewDaily: true,
  },
  {
    name: "StaffPerformanceListScreen",
    load: () => import("./staff/StaffPerformanceList").then((file) => file.StaffPerformanceList),
    getId: byParams,
    beginsAnewDaily: true,
  },
];
