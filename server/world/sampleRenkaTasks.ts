import { DAY, dateTimeOf, dayOf } from "../businessTime";
import type { Fields } from "../call";
import { isTaken } from "./bindings";
import { buyersOf, type Contact } from "./contacts";
import { customersOf } from "./customers";
import { pick } from "./pick";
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

function revisits(sample: World, staffId: number): RenkaTask[] {
  const buyers = buyersOf(sample, staffId);
  const stranger = customersOf(sample, staffId).find((one) => !isTaken(sample, one));
  const daysAgo = (days: number) => dayOf(sample.now() - days * DAY);
  const stage = (day: number, sale_no?: string) => ({ sale_date: daysAgo(day), sale_no, day });
  const dormant = (days: number, billCount: number, pieces: number, amount: number) => ({
    kind: "dormant_activation",
    days_since_last_purchase: days,
    lastPositiveSale: { businessDate: daysAgo(days), billCount, pieces, amount },
  });
  return [
    revisit(pick(buyers, 3), "A类客户回访", { kind: "rank_revisit", tier: "A" }),
    revisit(pick(buyers, 5), "B类客户回访", { kind: "rank_revisit", tier: "B" }),
    revisit(pick(buyers, 6), "拿货后回访", {
      kind: "post_sale_revisit",
      order_stages: [stage(3, "XS1082"), stage(3), stage(14, "XS0967")],
    }),
    revisit(pick(buyers, 24), "沉睡客户激活", dormant(46, 1, 120, 3456.5)),
    revisit(undefined, "沉睡客户激活", {
      ...dormant(92, 3, 1200, 42_345.67),
      customer_name: stranger?.name,
    }),
  ];
}

function newCustomers(sample: World, staffId: number): RenkaTask[] {
  const buyers = buyersOf(sample, staffId);
  const newest = buyers.filter(({ addedAt }) => sample.now() - addedAt < 30 * DAY).slice(0, 2);
  return newest.map(({ wxContactId, addedAt }, n) => {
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
