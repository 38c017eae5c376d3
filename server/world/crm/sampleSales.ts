/*
 * Makes the sample orders, the renewals due and the recommended products from the deals. Each deal
 * starts a customer's history: a first order, add-ons at a steady interval and a renewal due every
 * 180 days. These loops stop before today; a last pass over the current sellers gives today its
 * own add-ons and renewals. `goodsOf` supplies the goods for all of them, and `sell` turns them
 * into orders.
 */
import { customersOf } from "../customers";
import { products } from "../dictionaries";
import { LEVEL, sellers } from "../people";
import { pick } from "../pick";
import type { World } from "../world";
import { dealsOf } from "./deals";
import type { Facts, Order } from "./records";
import { scatter, type WorksOn } from "./sampleDays";

const FIRST_ID = 500_001;
const SUBSCRIPTION_DAYS = 180;
const RENEWAL_CLASS = 4;

type Sales = Pick<Facts, "orders" | "renewalsDue" | "recommended">;
type Buyer = { customerId: number; staffId: number };

export function sampleSales(world: World, days: string[], worksOn: WorksOn): Sales {
  const sales: Sales = { orders: [], renewalsDue: [], recommended: [] };
  const today = days.length - 1;
  const operatorId = world.staff.find(({ level }) => level === LEVEL.operator)?.staffId;

  /** Products by `offset`: 0 is the customer's first, 1 the add-on, 4 and 5 only recommended. */
  const goodsOf = ({ customerId, staffId }: Buyer, place: number, offset: number) => ({
    customerId,
    staffId,
    day: pick(days, place),
    product: pick(products, scatter(customerId, 1) + offset),
    devices: 1 + (scatter(customerId + place, 2) % 3),
    amount: 1800 + (scatter(customerId + place, 3) % 90) * 100,
  });

  function sell(buyer: Buyer, place: number, kind: Order["kind"]) {
    const goods = goodsOf(buyer, place, kind === "addOn" ? 1 : 0);
    // Nothing is sold after the seller has left. A renewal that `fallDue` has listed then stays
    // without an order.
    if (!worksOn(buyer.staffId, goods.day)) return;
    const id = FIRST_ID + sales.orders.length;
    // Payment may follow up to 15 days later. If that lies past the last sample day, `days` has no
    // entry and `payDay` is undefined: not paid yet. Orders of today are paid at once.
    const payDay = days[place + (place === today ? 0 : pick([0, 0, 1, 4, 15], id))];
    sales.orders.push({
      ...goods,
      id,
      kind,
      classId: kind === "renewal" ? RENEWAL_CLASS : 1 + (scatter(id, 4) % 3),
      payDay,
      competeDay: kind === "renewal" ? undefined : payDay,
      operatorId: buyer.customerId % 4 === 3 ? operatorId : undefined,
    });
  }

  // The due record and its order come from `goodsOf` with the same arguments, so product, devices
  // and amount match.
  function fallDue(buyer: Buyer, place: number, isRenewed: boolean) {
    sales.renewalsDue.push(goodsOf(buyer, place, 0));
    if (isRenewed) sell(buyer, place, "renewal");
  }

  for (const { customer, day } of dealsOf(world)) {
    const { customerId } = customer;
    const first = days.indexOf(day);
    // Between 50 and 109 days. Customer 40001 gets 50 + 41 = 91: with a first order at place 100,
    // add-ons follow at 191 and 282, and renewals fall due at 280 and 460, as long as these lie
    // before today.
    const every = 50 + (customerId % 60);
    sell(customer, first, "first");
    for (let place = first + every; place < today; place += every) sell(customer, place, "addOn");
    for (let place = first + SUBSCRIPTION_DAYS; place < today; place += SUBSCRIPTION_DAYS) {
      fallDue(customer, place, scatter(customerId + place, 5) % 4 > 0);
    }
    // Two products for most customers, three when the id is divisible by 3. Offset 0 is the
    // product of the first order and hence the one marked as bought.
    for (const offset of customerId % 3 ? [0, 4] : [0, 4, 5]) {
      const { product } = goodsOf(customer, first, offset);
      sales.recommended.push({ customerId, day, product, isBought: offset === 0 });
    }
  }

  for (const { staffId } of sellers(world).filter(({ hasLeft }) => !hasLeft)) {
    // Either may be undefined when the seller has fewer than two customers, hence the checks. The
    // second customer's renewal stays open when the staff id is divisible by 4.
    const [one, other] = customersOf(world, staffId);
    if (one) sell(one, today, "addOn");
    if (other) fallDue(other, today, staffId % 4 > 0);
  }
  return sales;
}
