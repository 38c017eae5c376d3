import { DAY, daysBetween } from "../businessTime";
import { scatter } from "./crm/sampleDays";
import type { Customer } from "./customers";
import type { World } from "./world";

/** One purchase of a customer's. */
export interface Bill {
  at: number;
  pieces: number;
  amount: number;
}

/**
 * Everything that a customer has bought, oldest first. It is derived from the customer's record, so
 * it needs no state, and every figure about sales is computed from it.
 */
export function billsOf(world: World, { customerId, since }: Customer): Bill[] {
  const days = daysBetween(since, world.now());
  if (days < 1) return [];
  // Each customer buys at regular intervals, but every fifth has stayed away lately.
  const rhythm = 9 + (customerId % 23);
  const missed = customerId % 5 === 0 ? rhythm + 9 : 0;
  const idle = missed + 1 + ((customerId * 17) % rhythm);
  const count = Math.ceil(days / rhythm);
  const last = since + (days - Math.min(days, idle)) * DAY;
  const step = (last - since) / count;

  const usual = 4 + ((customerId * 379) % 23);
  const price = 32 + (customerId % 29) + (customerId % 4 === 0 ? 0.5 : 0);
  return Array.from({ length: count }, (_, n) => {
    const pieces = 5 * Math.ceil((usual * (50 + (scatter(customerId + n, 6) % 100))) / 100);
    return { at: Math.round(last - (count - 1 - n) * step), pieces, amount: pieces * price };
  });
}

export interface Sales {
  totalOrderCount: number;
  totalAmount: number;
  /** Null for a shop that has bought nothing yet. */
  avgAmount: number | null;
  lastOrderAt: number | null;
}

export function salesOf(world: World, customer: Customer): Sales {
  const bills = billsOf(world, customer);
  const totalAmount = bills.reduce((sum, { amount }) => sum + amount, 0);
  return {
    totalOrderCount: bills.length,
    totalAmount,
    avgAmount: bills.length > 0 ? Number((totalAmount / bills.length).toFixed(2)) : null,
    lastOrderAt: bills.at(-1)?.at ?? null,
  };
}
