/*
 * Declares the params of five report screens and registers how each is loaded. The params are
 * optional throughout, so a screen can be opened without any and falls back to its own defaults.
 * Apart from `byParams`, the imports at the top are types only, and the screens are imported
 * inside `load`, so this table doesn't pull in their code.
 */
import type { Columns } from "@/component/table/types";
import { byParams, type RouteEntry } from "@/core/navigation/routeTable";
import type { Id } from "@/core/reading/answer";
import type { EPageType, EPerfType, EStaffPerfStatType } from "../statistics/enums";
import type { IDateTabItem } from "../statistics/period/dateOptions";

interface Department {
  depId?: Id | undefined;
  depName?: string | undefined;
}

/**
 * Merges into the shared `RouteParams` interface, which gives `ScreenProps` and `GivenParams`
 * their types for these names. Each key must equal the `name` of its entry below.
 */
declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    ProductSellListScreen:
      | {
          dateItem?: IDateTabItem;
          /**
           * Matched against the keys of the product tabs; an unknown one opens the first tab.
           */
          sysTab?: string;
          orgData?: Department & { staffId?: Id | undefined; staffName?: string | undefined };
        }
      | undefined;
    MarketStateListScreen: { dateItem?: IDateTabItem } | undefined;
    StaffAnalysisDetailListScreen:
      | {
          /**
           * The month strip takes its place from the dates, not from `offset` and `page`.
           */
          dateItem?: IDateTabItem & { offset?: number; page?: number };
          filterData?: Department;
          /**
           * Anything but `YEAR_OF_EMPLOYMENT` is read as `PERFORMANCE`.
           */
          statType?: EStaffPerfStatType;
          perfType?: EPerfType;
          /**
           * If left out, the columns are built from the groups in the answer.
           */
          headerData?: Columns;
        }
      | undefined;
    PotentialAnalysisListScreen:
      | {
          /**
           * Anything but `SALES` opens the table of the operators.
           */
          type?: EPageType;
          pageTitle?: string;
          filterData?: { createdDateBegin?: string; createdDateEnd?: string };
          dateItem?: IDateTabItem;
        }
      | undefined;
    CustomerCityDistributionScreen: { dateItem?: IDateTabItem } | undefined;
  }
}

/** The full tables behind the dashboard's panels. */
export const analysisRoutes: RouteEntry[] = [
  {
    name: "ProductSellListScreen",
    // The `then` picks a named export, so renaming the component means changing it here as well.
    load: () =>
      import("./products/ProductSellListScreen").then((file) => file.ProductSellListScreen),
    getId: byParams,
    beginsAnewDaily: true,
  },
  {
    name: "MarketStateListScreen",
    load: () =>
      import("./markets/MarketStateListScreen").then((file) => file.MarketStateListScreen),
    getId: byParams,
    beginsAnewDaily: true,
  },
  {
    name: "StaffAnalysisDetailListScreen",
    // The component is called `AnalysisDetailList`, but navigation knows it by the longer route
    // name.
    load: () => import("./staffGroups/AnalysisDetailList").then((file) => file.AnalysisDetailList),
    getId: byParams,
    beginsAnewDaily: true,
  },
  {
    name: "PotentialAnalysisListScreen",
    load: () =>
      import("./opportunities/PotentialAnalysisListScreen").then(
        (file) => file.PotentialAnalysisListScreen,
      ),
    getId: byParams,
    beginsAnewDaily: true,
  },
  {
    name: "CustomerCityDistributionScreen",
    load: () =>
      import("./cities/CustomerCityDistributionScreen").then(
        (file) => file.CustomerCityDistributionScreen,
      ),
    getId: byParams,
    beginsAnewDaily: true,
  },
];
