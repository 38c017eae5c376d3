/*
 * Checks that the CRM panels agree with one another: totals equal the sums of their rows,
 * different panels show the same figures, and callers see no more than their share. Requests go
 * through the gateway caller as a given phone, with the period sent along under every name the
 * panels use. Most tests read one shared backend whose clock stands still; those that add records
 * build their own, so that the shared figures do not move. Expected values are mostly taken from
 * another answer, not written down, so the tests hold for whatever data the world is created with.
 */
import { describe, expect, test } from "vitest";
import { createBackend } from "../../backend";
import { DAY, dayStart } from "../../businessTime";
import type { Fields } from "../../call";
import { gatewayCaller } from "../../gatewayCaller";
import { addFollowUp, addOpportunity, addOrder, factsOf } from "../../world/crm/facts";
import { monthOf } from "../../world/crm/goals";
import { sumOf } from "../../world/crm/select";
import { addCustomer } from "../../world/customers";
import { products } from "../../world/dictionaries";
import { pick } from "../../world/pick";
import { deviceOf, PHONES } from "../../world/sessions";
import { createWorld } from "../../world/world";

const TODAY = "2026-05-20";
/**
 * A department outside what the phone "first" may see; the test on access expects no rows for it.
 */
const WEST = 120;

/**
 * The panels read their period from differently named fields, so one range is sent under all three
 * pairs of names.
 */
const during = (start: string, end: string) => ({
  startDate: start,
  endDate: end,
  createdDateBegin: start,
  createdDateEnd: end,
  receivePaymentTimeBegin: start,
  receivePaymentTimeEnd: end,
});

/**
 * A loose type for reading answers. Texts such as staffName also count as numbers for the
 * compiler, so it gives no warning when one is used in a sum.
 */
type Row = Record<string, number> & { perfRuleStats: Row[]; productCustomerStats: Row[] };

/**
 * The clock stands half a day after the start of TODAY, so results do not depend on when the tests
 * run.
 */
const newBackend = () => createBackend(createWorld(() => dayStart(TODAY) + DAY / 2));
/**
 * A field that a row lacks becomes NaN and makes the comparison fail, where a default of 0 could
 * hide a misspelt name.
 */
const total = (rows: Row[], field: string) => sumOf(rows, (row) => Number(row[field]));

/**
 * Binds a phone and a period to two ways of asking, for the whole answer or for its rows. The
 * extra fields are spread last, so a test can replace one of the dates.
 */
function reader(backend: ReturnType<typeof newBackend>, phoneSn: string, period: Fields) {
  const call = gatewayCaller(backend, phoneSn);
  const ask = <Data = Row>(method: string, more?: Fields) =>
    call<Data>(method, { ...period, ...more });
  const rows = async (method: string, more?: Fields) =>
    (await ask<{ rows: Row[] }>(method, more)).rows;
  return { ask, rows };
}

/** The total's method, the rows' method, the rows' nested record, and what must add up. */
const INDICES = [
  ["pref", "depPref", "prefStat", "prefTarget proPerf payPerf sellerNum"],
  ["potential", "depPotential", "potentialStat", "potentialNum selfPotentialNum unReachNum"],
  ["follow", "depFollow", "followStat", "followNum deepFollowNum commentFollowNum unReachNum"],
  ["formal", "depFormal", "formalStat", "formalNum serveNum sellerNum"],
] as const;

/**
 * For tests that only read. Adding a record here would shift the figures of the tests that run
 * after it.
 */
const shared = newBackend();

// The phones differ in what their callers may see, the periods in length and in whether they cross
// a year. The tests below run for each pair.
describe.each([
  ["boss", "today", during(TODAY, TODAY)],
  ["boss", "this year", during("2026-01-01", "2026-12-31")],
  ["first", "a range over New Year", during("2025-11-13", "2026-02-07")],
  ["seller", "this month", during("2026-05-01", "2026-05-31")],
  ["operator", "this month", during("2026-05-01", "2026-05-31")],
] as const)("the phone %s, %s", (phone, _, period) => {
  const { ask, rows } = reader(shared, PHONES[phone], period);

  test.each(INDICES)(
    "%s is the sum of its rows, down every level",
    async (one, many, stat, sums) => {
      // Compares one record with the sum of the rows below it, then does the same for those rows.
      // The figures are mapped from the rows in order, so index n means the same unit in both
      // lists.
      async function expectSum(whole: Row, parentDepId: unknown) {
        const below = await rows(`daily-coreIndex-${many}`, { parentDepId });
        const figures = below.map((row) => row[stat] as unknown as Row);
        for (const field of sums.split(" "))
          expect(total(figures, field), field).toBe(whole[field]);
        for (const [n, row] of below.entries()) {
          // A row with a depId is opened even if it announces no next level; should nothing come
          // back, its own figures would have to be 0. The remaining rows end the descent.
          if (row.depId || row.hasNext) await expectSum(pick(figures, n), row.id);
        }
      }
      await expectSum(await ask(`daily-coreIndex-${one}`), "");
    },
  );

  test("products add up to the last row, and each is the sum of its organisations", async () => {
    const fields = ["newCustomer", "oldCustomer", "shouldRenew", "alreadyRenew"].flatMap((kind) => [
      `${kind}Money`,
      `${kind}Count`,
    ]);
    // These amounts can be fractions, so sums may differ by a rounding error; 6 digits allow less
    // than 0.0000005. If the whole is missing, Number gives NaN and the check fails.
    const expectSum = (parts: Row[], whole?: Row) => {
      for (const field of fields)
        expect(total(parts, field)).toBeCloseTo(Number(whole?.[field]), 6);
    };
    for (const statType of [0, 1]) {
      const found = await rows("daily-findProductLineSaleList", { statType });
      // The last row is the total, so it is the whole here and must stay out of the parts, or
      // everything would count twice.
      expectSum(found.slice(0, -1), found.at(-1));
      for (const row of found.slice(0, -1)) {
        const { statDimensionId } = row;
        expectSum(
          await rows("daily-findOrgProductLineSaleList", { statType, statDimensionId }),
          row,
        );
      }
    }
  });

  test("every panel shows the same performance, opportunities and deals", async () => {
    const { proPerf, payPerf } = await ask("daily-coreIndex-pref");
    expect(total(await rows("daily-coreIndex-staffPref"), "proPerf")).toBe(proPerf);
    expect(await ask("performance-stat-staffHomePagePerfStat")).toMatchObject({ proPerf, payPerf });
    // Both groupings must place each person with performance in exactly one group, so each has to
    // reach the same total. A person lost between two bands, or counted in two, would show here.
    for (const statType of [1, 2]) {
      const found = await rows("daily-findStaffPerfRuleStat", { statType, perfType: 0 });
      const groups = found.flatMap(({ perfRuleStats }) => perfRuleStats);
      expect(total(groups, "totalPerf")).toBe(proPerf);
    }
    // The slice keeps the total's row in a list, the form that the sum helper takes.
    const sales = (await rows("daily-findProductLineSaleList", { statType: 0 })).slice(-1);
    const money = ["newCustomerMoney", "oldCustomerMoney", "alreadyRenewMoney"];
    // The product list gives money in units of 10,000, so 1.5 there stands for 15,000 here. What
    // should be renewed is left out, because it is not yet performance.
    expect(sumOf(money, (field) => total(sales, field)) * 10_000).toBeCloseTo(Number(proPerf));

    const { potentialNum } = await ask("daily-coreIndex-potential");
    const { formalNum } = await ask("daily-coreIndex-formal");
    // Markets and cities split the same deals in two different ways, so both must come back to the
    // totals of the core figures.
    const markets = await rows("daily-marketDynamic-list");
    const cities = (await rows("daily-findCustomerCityStat")).flatMap(
      (one) => one.productCustomerStats,
    );
    expect(total(markets, "newPotentialNum")).toBe(potentialNum);
    expect(total(markets, "newFormalNum")).toBe(formalNum);
    expect(total(cities, "newCustomerNum")).toBe(formalNum);
    expect(total(cities, "totalCustomerNum")).toBe(total(markets, "totalFormalNum"));
  });

  test.each(["seller", "operationalStaff"])(
    "%s opportunities add up by row and by outcome",
    async (kind) => {
      const { rows, sum } = await ask<{ rows: Row[]; sum: Row }>(`stat-${kind}PotentialSimpleStat`);
      // Fields are chosen by the end of their names, so a new count in the answer is checked
      // without a change here, and fields with other endings are left out of the sums.
      for (const field of Object.keys(sum).filter((name) => /(Count|Num)$/.test(name))) {
        expect(total(rows, field), field).toBe(sum[field]);
      }
      // The three outcomes must cover all new opportunities without overlap.
      const outcomes = ["potentialCount", "formalCount", "otherFormalCount"];
      expect(sumOf(outcomes, (field) => total(rows, field))).toBe(sum.newPotentialCount);
    },
  );
});

test("a year is the sum of its months", async () => {
  const figuresOf = async ({ start, end }: { start: string; end: string }) => {
    const { ask } = reader(shared, PHONES.boss, during(start, end));
    const answers = await Promise.all(INDICES.map(([one]) => ask(`daily-coreIndex-${one}`)));
    // The four answers are merged into one record. Names that occur in two of them, such as
    // sellerNum and unReachNum, keep the later value, so they cannot be compared below.
    return Object.assign({}, ...answers) as Row;
  };
  // Counting from 0, n gives 2026-01-01 first and 2026-12-01 last; monthOf turns each into the
  // bounds of its month.
  const firsts = Array.from({ length: 12 }, (_, n) => `2026-${String(n + 1).padStart(2, "0")}-01`);
  const months = await Promise.all(firsts.map(monthOf).map(figuresOf));
  const year = await figuresOf({ start: "2026-01-01", end: "2026-12-31" });
  for (const field of [
    "prefTarget",
    "proPerf",
    "payPerf",
    "potentialNum",
    "followNum",
    "formalNum",
  ]) {
    // Without this check, a year of 0 would equal twelve empty months and prove nothing.
    expect(year[field]).toBeGreaterThan(0);
    expect(total(months, field), field).toBe(year[field]);
  }
});

test("new records show at once for those who may see them, and for nobody else", async () => {
  const backend = newBackend();
  const { world } = backend;
  const { staffId } = deviceOf(world, PHONES.seller);
  // The order of these six figures is the order of the expected gains at the end of the test.
  async function figures(phoneSn: string) {
    const { ask, rows } = reader(backend, phoneSn, during(TODAY, TODAY));
    return [
      (await ask("daily-coreIndex-pref")).proPerf,
      (await ask("daily-coreIndex-potential")).potentialNum,
      (await ask("daily-coreIndex-follow")).followNum,
      (await ask("daily-coreIndex-formal")).formalNum,
      total(await rows("stat-sellerPotentialSimpleStat"), "newPotentialCount"),
      total(await rows("customer-recommend-recommendProdStat"), "notFormalNum"),
    ].map(Number);
  }
  // The first three phones may see the seller's records, the last one may not; the expected gains
  // follow this order.
  const phones = [PHONES.seller, PHONES.first, PHONES.boss, PHONES.secondSeller];
  // Must be read before the records are added, since the world already holds data and only the
  // difference is known.
  const before = await Promise.all(phones.map(figures));

  const { customerId } = addCustomer(world, { staffId, name: "新店" });
  addOrder(world, { staffId, customerId, amount: 1234 });
  addOpportunity(world, { staffId });
  // Two opportunities are added but the expected gain is 1, so this void one must stay out of both
  // opportunity counts.
  addOpportunity(world, { staffId, outcome: "void" });
  addFollowUp(world, { staffId, customerId });
  const product = pick(products, 0);
  factsOf(world).recommended.push({ customerId, day: TODAY, product, isBought: false });

  const after = await Promise.all(phones.map(figures));
  // Subtracts figure m of phone n before from the same figure after: if performance went from 5000
  // to 6234, the gain is 1234.
  const gains = after.map((now, n) => now.map((one, m) => one - pick(pick(before, n), m)));
  const seen = [1234, 1, 1, 1, 1, 1];
  expect(gains).toEqual([seen, seen, seen, [0, 0, 0, 0, 0, 0]]);
});

test("the boss gets a row with his first record", async () => {
  const backend = newBackend();
  const { staffId } = deviceOf(backend.world, PHONES.boss);
  const { rows } = reader(backend, PHONES.boss, during(TODAY, TODAY));
  // Asks anew each time it is called, so the second reading sees the follow-up added in between.
  const hisRow = async () =>
    (await rows("daily-coreIndex-depFollow")).find(({ id }) => id === staffId);
  expect(await hisRow()).toBeUndefined();
  addFollowUp(backend.world, { staffId });
  expect(await hisRow()).toMatchObject({ followStat: { followNum: 1 } });
});

test("asking for another department or person shows no more than the caller may see", async () => {
  const { world } = shared;
  const { ask, rows } = reader(shared, PHONES.first, during("2026-01-01", TODAY));
  const bossId = deviceOf(world, PHONES.boss).staffId;
  const sales = (more: Fields) => rows("daily-findProductLineSaleList", { statType: 0, ...more });
  // The three panels limit the caller differently: a foreign department gives no rows, a foreign
  // person in the sales list is treated like no choice of person, and a staff card is refused.
  expect(await rows("daily-coreIndex-depFormal", { parentDepId: WEST })).toEqual([]);
  expect(await sales({ staffId: bossId })).toEqual(await sales({ staffId: "" }));
  await expect(ask("performance-stat-staffCardPerfStat", { staffId: bossId })).rejects.toThrow(
    "无权",
  );
});

test("a staff card has this month's figures, and no rates without a target", async () => {
  const { ask, rows } = reader(shared, PHONES.first, during("2026-05-01", "2026-05-31"));
  const people = await rows("daily-coreIndex-staffPref");
  // The card keeps to the current month whatever it is asked, so the list must be read for May
  // 2026, the month of TODAY, for the two to agree.
  for (const { staffId, staffName, prefTarget, proPerf, proPerfCompleteRate } of people) {
    const card = await ask("performance-stat-staffCardPerfStat", { staffId });
    expect(card).toMatchObject({
      staffName,
      monthTarget: prefTarget,
      proPerf,
      proPerfCompleteRate,
    });
  }
  // Also fails if nobody is without a target, since the missing person would give undefined
  // instead of the slash.
  expect(people.find(({ prefTarget }) => prefTarget === 0)?.proPerfCompleteRate).toBe("/");
});

test("the month's open opportunities are those of all states plus those without contact", async () => {
  const call = gatewayCaller(shared, PHONES.seller);
  const open = await call<Row & { states: Row[] }>("stat-sellerPotentialOverview");
  expect(open.potentialNum).toBeGreaterThan(0);
  // The states leave out opportunities without contact, so adding noContactNum counts each open
  // one once.
  expect(total(open.states, "potentialNum") + Number(open.noContactNum)).toBe(open.potentialNum);
});

test("markets fill more than two pages, and a city has only its own", async () => {
  const { ask, rows } = reader(shared, PHONES.first, during(TODAY, TODAY));
  expect((await rows("daily-marketDynamic-list")).length).toBeGreaterThan(40);
  const ofCity = await rows("daily-marketDynamic-list", { cityId: "3301" });
  expect(ofCity.map(({ cityName }) => cityName)).toEqual(["杭州", "杭州"]);
  // The start stays at TODAY, so this end lies a day before it, and such a range must be refused.
  await expect(ask("daily-marketDynamic-list", { endDate: "2026-05-19" })).rejects.toThrow("400");
});
