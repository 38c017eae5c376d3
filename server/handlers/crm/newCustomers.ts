/*
 * Lists and counts first orders, credited either to their seller or to their operator.
 * `firstOrders` does the selecting for all three calls; the paged lists then filter by sales type,
 * and the daily figures split the rows into wholesale and retail.
 */
import { type Call, type Handlers, jsonParam } from "../../call";
import { dealOf } from "../../world/crm/deals";
import { factsOf } from "../../world/crm/facts";
import { chosenId, chosenPeriod, select, whoseOf } from "../../world/crm/select";
import { staffOf } from "../../world/people";
import { pageOf } from "./listQuery";

const WHOLESALE = 2;
const RETAIL = 3;

/** The first orders behind a 新客数, newest first: a seller's, or those an operator looks after. */
function firstOrders(call: Call, owner: "staffId" | "operatorId") {
  const { world } = call;
  const fields = jsonParam(call);
  const period = chosenPeriod(fields, "proDateBegin", "proDateEnd");
  // `opsStaffId` wins if both ids are given.
  const chosen = chosenId(fields, "opsStaffId") ?? chosenId(fields, "staffId");
  const seen = whoseOf(call);
  const customers = new Map(world.customers.map((one) => [one.customerId, one]));
  return select(factsOf(world).orders, { period })
    .flatMap((order) => {
      const ownerId = order[owner];
      const customer = customers.get(order.customerId);
      // An empty array makes `flatMap` drop the order: it is a later one, has no such owner, or
      // its customer is unknown.
      if (order.kind !== "first" || ownerId === undefined || !customer) return [];
      // In the operator's list, an order also shows to those who have its seller in their scope,
      // even if the operator is outside it.
      const isSeen = seen.has(order.staffId) || seen.has(ownerId);
      // With nobody chosen, `ownerId` is compared with itself and passes.
      if (!isSeen || (chosen ?? ownerId) !== ownerId) return [];
      return {
        id: order.id,
        name: customer.name,
        proDate: order.day,
        // An order in which an operator had a part is a joint one.
        orderType: order.operatorId === undefined ? 0 : 1,
        operateType: 0,
        firstPayedNum: 1,
        staffName: staffOf(world, ownerId).name,
        salesType: dealOf(customer).isWholesale ? WHOLESALE : RETAIL,
      };
    })
    .sort((one, other) => other.proDate.localeCompare(one.proDate) || other.id - one.id);
}

const pageOfOrders = (owner: "staffId" | "operatorId") => (call: Call) => {
  const fields = jsonParam(call);
  const salesType = chosenId(fields, "salesType");
  // Filtered before paging, so `total` and the sum cover all matching orders and not just the
  // page. As a row stands for one first order, the sum is the number of rows.
  const rows = firstOrders(call, owner).filter(
    (one) => salesType === undefined || one.salesType === salesType,
  );
  return { ...pageOf(rows, fields), sum: { firstPayedNum: rows.length } };
};

export const newCustomers: Handlers = {
  "tq-brivo-stat-pageStaffSalesDailyDet": pageOfOrders("staffId"),
  "tq-brivo-stat-pageOpsNewCustomerStat": pageOfOrders("operatorId"),

  "tq-brivo-stat-staffSalesDailyStat"(call) {
    // The presence of the key decides, whatever its value.
    const rows = firstOrders(call, "opsStaffId" in jsonParam(call) ? "operatorId" : "staffId");
    // Retail is the remainder, so both always add up to the total: 7 orders with 3 wholesale leave
    // 4 retail.
    const wholesale = rows.filter(({ salesType }) => salesType === WHOLESALE).length;
    return {
      totalNum: rows.length,
      wholesaleNewCustomerNum: wholesale,
      retailNewCustomerNum: rows.length - wholesale,
    };
  },
};
