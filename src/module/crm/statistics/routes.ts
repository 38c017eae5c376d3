/*
 * Adds the parameters of two screens to the app's route table by declaration merging, and pairs
 * each screen with an entry that loads its component on demand.
 */
import type { RouteEntry } from "@/core/navigation/routeTable";
import type { Id } from "@/core/reading/answer";
import type { ECoreIndexType } from "./enums";
import type { GroupTab } from "./groups/groupTabs";
import type { IDateTabItem } from "./period/dateOptions";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    /**
     * The union with undefined lets this screen open without parameters, whereas the list below
     * cannot open without a type.
     */
    BusinessAnalysisScreen:
      | {
          /** A tab, or its group type. */
          activeTab?: Partial<GroupTab> | number | string;
          dateItem?: IDateTabItem;
        }
      | undefined;
    CoreIndexListScreen: {
      type: ECoreIndexType;
      pageTitle?: string;
      dateItem?: IDateTabItem;
      /** The department whose children are listed; without one, the top level. */
      filterData?: { depId?: Id; depName?: string };
    };
  }
}

export const businessAnalysisRoute: RouteEntry = {
  name: "BusinessAnalysisScreen",
  // The module is imported when load is called, not at start-up; the named export is then picked
  // out of it.
  load: () => import("./groups/BusinessAnalysisScreen").then((file) => file.BusinessAnalysisScreen),
  beginsAnewDaily: true,
};

export const coreIndexListRoute: RouteEntry = {
  name: "CoreIndexListScreen",
  load: () => import("./coreIndex/CoreIndexListScreen").then((file) => file.CoreIndexListScreen),
  beginsAnewDaily: true,
};
