/*
 * Builds the two customer page readers, which differ only in the `Source` they are given. Each
 * call refreshes the capabilities, picks a route for the current user, and reads from the older or
 * the newer endpoint. Before anything is handed on, the user's identity is compared with the one
 * that asked, so one login never gets another's rows or errors.
 */
import type { Envelope } from "@/core/http/jxFetch";
import {
  toBusinessCustomerListViewModels,
  toBusinessCustomerSaleSummaryViewModels,
} from "../businessViewModels";
import { getProviderUnavailableMessage, R1_CAPABILITY, resolveR1DataRoute } from "../capability";
import { CommonStore } from "../commonStore";
import { getBusinessIdentityKey } from "../identity";
import { navigateToExternalLoginEntry } from "../loginEntry";
import { SessionRelayCoordinator } from "../relay";
import type { CurrentUser } from "../user";
import { getBusinessCustomerList, getBusinessCustomerSaleSummaries } from "./bff/business";
import { customerListRequest, customerSaleListRequest } from "./workphone";

// Pages of the business system's customers, from whichever endpoint serves the current user. A user
// who may not see them gets an empty page.

interface Page<Row> {
  rows: Row[];
  total: number;
}

/**
 * `businessHidden` separates a page that was withheld from one that simply has no customers.
 */
type PageAnswer<Row> = Envelope<Page<Row>> & { businessHidden?: true };

/**
 * `Sent` is the row as the newer endpoint gives it. The older endpoint already answers in `Row`,
 * so `toRows` isn't applied to it.
 */
interface Source<Sent, Row> {
  capability: string;
  legacy: (query: object) => Promise<Envelope<Page<Row>>>;
  bff: (query: object, user: CurrentUser | undefined) => Promise<Envelope<Page<Sent>>>;
  toRows: (rows: Sent[]) => Row[];
}

interface Needs {
  relay: Pick<typeof SessionRelayCoordinator, "refreshBeforeCapabilityNavigation">;
  store: Pick<typeof CommonStore, "user">;
}

/**
 * A function, so that each caller gets an array of its own and can't alter another's empty page.
 */
const hiddenPage = () => ({
  code: 0,
  msg: "success",
  data: { rows: [], total: 0 },
  businessHidden: true as const,
});

type Customer = ReturnType<typeof toBusinessCustomerListViewModels>[number];

/** Adds the nested shop and seller as flat fields, which the lists read. */
const flattenCustomer = <Row extends Customer>(row: Row) => ({
  ...row,
  customerId: row.id,
  shopId: row.shop.id,
  shopName: row.shop.name,
  sellerStaffId: row.seller.id,
  sellerName: row.seller.name,
});

/** This endpoint calls the page's number `pageNum`. */
function withPageNum({ pageNo, ...query }: { pageNo?: number; pageNum?: number }): object {
  // `{ pageNo: 2 }` becomes `{ pageNum: 2 }`, and `{ pageNo: 2, pageNum: 5 }` becomes `{ pageNum:
  // 5 }`. `pageNo` itself is never passed on.
  return pageNo === undefined || query.pageNum !== undefined
    ? query
    : { ...query, pageNum: pageNo };
}

export function createCustomerRoutes({ relay, store }: Needs) {
  /** Refreshes the capabilities first. If that fails, the known ones count. */
  async function mayRead(): Promise<boolean> {
    try {
      const { status } = await relay.refreshBeforeCapabilityNavigation(
        navigateToExternalLoginEntry,
      );
      return status !== "invalid" && status !== "discarded";
    } catch {
      // A refresh that throws says nothing about the user's rights. The route chosen afterwards
      // can still hide the page.
      return true;
    }
  }

  const pagesOf =
    <Sent, Row>({ capability, legacy, bff, toRows }: Source<Sent, Row>) =>
    async (query: object = {}): Promise<PageAnswer<Row>> => {
      if (!(await mayRead())) return hiddenPage();
      // Read after the refresh, which may have changed the user. Taken earlier, the route could
      // rest on outdated capabilities.
      const { user } = store;
      const asked = getBusinessIdentityKey(user);
      // Looks at `store.user` anew each time; comparing the local `user` would never notice a new
      // login.
      const isStillAsked = () => getBusinessIdentityKey(store.user) === asked;

      const route = resolveR1DataRoute(user, capability);
      if (route === "HIDDEN") return hiddenPage();
      if (route === "LEGACY_MVR") {
        const answer = await legacy(query);
        // Failure codes are passed on here, whereas the newer route below throws for them.
        return isStillAsked() ? answer : hiddenPage();
      }
      const answer = await bff(query, user);
      // Must stay ahead of the code check, or a failure meant for the previous login would be
      // thrown at the next one.
      if (!isStillAsked()) return hiddenPage();
      const { code, msg, data } = answer;
      // A success without data counts as a failure too, because there are no rows to convert.
      if (code !== 0 || !data) throw new Error(msg || getProviderUnavailableMessage(user));
      // `data` is rebuilt from rows and total, so other fields in it, such as `count`, are
      // dropped. The total is the server's, not the length of this page.
      return { ...answer, data: { rows: toRows(data.rows), total: data.total } };
    };

  return {
    getR1CustomerListPage: pagesOf({
      capability: R1_CAPABILITY.CUSTOMER,
      legacy: customerListRequest,
      bff: (query, user) => getBusinessCustomerList(withPageNum(query), user),
      toRows: (rows) => toBusinessCustomerListViewModels(rows).map(flattenCustomer),
    }),
    getR1CustomerSaleSummaryPage: pagesOf({
      capability: R1_CAPABILITY.CUSTOMER_SALE_SUMMARY,
      legacy: customerSaleListRequest,
      bff: getBusinessCustomerSaleSummaries,
      toRows: (rows) => toBusinessCustomerSaleSummaryViewModels(rows).map(flattenCustomer),
    }),
  };
}

export const { getR1CustomerListPage, getR1CustomerSaleSummaryPage } = createCustomerRoutes({
  relay: SessionRelayCoordinator,
  store: CommonStore,
});
