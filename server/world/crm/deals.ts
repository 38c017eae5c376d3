/*
 * Turns a customer record into the deal that the statistics count, and counts a selection's new
 * customers as wholesale or retail. Nothing is stored: `dealsOf` computes the deals from
 * `world.customers` on each call, and the attributes that the record lacks follow from the
 * customer id, so they stay the same between calls.
 */
import { dayOf } from "../../businessTime";
import type { Customer } from "../customers";
import { bizTypes, markets, sources } from "../dictionaries";
import { pick } from "../pick";
import type { World } from "../world";
import type { Deal } from "./records";
import { type Selection, select } from "./select";

const MARKETS = markets();
const WHOLESALE = 1;

export const marketIn = (cityId: number, n: number): number =>
  pick(MARKETS[cityId] ?? [], n).codeValue;

/** Derived from the customer's record, so an added or handed-over customer counts at once. */
export function dealOf(customer: Customer): Deal {
  const n = customer.customerId;
  // Customer 8 gives 8 % 5 = 3 and is wholesale at once; customer 7 gives 2 and takes its type
  // from the dictionary.
  const bizTypeId = n % 5 > 2 ? WHOLESALE : pick(bizTypes, n).codeValue;
  return {
    customer,
    day: dayOf(customer.since),
    staffId: customer.staffId,
    isWholesale: bizTypeId === WHOLESALE,
    replacedCompetitor: n % 3 === 0,
    marketId: marketIn(customer.cityId, Math.floor(n / 7)),
    bizTypeId,
    sourceId: pick(sources, Math.floor(n / 5)).codeValue,
  };
}

export const dealsOf = (world: World): Deal[] => world.customers.map(dealOf);

export function newCustomersOf(world: World, selection: Selection) {
  const deals = select(dealsOf(world), selection);
  const wholesaleNewCustomerNum = deals.filter(({ isWholesale }) => isWholesale).length;
  return { wholesaleNewCustomerNum, retailNewCustomerNum: deals.length - wholesaleNewCustomerNum };
}
