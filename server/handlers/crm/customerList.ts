/*
 * Finds customers for the paged list, the keyword search and the lookup by serial number, and sets
 * or removes the caller's stars. A list query first takes a base set according to its scope, then
 * narrows it by owner, shared filters and assignment; sorting and paging come last. The plain and
 * the received scope start from the customers whose owner the caller may see, while the sales and
 * starred scopes start from all profiles. The same search without paging also serves the assigning
 * of whole results.
 */
import { dateTimeOf } from "../../businessTime";
import {
  type Call,
  type Fields,
  type Handlers,
  jsonParam,
  Malformed,
  Refusal,
  text,
} from "../../call";
import { starsOf, workOf } from "../../world/crm/customerWork";
import { dimensionOf, salesBehind } from "../../world/crm/productSales";
import { type Profile, profilesOf } from "../../world/crm/profiles";
import { chosenId, periodOf, select, whoseOf } from "../../world/crm/select";
import { findCustomer } from "../../world/customers";
import { customerRow, customerTests, nameWithoutCity } from "./customerFields";
import { assignInfoOf, filtersOf, pageOf, passing, sorted, type Test } from "./listQuery";

/**
 * The numbers are what a request sends as `scope`. A request without one gets the plain list, and
 * an unlisted number is rejected as malformed.
 */
const SCOPE = { list: 1, received: 4, sales: 5, starred: 6 };

export const seenCustomers = (call: Call): Profile[] =>
  select(profilesOf(call.world), { whose: whoseOf(call) });

/** The customers behind an amount of the product sales, whoever owns them now. */
function buyers(call: Call, fields: Fields): Profile[] {
  // The person and department limit whose sales count, not who owns the customer today. That is
  // why the result is picked from all profiles.
  const selection = {
    period: periodOf(fields, "saleStartDate", "saleEndDate"),
    whose: whoseOf(call, {
      depId: chosenId(fields, "depId"),
      // As in the sales table, a manager's id covers everybody whose records they see.
      viewerId: chosenId(fields, "staffId"),
    }),
  };
  const kinds = salesBehind(call.world, selection, dimensionOf(fields));
  // `detType` is the index of one group of sales. Without it the index -1 finds nothing, so all
  // groups are joined; an index past the last group has the same effect.
  const sales = kinds[chosenId(fields, "detType") ?? -1] ?? kinds.flat();
  // A customer with three sales is still listed once, because the ids merely select profiles.
  const ids = new Set(sales.map(({ customerId }) => customerId));
  return profilesOf(call.world).filter(({ id }) => ids.has(id));
}

function inScope(call: Call, fields: Fields): Profile[] {
  const { world, session } = call;
  const { within, is } = filtersOf<Profile>(fields);
  // Gives the handover record or undefined, so it can serve both as the filter for received
  // customers and as the source of their fields.
  const handover = ({ id }: Profile) => workOf(world).received.get(id);
  switch (chosenId(fields, "scope") ?? SCOPE.list) {
    case SCOPE.list:
      return seenCustomers(call);
    case SCOPE.sales:
      return buyers(call, fields);
    case SCOPE.starred:
      return profilesOf(world).filter(({ id }) => starsOf(world, session.staff.staffId).has(id));
    case SCOPE.received:
      // The filter has already removed customers without a handover, so the `?.` in the two tests
      // only satisfies the types.
      return passing(seenCustomers(call).filter(handover), [
        within("joinDateStart", "joinDateEnd", (one) => handover(one)?.day),
        is("operatorId", (one) => handover(one)?.operatorId),
      ]);
    default:
      throw new Malformed("scope: unknown");
  }
}

function ownedBy(call: Call, fields: Fields): Test<Profile> {
  const [depId, staffId] = [chosenId(fields, "belongDepId"), chosenId(fields, "belongStaffId")];
  // Without this exit `whoseOf` would be asked with two empty choices, and an unfiltered query
  // would get an owner test. Scopes that reach beyond the caller's own customers could then lose
  // rows.
  if (depId === undefined && staffId === undefined) return undefined;
  const whose = whoseOf(call, { depId, staffId });
  return (one) => whose.has(one.staffId);
}

/** Every customer that a query finds, for its pages and for assigning all of them at once. */
export const findCustomers = (call: Call, fields: Fields): Profile[] =>
  passing(inScope(call, fields), [
    ownedBy(call, fields),
    ...customerTests(call.world, fields),
    ...filtersOf<Profile>(fields).assigned(({ id }) =>
      workOf(call.world).assigned.customers.get(id),
    ),
  ]);

function customerList(call: Call) {
  const { world, session } = call;
  const fields = jsonParam(call);
  // The keys are the values of `orderBy` that this list knows. Sorting has to come before
  // `pageOf`, or the order would hold just within a page.
  const found = sorted(findCustomers(call, fields), fields, {
    formal_date: (one) => one.customer.since,
    device_num: (one) => one.deviceNum,
    clerk_num: (one) => one.clerkNum,
  });
  // The supplier figures are derived from the id, so they stay the same from call to call: 40003
  // gives level 3 and the ratios 0.5 and 0.1. Customers who aren't wholesalers don't have these
  // fields at all.
  return pageOf(found, fields, (one) => ({
    ...customerRow(world, one),
    // Only the list of assignments doesn't show the city, so its names keep it.
    ...(fields.assignInfo !== true && { name: nameWithoutCity(one) }),
    city: one.city,
    isCollected: starsOf(world, session.staff.staffId).has(one.id),
    lastServeDate: one.lastService && dateTimeOf(one.lastService.at),
    revenueLevel: one.revenueLevel,
    receiptActiveLevel: one.receiptActiveLevel,
    clerkNum: one.clerkNum,
    owingGoods: one.owingGoods,
    ...(one.isWholesale && {
      supplierLevel: one.id % 4,
      companySupplierRatio: (one.id % 7) / 10,
      electronSupplierRatio: (one.id % 3) / 10,
    }),
    assignInfo: assignInfoOf(world, fields, workOf(world).assigned.customers.get(one.id)),
  }));
}

/**
 * `keyName` is the first field that contains the keyword. The newer contract says `pageNum` and
 * `count` where the older one says `pageNo` and `total`.
 */
function quickSearch(call: Call) {
  const keyword = String(call.body.searchToken ?? "").toLowerCase();
  const found = seenCustomers(call).flatMap(
    ({ id, customer: { name, mobile }, sn, detailAddress }) => {
      // The order of these fields is the order of precedence for `keyName`: a keyword found in
      // both the mobile number and the address reports "mobile". Both sides are in lower case, so
      // case doesn't matter.
      const searched = { name, mobile, sn, address: detailAddress };
      const match = Object.entries(searched).find(([, value]) =>
        value.toLowerCase().includes(keyword),
      );
      return match ? [{ id, customerIdText: String(id), ...searched, keyName: match[0] }] : [];
    },
  );
  // `pageNum` must be taken out first, since it is the default for `pageNo`. If a request has
  // both, `pageNo` wins.
  const { pageNum, pageNo = pageNum, pageSize } = call.body;
  return { ...pageOf(found, { pageNo, pageSize }), count: found.length };
}

/**
 * `change` is the name of the set's method to call, so one body makes both handlers. Setting a
 * star twice or removing a missing one changes nothing and still succeeds.
 */
const star = (change: "add" | "delete") => (call: Call) => {
  const fields = jsonParam(call);
  if (fields.bizType !== 1) throw new Malformed("bizType: 1 expected");
  const customer = findCustomer(call.world, chosenId(fields, "bizId") ?? "");
  if (!customer) throw new Refusal("客户不存在");
  // The star goes into the caller's own set, under the found customer's id, which is the value
  // that the lists look up with `has`.
  starsOf(call.world, call.session.staff.staffId)[change](customer.customerId);
  return null;
};

/**
 * Searches all profiles for the exact serial number. An unknown one is a normal answer, null, and
 * not a refusal.
 */
function customerBySn(call: Call) {
  const sn = text(jsonParam(call), "sn");
  const found = profilesOf(call.world).find((one) => one.sn === sn);
  return found ? { id: found.id, name: found.customer.name } : null;
}

export const customerLists: Handlers = {
  "tq-brivo-customer-list": customerList,
  "/api/workphone/customer/list": quickSearch,
  "tq-brivo-interaction-collect": star("add"),
  "tq-brivo-interaction-cancelCollect": star("delete"),
  "tq-brivo-customer-getFormalUserBySn": customerBySn,
};
