import type { RouteEntry } from "@/core/navigation/routeTable";
import type { Id } from "@/core/reading/answer";
import type { panelEnum, waitServicePanelEnum } from "@/session/enums/formalCustomer";
import type { IFilterData } from "../taskEnums";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    FormalListScreen:
      | {
          /** "client" shows all tabs; the other lists the customers of somebody who has left. */
          pageFrom?: "client" | "ResignationListScreen";
          /** Uses the field names of the list's request; `name` is the name of `belongStaffId`. */
          filterData?: IFilterData;
          tabState?: panelEnum;
        }
      | undefined;
    FormalDetailScreen: { clientId?: Id; id?: Id; backHandler?: () => void };
    WaitServiceListScreen:
      | { tabState?: waitServicePanelEnum; filterData?: IFilterData; pageFrom?: "client" }
      | undefined;
  }
}

export const FormalCustomerRoutes: RouteEntry[] = [
  {
    name: "FormalListScreen",
    load: () => import("./FormalListScreen").then((file) => file.FormalListScreen),
  },
  {
    name: "FormalDetailScreen",
    load: () => import("./detail/FormalDetailScreen").then((file) => file.FormalDetailScreen),
    getId: ({ params }) => String(params?.clientId || params?.id),
  },
  {
    name: "WaitServiceListScreen",
    load: () =>
      import("../waitService/WaitServiceListScreen").then((file) => file.WaitServiceListScreen),
  },
];
