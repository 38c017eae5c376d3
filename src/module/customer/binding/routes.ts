import { BIND_CUSTOMER_SCREEN, BOUND_CUSTOMERS_SCREEN } from "@/core/navigation/routeNames";
import type { RouteEntry } from "@/core/navigation/routeTable";
import type { Id } from "@/core/reading/answer";
import type { ContactIdentity } from "../identity/contactIdentity";

/** One of the customers that a contact is bound to, as far as its card shows it. */
export interface BoundCustomerParam {
  customerWxBindId?: Id | undefined;
  customerId?: Id | undefined;
  customerName?: string | undefined;
  mobile?: string | undefined;
  totalOrderCount?: number | null | undefined;
  totalAmount?: number | null | undefined;
  lastOrderDaysAgo?: number | null | undefined;
}

interface ContactParams {
  wxContactId?: Id | undefined;
  contactType?: number | undefined;
  /**
   * The contact's row in the customers tab, for a person too, in spite of the name. The demo uses
   * it to show the contact in the other tab.
   */
  groupSnapshot?: ContactIdentity | undefined;
}

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    BindCustomerScreen: ContactParams & {
      /** Whether the contact was bound before. */
      sourceBound?: boolean | undefined;
    };
    BoundCustomersScreen: ContactParams & {
      boundCustomers?: readonly BoundCustomerParam[] | undefined;
      /** The server may count more bindings than it lists. */
      boundCount?: number | undefined;
    };
  }
}

const getId = ({ params }: { params?: { wxContactId?: unknown } | undefined }) =>
  String(params?.wxContactId);

export const bindCustomerRoute: RouteEntry = {
  name: BIND_CUSTOMER_SCREEN,
  load: () => import("./BindCustomerScreen").then((file) => file.BindCustomerScreen),
  getId,
};

export const bindingRoutes: RouteEntry[] = [
  bindCustomerRoute,
  {
    name: BOUND_CUSTOMERS_SCREEN,
    load: () => import("./BoundCustomersScreen").then((file) => file.BoundCustomersScreen),
    getId,
  },
];
