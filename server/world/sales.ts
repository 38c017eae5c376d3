import { DAY, daysBetween } from "../businessTime";
import type { Customer } from "./customers";
import type { World } from "./world";

export interface Sales {
  totalOrderCount: number;
  totalAmount: number;
  /** Null for a shop that has bought nothing yet. */
  avgAmount: number | null;
  lastOrderAt: number | null;
}

/** What a customer has bought since it came. It follows from the record, so it needs no state. */
export function salesOf(world: World, { customerId, since }: Customer): Sales {
  const days = daysBetween(since, world.now());
  if (days < 1) return { totalOrderCount: 0, totalAmount: 0, avgAmount: null, lastOrderAt: null };
  // Everybody comes every so many days, but every fifth has missed the last times.
  const rhythm = 9 + (customerId % 23);
  const missed = customerId % 5 === 0 ? rhythm + 9 : 0;
  const idle = missed + 1 + ((customerId * 17) % rhythm);
  const totalOrderCount = Math.ceil(days / rhythm);
  const avgAmount = 680 + ((customerId * 379) % 5200) + (customerId % 4 === 0 ? 0.5 : 0);
  const lastOrderDay = days - Math.min(days, idle);
  return {
    totalOrderCount,
    totalAmount: totalOrderCount * avgAmount,
    avgAmount,
    lastOrderAt: since + lastOrderDay * DAY,
  };
}
