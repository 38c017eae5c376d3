/*
 * Makes the tasks that are marked as Renka's only: visits to earlier buyers, profiles of new
 * customers and a purchase order from a chat. renkaTasks runs the three makers for one staff
 * member and joins their results. Friends, dates and sales come from the world, while tiers, sale
 * numbers and summaries are fixed. The orders must be in the chats before, because ordersOf looks
 * them up there.
 */
import { DAY, dateTimeOf, dayOf, daysBetween } from "../businessTime";
import type { Fields } from "../call";
import { boundCustomers, isTaken } from "./bindings";
import { buyersOf, type Contact } from "./contacts";
import { type Customer, customersOf } from "./customers";
import { pick } from "./pick";
import { billsOf } from "./sales";
import { idleDays, isDue, lastOrderOf } from "./sampleFriends";
import { ordersOf } from "./sampleOrders";
import type { NewTask } from "./tasks";
import type { World } from "./world";

type RenkaTask = Omit<NewTask, "staffId">;

const revisit = (friend: Contact | undefined, subType: string, bizData: Fields): RenkaTask => ({
  taskType: "customer_service_followup",
  subType,
  wxContactId: friend?.wxContactId,
  card: { bizData },
});

/** How long a shop has been dormant, and its last purchase, on `billCount` bills. */
function dormancy(sample: World, shop: Customer, billCount: number): Fields {
  // A shop without bills counts as dormant since it became a customer, with a last sale of
  // nothing. The bill count is the caller's and isn't counted here.
  const last = billsOf(sample, shop).at(-1) ?? { at: shop.since, pieces: 0, amount: 0 };
  const { at, pieces, amount } = last;
  return {
    kind: "dormant_activation",
    days_since_last_purchase: daysBetween(at, sample.now()),
    lastPositiveSale: { businessDate: dayOf(at), billCount, pieces, amount },
  };
}

function revisits(sample: World, staffId: number): RenkaTask[] {
  const idle = (friend: Contact) => idleDays(friend, sample);
  const customers = buyersOf(sample, staffId).filter((one) => idle(one) >= 0);
  // The first two visits below take customers 1 and 2 by index, so fewer than three buyers give no
  // visits at all.
  if (customers.length < 3) return [];
  // Sorts a copy, because those two visits use the original order.
  const longestIdle = customers.toSorted((one, other) => idle(other) - idle(one));
  // The longest idle friend who also hasn't ordered in the chat for 20 days.
  const sleeper = longestIdle.find((one) => isDue(20)(one, sample));
  // Searching from the end finds the latest buyer whose order is at least 3 days old: of 40, 12, 5
  // and 1 idle days, the one with 5.
  const recent = longestIdle.findLast((one) => idle(one) >= 3);
  const shops = sleeper ? boundCustomers(sample, sleeper) : [];
  // Shops that no friend is bound to. Their task has no contact, so the card carries the shop's
  // name instead.
  const strangers = customersOf(sample, staffId).filter((one) => !isTaken(sample, one));
  // Day 3 falls on this sale itself, and day 14 gives a date 11 days before it.
  const lastSale = (recent && lastOrderOf(recent, sample)) ?? sample.now();
  /** The day-3 stages are about the last sale, later ones about an earlier sale. */
  const stage = (day: number, sale_no?: string) => ({
    sale_date: dayOf(lastSale - (day - 3) * DAY),
    sale_no,
    day,
  });
  return [
    revisit(customers[1], "A类客户回访", { kind: "rank_revisit", tier: "A" }),
    revisit(customers[2], "B类客户回访", { kind: "rank_revisit", tier: "B" }),
    revisit(recent, "拿货后回访", {
      kind: "post_sale_revisit",
      order_stages: [stage(3, "XS1082"), stage(3), stage(14, "XS0967")],
    }),
    ...shops.slice(0, 1).map((shop) => revisit(sleeper, "沉睡客户激活", dormancy(sample, shop, 1))),
    ...strangers.slice(0, 1).map((shop) =>
      revisit(undefined, "沉睡客户激活", {
        ...dormancy(sample, shop, 3),
        customer_name: shop.name,
      }),
    ),
  ];
}

function newCustomers(sample: World, staffId: number): RenkaTask[] {
  const buyers = buyersOf(sample, staffId);
  // At most two, so that n below is 0 or 1.
  const newest = buyers.filter(({ addedAt }) => sample.now() - addedAt < 30 * DAY).slice(0, 2);
  return newest.map(({ wxContactId, addedAt }, n) => {
    // The two profiles differ in what is known: the first lacks a location, and the second has one
    // but is unsure about its categories.
    const fields = {
      region: { status: "known", value: pick(["湖南 株洲", "广西 南宁"], n) },
      location: n ? { status: "known", value: "步行街临街门面" } : { status: "missing" },
      area: { status: "missing" },
      categories: { status: n ? "unsure" : "known", value: "少淑女装" },
    };
    const profile = { addedAt: dateTimeOf(addedAt), businessDate: dayOf(sample.now()), fields };
    const card = { bizData: { newCustomerProfile: profile } };
    return { taskType: "new_customer_profile", wxContactId, card };
  });
}

const purchases = (sample: World, staffId: number): RenkaTask[] =>
  ordersOf(sample, staffId)
    .slice(-1)
    .map(({ friend, evidence }) => {
      // The words are fixed and fit the 8806 order, the last in ORDERS: four sizes of 12 make 48.
      // Only the time comes from the chat.
      const purchaseSummary = {
        summary: "8806 深蓝直筒裤，28 到 31 码各 12 条，共 48 条。",
        pending: "发哪家物流还没有说。",
        requestedAt: evidence.demands[0]?.requestedAt,
      };
      const bizData = { renkaRequired: true, purchaseOrderEvidence: evidence, purchaseSummary };
      return {
        taskType: "customer_purchase_order",
        wxContactId: friend.wxContactId,
        card: { bizData },
      };
    });

/** One or two of each kind of card that only the Renka profile has. */
export const renkaTasks = (sample: World, staffId: number): RenkaTask[] =>
  [revisits, newCustomers, purchases]
    .flatMap((make) => make(sample, staffId))
    .map((task) => ({ ...task, renkaOnly: true }));
