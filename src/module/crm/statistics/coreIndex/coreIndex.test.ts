/*
 * Checks which screen a pressed cell opens, which cells can be pressed, and how rates, amounts and
 * city columns are written. The press functions are called directly and their route targets
 * compared, so nothing navigates. Tests that fetch rows first set the answer with answerCalls and
 * then run the module's own fetch function on it.
 */
import { expect, test } from "vitest";
import { answerCalls } from "@/testing/answerCalls";
import { EDateKeys } from "../enums";
import { getCustomerDistributeHeader, transformDataToTableHeader } from "./cityColumns";
import { fetchUnitRows, potentialIndex } from "./indices";
import { formatNumberExtended } from "./performanceColumns";
import { departmentPress } from "./performanceRows";
import { followPress, formalPress, potentialPress, recommendationPress } from "./presses";
import { fetchRecommendations } from "./recommendations";

/**
 * One whole month serves all cases. The three objects after dateItem hold the same two dates under
 * the field names that the different lists expect.
 */
const [startDate, endDate] = ["2026-05-01", "2026-05-31"];
const dateItem = { startDate, endDate };
const created = { createdDateBegin: startDate, createdDateEnd: endDate };
const served = { serveDateStart: startDate, serveDateEnd: endDate };
const closed = { formalDateStart: startDate, formalDateEnd: endDate };
/**
 * Type 0 makes this a department and type 1 below a member of staff, which decides the filter
 * fields that a press produces.
 */
const EAST = { id: 110, name: "东门", type: 0 };
const CHEN = { id: 7, name: "陈", type: 1 };
const east = { depId: 110, depName: "东门" };
const chen = { staffId: 7, staffName: "陈" };

// biome-ignore format: one press on each line
test.each([
  [potentialPress, EAST, "name", "CoreIndexListScreen", { dateItem, filterData: east, type: "商机", pageTitle: "商机统计" }],
  [potentialPress, EAST, "potentialNum", "BusinessListScreen", { tabState: "", filterData: { ...created, ...east, flag: "" } }],
  [potentialPress, CHEN, "selfPotentialNum", "BusinessListScreen", { tabState: "8", filterData: { ...created, followUserId: 7, followUserName: "陈", flag: "" } }],
  [potentialPress, CHEN, "unReachNum", "TaskFinishTableScreen", { dateItem, filterData: { ...created, ...chen, unReachType: 2 } }],
  [followPress, EAST, "name", "CoreIndexListScreen", { dateItem, filterData: east, type: "跟进", pageTitle: "跟进统计" }],
  [followPress, EAST, "unReachNum", "TaskFinishTableScreen", { dateItem, filterData: { ...created, ...east, unReachType: 3 } }],
  [followPress, CHEN, "deepFollowNum", "FollowListScreen", { tabState: "2", filterData: { ...created, ...chen } }],
  [followPress, CHEN, "commentFollowNum", "FollowListScreen", { tabState: "", filterData: { ...created, ...chen, commentFlag: 1 } }],
  [formalPress, EAST, "name", "CoreIndexListScreen", { dateItem, filterData: east, type: "成交", pageTitle: "成交统计" }],
  [formalPress, EAST, "formalNum", "FormalListScreen", { filterData: { ...closed, belongDepId: 110 } }],
  [formalPress, CHEN, "formalNum", "FormalListScreen", { filterData: { ...closed, belongStaffId: 7, name: "陈" } }],
  [formalPress, EAST, "serveNum", "FollowListScreen", { pageTabType: 2, tabState: 1, filterData: { ...served, depId: 110 } }],
  [formalPress, CHEN, "serveNum", "FollowListScreen", { pageTabType: 2, tabState: 1, filterData: { ...served, ...chen } }],
])("press %#: a cell opens the list behind it", (press, row, key, route, params) => {
  // toStrictEqual also fails on an extra key whose value is undefined, so a department's formalNum
  // filter may not carry an undefined name.
  expect(press(row, key, dateItem)).toStrictEqual([route, params]);
});

// A flag of 0 must survive as 0, while customerNum has no flag and gives null, which covers both
// groups of customers.
test.each([
  ["customerNum", null],
  ["notFormalNum", 0],
  ["formalNum", 1],
])("a product's %s opens its customers", (key, recommendFormalFlag) => {
  // The numeric ids go in as 2 and 201 and have to come out as strings.
  const [, params] = recommendationPress({ productLineId: 2, productId: 201 }, key, dateItem);
  expect(params).toEqual({
    filterData: {
      recommendDateBegin: startDate,
      recommendDateEnd: endDate,
      recommendSysTypeBit: "2",
      recommendDevType: "201",
      recommendFormalFlag,
    },
  });
});

test("a department's performance opens its sub-departments, or else its staff", () => {
  const range = { receivePaymentTimeBegin: startDate, receivePaymentTimeEnd: endDate };
  // ThisMonth has a date type of its own, while ThisWeek has none and becomes "custom" with its
  // dates kept.
  const month = { ...dateItem, key: EDateKeys.ThisMonth };
  expect(departmentPress({ ...EAST, hasNext: true }, month)).toEqual([
    "DepPerformanceListScreen",
    { dateRange: { ...range, type: "thisMonth" }, depData: { label: "东门", value: 110 } },
  ]);
  // EAST has no hasNext here, so the press falls through to the staff list.
  expect(departmentPress(EAST, { ...dateItem, key: EDateKeys.ThisWeek })).toEqual([
    "StaffPerformanceListScreen",
    { depId: 110, dateRange: { ...range, type: "custom" } },
  ]);
});

test("only top rows unfold, only sub-departments' names can be pressed, and no 0 can", async () => {
  // unReachNum is left out and selfPotentialNum is 0, so potentialNum is the one count that can be
  // pressed.
  const potentialStat = { sellerNum: 3, potentialNum: 2, selfPotentialNum: 0 };
  // CHEN has neither depId nor potentialStat: the row must still load, without unfolding, with an
  // empty head count and with no cell to press.
  answerCalls({ code: 0, data: { rows: [{ ...EAST, depId: 110, potentialStat }, CHEN] } });
  // Reduces each row to its unfold mark, its head count text and its pressable keys joined by
  // commas.
  const marks = async (place: "top" | "unfolded" | "list") =>
    (await fetchUnitRows(potentialIndex, place, {})).map((row) => [
      row.hasSubData,
      "sellerNumStr" in row ? row.sellerNumStr : undefined,
      row.enablePressKeys?.join(),
    ]);
  // Unfolded and list rows set neither hasSubData nor sellerNumStr.
  const none = [undefined, undefined];
  expect(await marks("top")).toEqual([
    [true, "3人", "potentialNum"],
    [false, "", ""],
  ]);
  expect(await marks("unfolded")).toEqual([
    [...none, "potentialNum,name"],
    [...none, ""],
  ]);
  expect((await marks("list"))[0]).toEqual([...none, "potentialNum"]);
});

test("a product's rate is truncated to a whole percent, without floating-point errors", async () => {
  // In floating point 0.29 * 100 is 28.999999999999996 and would truncate to 28. 0.999 shows that
  // nothing is rounded up, and null counts as 0.
  const rows = [0.29, 0.57, 0.999, null].map((formalRate) => ({ formalRate }));
  answerCalls({ code: 0, data: { rows } });
  const rates = (await fetchRecommendations({})).map((row) => row.formalRate);
  expect(rates).toEqual(["29%", "57%", "99%", "0%"]);
});

test("the first city defines the product columns, and their totals cover all cities", () => {
  const till = { sysType: 1, sysName: "收银", newCustomerNum: 9999, totalCustomerNum: 10_000 };
  // The new customers add up to 9999 + 2346 = 12345, written 1.23w, and the totals to 20000,
  // written 2w. Product 2 is missing from the first city, so it gets no column.
  const cities = [[till], [{ ...till, newCustomerNum: 2346 }, { sysType: 2 }]];
  expect(transformDataToTableHeader([till])).toEqual({
    newCustomerNum_1: 9999,
    totalCustomerNum_1: 10_000,
  });
  expect(
    getCustomerDistributeHeader(cities.map((stats) => ({ productCustomerStats: stats }))),
  ).toMatchObject([
    { key: "city" },
    { key: "newCustomerNum_1", subValueKey: "totalCustomerNum_1", value: "1.23w/2w" },
  ]);
  // Without cities the 城市 column still remains.
  expect(getCustomerDistributeHeader([])).toHaveLength(1);
});

test("amounts are written in ten thousands", () => {
  // 123456 / 10000 is 12.3456, cut to one decimal. The unit after 5000 is ignored, and text
  // without a leading number counts as 0.
  const amounts = [123_456, "5000元", -15_000, 0, "abc", null];
  expect(amounts.map(formatNumberExtended)).toEqual(["12.3", "0.5", "-1.5", "0", "0", "0"]);
});
