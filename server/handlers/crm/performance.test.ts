/*
 * Tests that the performance screens agree with one another: departments with their parts, people
 * with their composition and records, full tables with their panels. These checks run for today
 * and for a range in last year, against one shared backend and as the boss. Two more tests cover
 * the comparison with last year and the filters on staff. The test that adds orders creates its
 * own backend, so its orders don't reach the shared one.
 */
import { describe, expect, test } from "vitest";
import { createBackend } from "../../backend";
import { dayOf } from "../../businessTime";
import { gatewayCaller } from "../../gatewayCaller";
import { addOrder } from "../../world/crm/facts";
import { sumOf } from "../../world/crm/select";
import { PHONES } from "../../world/sessions";

type Row = Record<string, number>;
interface Page {
  rows: Row[];
  total: number;
  sum: Row;
}

const backend = createBackend();
const today = dayOf(backend.world.now());
const year = Number(today.slice(0, 4));
const ask = gatewayCaller(backend, PHONES.boss);
const stat = <Data = Page>(method: string, fields: object) =>
  ask<Data>(`performance-stat-${method}`, { ...fields });
const paid = (start: string, end: string) => ({
  receivePaymentTimeBegin: start,
  receivePaymentTimeEnd: end,
});
/**
 * A missing field makes the sum NaN instead of quietly counting as 0, so a misspelt name can't
 * pass for a real figure.
 */
const sum = (rows: Row[], field: string) => sumOf(rows, (row) => row[field] ?? Number.NaN);

const FIGURES = [
  "target",
  "proPerformance",
  "performance",
  "payPerformance",
  "wholesaleNewCustomerNum",
  "retailNewCustomerNum",
];

// The second range starts and ends in the middle of a month, so it also covers partial months.
describe.each([
  [today, today],
  [`${year - 1}-03-10`, `${year - 1}-09-20`],
])("from %s to %s", (start, end) => {
  const period = paid(start, end);

  test("a department is the sum of its sub-departments, and of its staff", async () => {
    const departments = (await stat("depPerfDetStat", period)).rows;
    // The loop pushes sub-departments onto the array it walks. `for...of` reaches the added rows
    // too, so the check goes down the whole tree.
    for (const department of departments) {
      const query = { ...period, depId: department.depId };
      // The staff list is checked for each department, the list of sub-departments only where
      // `isNext` says that there are some.
      const lists = [(await stat("staffPerfDetStat", query)).rows];
      if (department.isNext) {
        const { rows } = await stat("depPerfDetStat", query);
        lists.push(rows);
        departments.push(...rows);
      }
      for (const rows of lists) {
        expect(FIGURES.map((field) => sum(rows, field))).toEqual(
          FIGURES.map((field) => department[field]),
        );
      }
    }
    // Guards against figures that agree merely because all are 0. Sub-departments are in the array
    // beside their parents, so the sum counts some money repeatedly and means nothing beyond being
    // positive.
    expect(sum(departments, "performance")).toBeGreaterThan(0);
  });

  test("a person's row equals the sum of their composition, and of their records", async () => {
    for (const row of (await stat("staffPerfDetStat", period)).rows) {
      const { staffId } = row;
      const composition = await stat<Row & { performanceClassList: Row[] }>(
        "staffPerformanceConsistStat",
        { ...period, staffId },
      );
      expect(sum(composition.performanceClassList, "performance")).toBe(row.performance);
      expect(composition.wholesaleNewCustomerNum).toBe(row.wholesaleNewCustomerNum);
      // Pairs the date by which records are selected with the figure that they must add up to. The
      // name becomes two fields of the query, such as `proDateBegin` and `proDateEnd`.
      for (const [range, field] of [
        ["receivePaymentTime", "performance"],
        ["proDate", "proPerformance"],
        ["competeDate", "payPerformance"],
      ] as const) {
        const query = { staffId, [`${range}Begin`]: start, [`${range}End`]: end };
        expect((await stat("staffPerformanceDetailStat", query)).sum.totalSum).toBe(row[field]);
      }
    }
  });

  test("the full tables of opportunities have the same totals as their panels", async () => {
    const created = { createdDateBegin: start, createdDateEnd: end };
    for (const kind of ["seller", "operationalStaff"]) {
      const panel = await ask<Page>(`stat-${kind}PotentialSimpleStat`, created);
      // The full table's sum may hold more fields than the panel's, but those they share must be
      // equal.
      expect((await ask<Page>(`stat-${kind}PotentialStat`, created)).sum).toMatchObject(panel.sum);
    }
  });
});

test("changes compare with the same days of last year, and the last row is the total", async () => {
  // `addOrder` changes the world, which would shift the figures of the other tests on the shared
  // backend.
  const own = createBackend();
  const { staffId, customerId } = own.world.customers[0] ?? { staffId: 0, customerId: 0 };
  const changes = async () => {
    const query = { ...paid("2010-05-01", "2010-05-31"), staffId, isPersonal: true };
    const { rows } = await gatewayCaller(own, PHONES.boss)<Page>(
      "performance-stat-staffPerfIncreaseStat",
      query,
    );
    return rows.map((row) => [row.staffId, row.performance]);
  };
  addOrder(own.world, { staffId, customerId, amount: 700, day: "2010-05-02" });
  // Last year's days hold no performance yet, so there is nothing to divide by and the change is
  // "-". The total row has no `staffId`, hence undefined.
  expect(await changes()).toEqual([
    [staffId, "-"],
    [undefined, "-"],
  ]);
  // Falls on the last day of last year's range, which must be included. From 800 to 700 is -100 /
  // 800, or -12.5%; with one person listed, the total shows the same.
  addOrder(own.world, { staffId, customerId, amount: 800, day: "2009-05-31" });
  expect(await changes()).toEqual([
    [staffId, "-12.5%"],
    [undefined, "-12.5%"],
  ]);
});

test("staff are filtered by employment and by role, and a seller sees only themselves", async () => {
  const ids = async (fields: object, caller = ask) => {
    const { rows } = await caller<Page>("performance-stat-staffPerfDetStat", {
      ...paid(today, today),
      ...fields,
    });
    return rows.map(({ staffId }) => staffId);
  };
  const left = backend.world.staff.filter(({ hasLeft }) => hasLeft).map(({ staffId }) => staffId);
  const all = await ids({ staffFlag: 3, isOnlySeller: false, depId: "" });
  // `toEqual` also compares order, so the rows must come in the order of `world.staff`.
  expect(await ids({ staffFlag: 2 })).toEqual(left);
  // Flags 1 and 2 must split the list of flag 3 between them, with nobody missing or in both
  // counts.
  expect(await ids({ staffFlag: 1 })).toHaveLength(all.length - left.length);
  expect((await ids({ isOnlySeller: true })).length).toBeLessThan(all.length);
  expect(await ids({}, gatewayCaller(backend, PHONES.seller))).toHaveLength(1);
});
