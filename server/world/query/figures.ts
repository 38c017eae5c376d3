import { dayOf } from "../../businessTime";
import { type Customer, customersOf } from "../customers";
import { billsOf } from "../sales";
import type { World } from "../world";

export interface Order {
  customer: Customer;
  /** "YYYY-MM" */
  month: string;
  amount: number;
}

/** The orders of the employee's own customers; for staff without any, all of the company's. */
export function ordersInScope(world: World, staffId: number): Order[] {
  const own = customersOf(world, staffId);
  return (own.length > 0 ? own : world.customers).flatMap((customer) =>
    billsOf(world, customer).map(({ at, amount }) => ({
      customer,
      month: dayOf(at).slice(0, 7),
      amount,
    })),
  );
}

/** The month `months` before the current one, as "YYYY-MM". */
export function monthBefore(world: World, months: number): string {
  const first = new Date(`${dayOf(world.now()).slice(0, 7)}-01T00:00:00Z`);
  first.setUTCMonth(first.getUTCMonth() - months);
  return first.toISOString().slice(0, 7);
}

export const inMonth = (orders: Order[], month: string) =>
  orders.filter((order) => order.month === month);

export const amountOf = (orders: Order[]) => orders.reduce((sum, { amount }) => sum + amount, 0);

export const buyersOf = (orders: Order[]) => new Set(orders.map(({ customer }) => customer)).size;

/** The orders in groups by name, the group with the largest amount first. */
export function ranked(orders: Order[], nameOf: (customer: Customer) => string) {
  const names = [...new Set(orders.map(({ customer }) => nameOf(customer)))];
  return names
    .map((name) => {
      const own = orders.filter(({ customer }) => nameOf(customer) === name);
      return { name, orders: own, amount: amountOf(own) };
    })
    .sort((one, other) => other.amount - one.amount);
}

export const yuan = (amount: number) => `¥${Math.round(amount).toLocaleString("en-US")}`;

export const share = (part: number, whole: number) => (whole > 0 ? part / whole : 0);

export const percent = (ratio: number) => `${Math.round(ratio * 100)}%`;
