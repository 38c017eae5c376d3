import { DAY, dayOf, dayStart } from "../businessTime";
import type { Customer } from "./customers";
import { staffOf } from "./people";
import { billsOf } from "./sales";
import type { World } from "./world";

/** The company's two stalls. Each keeps its own accounts with the customers. */
export const SHOPS = [
  { shopId: 5001, name: "东门档口" },
  { shopId: 5002, name: "西城档口" },
] as const;

export type Shop = (typeof SHOPS)[number];

/** A line of a customer's account. */
export interface Entry {
  at: number;
  shop: Shop;
  kind: "期初欠款" | "销售" | "回款";
  /** What it adds to the debt: below 0 for a payment. */
  fen: number;
}

/** Debts carried over from earlier books, by the customer's name. */
const BROUGHT_ALONG = new Map([
  ["深圳艾米外贸", 12_680_050],
  ["杭州樱桃直播间", 5_230_000],
]);

export function shopOf(world: World, staffId: number): Shop {
  const department = world.departments.find(({ id }) => id === staffOf(world, staffId).depId);
  return SHOPS.find(({ name }) => name === department?.depName) ?? SHOPS[0];
}

/** Every fifth purchase is at the other stall. */
function salesEntries(world: World, customer: Customer, home: Shop): Entry[] {
  const away = SHOPS.find((shop) => shop !== home) ?? home;
  return billsOf(world, customer).map(({ at, amount }, n) => ({
    at,
    shop: n % 5 === 4 ? away : home,
    kind: "销售",
    fen: amount * 100,
  }));
}

function firstOfNextMonth(at: number): number {
  const firstOf = (day: number) => dayStart(`${dayOf(day).slice(0, 7)}-01`);
  return firstOf(firstOf(at) + 32 * DAY);
}

/**
 * Some customers pay monthly in round sums, some on the next day (the first time a few fen short),
 * and most after some months.
 */
function paymentFor({ at, fen, shop }: Entry, n: number, { customerId }: Customer): Entry {
  const paid = (when: number, sum: number): Entry => ({ at: when, shop, kind: "回款", fen: -sum });
  if (customerId % 5 === 0) return paid(firstOfNextMonth(at), Math.ceil(fen / 5000) * 5000);
  if (customerId % 5 === 1) return paid(at + DAY, n === 0 ? fen - 1 - (customerId % 97) : fen);
  return paid(at + (80 + (customerId % 70)) * DAY, fen);
}

/** A customer's account up to now, oldest first. Like the sales, it is derived from the record. */
export function ledgerOf(world: World, customer: Customer): Entry[] {
  const home = shopOf(world, customer.staffId);
  const sales = salesEntries(world, customer, home);
  const entries = [...sales, ...sales.map((sale, n) => paymentFor(sale, n, customer))];
  const fen = BROUGHT_ALONG.get(customer.name);
  if (fen) entries.unshift({ at: customer.since, shop: home, kind: "期初欠款", fen });
  return entries.filter(({ at }) => at <= world.now()).sort((one, other) => one.at - other.at);
}

/** From `start` up to, but not including, `end`. */
export interface Period {
  start: number;
  end: number;
}

const sum = (entries: Entry[]) => entries.reduce((total, { fen }) => total + fen, 0);

/** How a customer stands with one stall, or with both; amounts in fen. */
export function accountOf(world: World, customer: Customer, { start, end }: Period, shop?: Shop) {
  const all = ledgerOf(world, customer).filter((entry) => !shop || entry.shop === shop);
  const entries = all.filter(({ at }) => at >= start && at < end);
  const closing = sum(all.filter(({ at }) => at < end));
  return {
    entries,
    opening: closing - sum(entries),
    closing,
    /** Payments settle the oldest debts first. */
    owedOfPeriod: Math.max(0, Math.min(closing, sum(entries.filter(({ fen }) => fen > 0)))),
    today: sum(all),
    lastPaidAt: all.findLast(({ kind }) => kind === "回款")?.at,
  };
}
