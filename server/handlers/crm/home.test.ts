/*
 * Holds the home figures against the screens behind them: customer counts against the `total` of
 * the matching lists, and the two performance panels against their full tables. Requests pass
 * through the gateway as a given phone, so both sides of a comparison are answered for the same
 * person. The tests share one backend, and `today` is taken from its clock at load.
 */
import { expect, test } from "vitest";
import { createBackend } from "../../backend";
import { dayOf } from "../../businessTime";
import type { Fields } from "../../call";
import { gatewayCaller } from "../../gatewayCaller";
import { monthOf } from "../../world/crm/goals";
import { sumOf } from "../../world/crm/select";
import { PHONES } from "../../world/sessions";

const backend = createBackend();
const today = dayOf(backend.world.now());

test.each([PHONES.first, PHONES.seller, PHONES.boss])(
  "on %s the customer counts equal the lists that they open",
  async (phoneSn) => {
    const ask = gatewayCaller(backend, phoneSn);
    const total = async (method: string, fields?: Fields) => (await ask(method, fields)).total;
    // `toMatchObject` ignores further fields of the answer, so `overdueNum` goes unchecked here.
    expect(await ask("customer-stat-getFormalUserCountStat")).toMatchObject({
      formalUserNum: await total("customer-list"),
      toServerNum: await total("customer-serve-staffToServeList"),
      toJoinNum: await total("customer-serve-staffToJoinList", {
        serveDateStart: today,
        serveDateEnd: today,
      }),
    });
  },
);

test.each([
  ["depPerformanceSimpleStat", "depPerfDetStat"],
  ["staffPerformanceSimpleStat", "staffPerfDetStat"],
])("the panel %s agrees with its full screen", async (panel, screen) => {
  const { start, end } = monthOf(today);
  const month = { receivePaymentTimeBegin: start, receivePaymentTimeEnd: end };
  const sum = async (method: string, field: string) => {
    const ask = gatewayCaller(backend, PHONES.boss)<{ rows: Fields[] }>;
    const { rows } = await ask(`performance-stat-${method}`, month);
    return sumOf(rows, (row) => Number(row[field]));
  };
  // Panel and screen name the same figure differently, and comparing sums leaves the order of
  // their rows out of it.
  expect(await sum(panel, "monthPerformance")).toBe(await sum(screen, "performance"));
  expect(await sum(panel, "monthTarget")).toBe(await sum(screen, "target"));
});
