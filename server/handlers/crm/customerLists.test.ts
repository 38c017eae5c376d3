/*
 * Checks the lists, filters, stars and batch assignment by calling the backend as a phone would.
 * Expectations are mostly relations between totals, such as fewer than all or the sum of two
 * parts, so they don't depend on the exact amount of sample data. The tests share one backend and
 * the manager's phone, which works because they only read or expect a refusal. The star test does
 * write, so it creates its own backend.
 */
import { expect, test } from "vitest";
import { createBackend } from "../../backend";
import { DAY, dayOf } from "../../businessTime";
import type { Fields } from "../../call";
import { gatewayCaller } from "../../gatewayCaller";
import { workOf } from "../../world/crm/customerWork";
import { addCustomer } from "../../world/customers";
import { deviceOf, PHONES } from "../../world/sessions";

type Page = { total: number; rows: (Fields & { id: number })[] };

const backend = createBackend();
const ask = gatewayCaller(backend, PHONES.first)<Page>;
/**
 * The total counts the rows of all pages, so a filter's effect shows without fetching them.
 */
const total = async (method: string, fields: Fields = {}) => (await ask(method, fields)).total;
const manager = deviceOf(backend.world, PHONES.first).staffId;
const today = dayOf(backend.world.now());
/**
 * The date filters need a day that splits the sample data: some rows have to lie after it and some
 * before it.
 */
const lately = dayOf(backend.world.now() - 14 * DAY);

const OPPORTUNITIES = "potentialUser-list";
const CUSTOMERS = "customer-list";
const SERVED = "customer-serve-staffServeLogList";

test.each<[string, Fields]>([
  [OPPORTUNITIES, { flag: 1, followUserId: manager, assignFlag: 1 }],
  [OPPORTUNITIES, { flag: 1, followUserId: manager, assignFlag: 2 }],
  [CUSTOMERS, { assignFlag: 1 }],
  [CUSTOMERS, { assignFlag: 2 }],
  [CUSTOMERS, { scope: 4 }],
  [CUSTOMERS, { scope: 6 }],
  ["customer-serve-staffToServeList", {}],
  ["customer-serve-staffToJoinList", {}],
  ["customer-serve-list", { serveType: 1 }],
  [SERVED, {}],
])("the manager has more than two pages of %s %o", async (method, fields) => {
  // A page has 20 rows, so more than 40 means that a third page exists.
  expect(await total(method, fields)).toBeGreaterThan(40);
});

/**
 * Each value must match some rows of the sample data but not all of them. The filters are tried
 * one at a time, so `deviceNumMin` 3 and `deviceNumMax` 2 don't contradict each other. The inner
 * objects merely group the fields. Some numbers are written as strings because requests may send
 * either.
 */
const narrowing: Record<string, Fields> = {
  [CUSTOMERS]: {
    ...{
      formalDateStart: lately,
      lastServeDateBegin: lately,
      includeNotServe: true,
      mobile: "3001",
    },
    ...{ belongStaffId: manager, belongDepId: 111, sn: "kh4000", address: "广州", sourceId: 2 },
    ...{ industryId: 1, bizTypeId: 2, cityId: 4401, marketId: 440101, assignStaffId: 880202 },
    ...{ sysTypeBit: 2, devType: 101, excludeSysTypeBit: 1, recommendDevType: "101" },
    ...{ deviceNumMin: "3", deviceNumMax: "2", isActive: 0 },
    ...{ revenueLevels: [1], receiptActiveLevels: [4], owingGoods: "0", formalUserIds: [40001] },
  },
  [OPPORTUNITIES]: {
    ...{ flag: 1, createdDateBegin: lately, createdBy: manager, followDateBegin: lately },
    ...{ includeNotFollow: true, followUserId: manager, sourceId: 1, customerStatusId: 2 },
    ...{ followTagValue: 1, industryId: 1, intention: -1, bizTypeId: 1, cityId: 4401 },
    ...{ market: "东门", mobileExist: 0, wxNumberExist: 0, assignStaffId: 880202 },
  },
  [SERVED]: { serveDateStart: lately, staffId: manager, serveContent: "续费", sysTypeBit: 2 },
};

test.each(Object.entries(narrowing))(
  "each filter of %s narrows the list, and an empty one doesn't",
  async (method, filters) => {
    // The measure is the list without any fields. A new filter has to be compared with that same
    // list.
    const all = await total(method);
    for (const [name, value] of Object.entries(filters)) {
      const found = await total(method, { [name]: value });
      // The name is passed as the message, so a failure tells which filter of the loop is to
      // blame.
      expect(found, name).toBeGreaterThan(0);
      expect(found, name).toBeLessThan(all);
    }
    for (const empty of ["", null]) {
      // All filters are sent empty in one request. The total can stay the same only if none of
      // them takes the empty value for a choice.
      const fields = Object.fromEntries(Object.keys(filters).map((name) => [name, empty]));
      expect(await total(method, fields)).toBe(all);
    }
  },
);

test("查询未跟进 finds open opportunities that nobody has followed up", async () => {
  const { rows } = await ask(OPPORTUNITIES, { flag: 1, includeNotFollow: true });
  // A single row with a date would add a second member to the set. An empty page would fail too,
  // since its set would have no member.
  expect(new Set(rows.map((row) => row.lastFollowDate))).toEqual(new Set([undefined]));
});

test("only the person who set a star sees it, in the list, the detail and 星标客户", async () => {
  const own = createBackend();
  // Creates the sample stars first, so that the new customer gets none.
  workOf(own.world);
  const { staffId } = deviceOf(own.world, PHONES.seller);
  // The seller owns the new customer, so both phones can find it: the seller as its owner, the
  // manager as the superior.
  const id = addCustomer(own.world, { staffId, name: "新店" }).customerId;
  async function shownTo(phoneSn: string) {
    const call = gatewayCaller(own, phoneSn);
    // The filter by id leaves at most the new customer, so the first row is that customer and the
    // total is 1 or 0.
    const list = (scope: number) => call<Page>(CUSTOMERS, { scope, formalUserIds: [id] });
    const detail = await call<Fields>("customer-info", { id });
    return [(await list(1)).rows[0]?.isCollected, detail.isCollected, (await list(6)).total];
  }
  // The id is sent as a string, though the lists return it as a number; the star must be found all
  // the same.
  const press = (method: string) =>
    gatewayCaller(own, PHONES.first)(`interaction-${method}`, { bizType: 1, bizId: String(id) });
  await press("collect");
  expect(await shownTo(PHONES.first)).toEqual([true, true, 1]);
  // Owning the customer isn't enough to see the star that the manager has set.
  expect(await shownTo(PHONES.seller)).toEqual([false, false, 0]);
  await press("cancelCollect");
  expect(await shownTo(PHONES.first)).toEqual([false, false, 0]);
});

test("pages follow the order and never overlap", async () => {
  const order = { orderBy: "clerk_num", orderByDesc: false };
  const pages = await Promise.all([1, 2].map((pageNo) => ask(CUSTOMERS, { ...order, pageNo })));
  const rows = pages.flatMap((one) => one.rows);
  const clerks = rows.map((row) => Number(row.clerkNum));
  // `sort` reorders its array in place, so it gets a copy; otherwise the received order would be
  // compared with itself.
  expect(clerks).toEqual([...clerks].sort((a, b) => a - b));
  // Many customers can have the same clerk number. If such ties fell differently from one request
  // to the next, a customer could appear on both pages and fewer than 40 ids would remain.
  expect(new Set(rows.map(({ id }) => id)).size).toBe(40);
});

// The filter accepts a customer if one recommendation fits. The sum therefore holds only while no
// customer has both a bought and an unbought recommendation of this product; such a customer would
// be counted twice.
test("those who bought a recommended product and those who didn't add up to all", async () => {
  const count = (recommendFormalFlag: unknown) =>
    total(CUSTOMERS, { recommendSysTypeBit: "1", recommendDevType: "101", recommendFormalFlag });
  expect((await count(1)) + (await count(0))).toBe(await count(null));
});

test("the product sales' customers are only those of the chosen amount and person", async () => {
  const sales = {
    scope: 5,
    saleStartDate: "2020-01-01",
    saleEndDate: today,
    statType: 0,
    statDimensionId: 1,
  };
  // Without `detType` the customers of all amounts are joined, and 0 picks the first amount alone.
  const [all, first] = [
    await total(CUSTOMERS, sales),
    await total(CUSTOMERS, { ...sales, detType: 0 }),
  ];
  expect(first).toBeGreaterThan(0);
  expect(first).toBeLessThan(all);
  // The manager's id stands for everybody whose records the manager sees, so it must not narrow
  // the result. The next id has to.
  expect(await total(CUSTOMERS, { ...sales, staffId: manager })).toBe(all);
  expect(await total(CUSTOMERS, { ...sales, staffId: manager + 1 })).toBeLessThan(all);
});

// Each case breaks one rule: the caller's role, a selection that isn't empty, ids that the caller
// may see, and a follower who exists. In the third case 40001 alone would be fine, but the id 1
// must stop the whole batch.
test.each<[string, Fields, string]>([
  [PHONES.seller, { checkAll: 1 }, "只有主管"],
  [PHONES.first, { checkAll: 0, checkedRecordIds: [] }, "请选择"],
  [PHONES.first, { checkAll: 0, checkedRecordIds: [40001, 1] }, "无权分配"],
  [PHONES.first, { checkAll: 1, assignStaffId: 880221 }, "跟进人不存在"],
])("a batch from %s with %o is refused and moves nothing", async (phone, batch, reason) => {
  const before = await total(CUSTOMERS, { assignFlag: 2 });
  // `batch` is spread last so that the case with an unknown follower can replace the valid one.
  const fields = { assignStaffId: 880202, deadLine: today, ...batch };
  await expect(gatewayCaller(backend, phone)("customer-batchAssignUser", fields)).rejects.toThrow(
    reason,
  );
  // An equal count before and after shows that the refusal came before any assignment was written.
  expect(await total(CUSTOMERS, { assignFlag: 2 })).toBe(before);
});
