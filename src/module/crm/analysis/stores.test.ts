/*
 * Tests the analysis stores and their parameter readers by what they expose after a load. Some
 * tests queue answers with `answerCalls`, which are handed out in the order of the calls, so the
 * order in which a store sends its requests matters. Others start the local app with a phone
 * number that decides who is signed in. The clock and the navigation spy are shared state, so the
 * tests that replace them put them back at their end.
 */
import { expect, test, vi } from "vitest";
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import { answerCalls } from "@/testing/answerCalls";
import { startLocalApp } from "@/testing/localApp";
import { PHONES } from "../../../../server/world/sessions";
import { EPageType } from "../statistics/enums";
import { tabItems } from "../statistics/products/productColumns";
import { PotentialAnalysisListStore } from "./opportunities/PotentialAnalysisListStore";
import { getEnablePressKeys, ProductSellListStore } from "./products/ProductSellListStore";
import { AnalysisDetailStore } from "./staffGroups/AnalysisDetailStore";
import { readDetailParams } from "./staffGroups/detailParams";
import { StatisticStore } from "./statistic/StatisticStore";

const rows = (...given: unknown[]) => ({ code: 0, data: { rows: given } });

test("only an amount that isn't zero can be pressed", () => {
  // The string "0.00" counts as zero, while a negative amount can be pressed. The ratio is left
  // out although it isn't zero.
  const row = {
    newCustomerMoney: "0.00",
    oldCustomerMoney: 0.5,
    alreadyRenewMoney: "-1",
    contributeRatio: "9%",
  };
  expect(getEnablePressKeys(row)).toEqual(["oldCustomerMoney", "alreadyRenewMoney"]);
});

test("the staff analysis accepts a link's strings, and finds the month on the strip", () => {
  // `Date` counts months from zero, so today is 15 May 2024. March lies two months back, hence the
  // expected offset of -2.
  vi.setSystemTime(new Date(2024, 4, 15));
  const dateItem = { startDate: "2024-03-01", endDate: "2024-03-31" };
  expect(
    readDetailParams({ dateItem, statType: "2", filterData: { depId: "0110" } }),
  ).toMatchObject({
    strip: { currentOffset: -2, page: -1 },
    statType: 2,
    department: { depId: "0110" },
  });
  // Parameters that can't be read fall back to defaults instead of throwing: the month becomes
  // that of the fixed clock, May 2024.
  expect(readDetailParams({ dateItem: "x", statType: "x", headerData: "x" })).toMatchObject({
    month: { startDate: "2024-05-01", endDate: "2024-05-31" },
    statType: 1,
    perfType: 0,
    headerData: [],
  });
  vi.useRealTimers();
});

test("the staff analysis keeps the dashboard's columns until an answer has a group that they lack", async () => {
  const group = (groupRuleId: number) =>
    rows({ perfRuleStats: [{ groupRuleId, groupRuleName: `组${groupRuleId}` }] });
  // One answer for each load below. Group 1 matches the given column with key "1" and the second
  // answer has no group, so both keep the label 给定; group 2 has no column yet, so the third load
  // replaces them.
  answerCalls(group(1), rows(), group(2));
  const store = new AnalysisDetailStore(
    readDetailParams({ headerData: [{ key: "1", label: "给定" }] }),
  );
  const labels: unknown[] = [];
  for (let load = 0; load < 3; load += 1) {
    await store.load();
    labels.push(store.columns.at(-1)?.label);
  }
  expect(labels).toEqual(["给定", "给定", "组2"]);
});

test("the statistics store flattens clues, sums new customers, and toasts all failures except a clue's", async () => {
  // The first two answers serve the clue call, market before city, and the next two the staff
  // call, staff before department. The failure at the end has to serve both the second clue call
  // and the task call.
  const sent = answerCalls(
    rows({ keyWord: "十三行", changeStatDTO: { newCount: 3 } }),
    rows({ keyWord: "广州" }),
    rows({ retailNewCustomerCount: 2, wholesaleNewCustomerCount: 1 }),
    rows({ retailNewCustomerCount: 2 }),
    { code: 1, msg: "服务繁忙" },
  );
  const store = new StatisticStore();
  await store.fetchDataByClue();
  await store.fetchDataByStaff();
  // The conditions 1 and 2 are those of market and city, in the order that the queued answers
  // assume.
  expect(sent.slice(0, 2)).toMatchObject(
    [1, 2].map((condition) => ({ body: { jsonParam: { condition } } })),
  );
  // The nested `changeStatDTO` is lifted into its row, and a row without it stays as it is. New
  // customers are retail plus wholesale, 2 + 1 = 3, and a missing part counts as 0, so the
  // department has 2.
  expect(store).toMatchObject({
    staticMarketList: [{ keyWord: "十三行", newCount: 3 }],
    staticCityList: [{ keyWord: "广州" }],
    staticStaffList: [{ newCustomerCount: 3 }],
    staticDepList: [{ newCustomerCount: 2 }],
  });
  // A clue failure reaches the caller as a rejection without a toast, whereas the task call
  // resolves and shows the message itself. The check for no toast must therefore come before the
  // task call.
  await expect(store.fetchDataByClue()).rejects.toThrow("服务繁忙");
  expect(toast.current).toBeNull();
  await store.fetchTaskData();
  expect(toast.current?.text).toBe("服务繁忙");
});

test("an amount from the previous filter still opens its own customers", async () => {
  const navigate = vi.spyOn(NavigationService, "navigate").mockReturnValue(undefined);
  // The second answer never settles, so the rows of 1 May stay on show while the new tab and
  // period are still loading.
  answerCalls(rows({ statDimensionId: 3, newCustomerMoney: 1 }, {}), () => new Promise(() => {}));
  const days = (day: string) => ({ startDate: day, endDate: day });
  const store = new ProductSellListStore(days("2024-05-01"), tabItems[0], {});
  await store.load();
  // Neither call is awaited, because the test would hang on a load that can't finish.
  void store.chooseTab(tabItems[1] ?? expect.fail());
  void store.choosePeriod(days("2024-06-01"));
  store.openCustomers(store.rows?.[0] ?? expect.fail(), "newCustomerMoney");
  // The day must come from the filter that produced the row, 1 May, and not from the period chosen
  // since, 1 June.
  expect(navigate.mock.lastCall?.[1]).toMatchObject({
    filterData: { statDimensionId: 3, statType: 0, saleStartDate: "2024-05-01" },
  });
  navigate.mockRestore();
});

test("the table of opportunities holds every page of staff", async () => {
  const { world } = await startLocalApp(undefined, PHONES.boss);
  const seller = world.staff.find(({ level }) => level === 10) ?? expect.fail();
  // Copies of an existing level 10 member get the ids 1 to 40, so the filter below can count them
  // among the other staff.
  for (let staffId = 1; staffId <= 40; staffId += 1) world.staff.push({ ...seller, staffId });
  const store = new PotentialAnalysisListStore(EPageType.SALES);
  await store.reload();
  expect(store.dataSource.filter(({ staffId }) => Number(staffId) <= 40)).toHaveLength(40);
  expect(store.dataSource.at(-1)?.enablePressKeys).toEqual([]);
});

// Both the signed-in user and the page type decide on the filters. The keys are joined into one
// string, so their order is checked too.
test.each([
  [PHONES.seller, EPageType.OPERATION, "createDate"],
  [PHONES.seller, EPageType.SALES, "createDate,followOrder"],
  [PHONES.first, EPageType.OPERATION, "createDate,depId,staffId"],
])("for %s, opportunities of type %i can be filtered by %s", async (phone, type, keys) => {
  await startLocalApp(undefined, phone);
  expect(new PotentialAnalysisListStore(type).filterItems.map(({ key }) => key).join()).toBe(keys);
});
