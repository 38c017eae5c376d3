/*
 * Checks that the sample ledger agrees with the sales totals and that the first phone's staff
 * member has varied enough debtors. Each test builds its own world with a fixed clock, so that
 * figures computed one after the other refer to the same moment.
 */
import { expect, test } from "vitest";
import { dayStart } from "../businessTime";
import { customersOf } from "./customers";
import { accountOf, ledgerOf, SHOPS } from "./ledger";
import { salesOf } from "./sales";
import { deviceOf, PHONES } from "./sessions";
import { createWorld } from "./world";

test("a customer's dated sales vary in amount, and add up to the customer's totals", () => {
  const now = Date.now();
  const world = createWorld(() => now);
  for (const customer of world.customers) {
    const sales = ledgerOf(world, customer).filter(({ kind }) => kind === "销售");
    // The ledger counts in fen, the totals in yuan, hence the division by 100. `at(-1)` expects
    // the ledger to run from oldest to newest; without sales the last order is null.
    expect(salesOf(world, customer)).toMatchObject({
      totalOrderCount: sales.length,
      totalAmount: sales.reduce((sum, { fen }) => sum + fen, 0) / 100,
      lastOrderAt: sales.at(-1)?.at ?? null,
    });
    // More than two different amounts are asked for, which a customer with few sales may not have.
    if (sales.length > 5) expect(new Set(sales.map(({ fen }) => fen)).size).toBeGreaterThan(2);
  }
});

// Each period is the whole month before today's. The first case crosses into another year, and the
// second starts from a 31st, a day that February lacks.
test.each([
  ["2027-01-01", "2026-12-01", "2027-01-01"],
  ["2027-03-31", "2027-02-01", "2027-03-01"],
])("on %s the first phone has more than a page of debtors of every kind", (today, start, end) => {
  const world = createWorld(() => dayStart(today));
  const period = { start: dayStart(start), end: dayStart(end) };
  const debtors = customersOf(world, deviceOf(world, PHONES.first).staffId)
    .map((customer) => ({ ...customer, ...accountOf(world, customer, period, SHOPS[0]) }))
    .filter(({ closing }) => closing > 0);
  expect(debtors.length).toBeGreaterThan(30);
  // Somebody who owed money at the end of the period may owe nothing today. A zero left in would
  // satisfy the check for a debt below 100 fen, or one yuan, without any such debt. The upper
  // check asks for more than 100,000 yuan.
  const fen = debtors.map((debtor) => debtor.today).filter((owed) => owed > 0);
  expect(Math.min(...fen)).toBeLessThan(100);
  expect(Math.max(...fen)).toBeGreaterThan(100 * 100_000);
  expect(debtors.some(({ mobile }) => !/\d{7}/.test(mobile))).toBe(true);
});
