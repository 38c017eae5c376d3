import { runInAction } from "mobx";
import { describe, expect, test } from "vitest";
import { answerCalls } from "@/testing/answerCalls";
import { startLocalApp } from "@/testing/localApp";
import { newCusTabEnum } from "../../taskEnums";
import { dailyStatApi } from "../dailyStatApi";
import { EPageType, EStaffPerfStatType } from "../enums";
import { NewCustomerStatStore } from "./NewCustomerStatStore";
import { ETableType } from "./newCustomerEnums";
import { getTableHeader, prepareAnalysisRow } from "./potentialColumns";
import { analysisPress } from "./potentialPress";
import { StaffGroupsStore } from "./StaffGroupsStore";

const [startDate, endDate] = ["2026-05-01", "2026-05-31"];
const month = { startDate, endDate };

test("the columns follow every answer that has groups, and stay for one that has none", async () => {
  const joined = (groupRuleId: number) => ({
    code: 0,
    data: {
      rows: [{ perfRuleStats: [{ groupRuleId, totalPerf: 5, staffCount: 3, perfRatio: 0.125 }] }],
    },
  });
  answerCalls({ code: 0 }, joined(2024), joined(2025), { code: 0 });
  const store = new StaffGroupsStore(EStaffPerfStatType.YEAR_OF_EMPLOYMENT);
  for (const groups of [[], [2024], [2025], [2025]]) {
    await store.loadMonth(month);
    expect(store.value?.groups.map((group) => group.groupRuleId)).toEqual(groups);
    for (const row of store.value?.rows ?? []) {
      expect(row).toMatchObject({ [`${groups[0]}`]: "5", [`subValue_${groups[0]}`]: "3 / 12.5%" });
    }
  }
});

test("states become columns before 未建联, with the totals that the sum has", () => {
  const opened = { stateId: 1, stateName: "已开业", potentialNum: 2, rateStr: "20%" };
  const states = [opened, { stateId: 2, stateName: "筹备中", potentialNum: 0 }];
  const row = prepareAnalysisRow(
    { states, validClueCount: 4, formalCount: 0, deleteCount: 1 },
    false,
  );
  expect(row.enablePressKeys).toEqual(["potentialNum_1", "deleteCount"]);

  const sum = { formalCount: 7, formalRateStr: "35%", noContactCount: 1, states: [opened] };
  const columns = getTableHeader([row], sum, EPageType.SALES);
  expect(columns.find(({ key }) => key === "formalCount")?.value).toBe("7 / 35%");
  expect(columns.slice(-4).map((one) => [one.label, one.value, one.defaultSort])).toEqual([
    ["已开业", "2 / 20% ", true],
    ["筹备中", undefined, undefined],
    ["未建联(率)", "1 / ", undefined],
    ["作废商机", undefined, undefined],
  ]);
  expect(getTableHeader([], { states: [] }, EPageType.SALES).some((one) => "value" in one)).toBe(
    false,
  );
});

describe("a pressed count", () => {
  const row = { staffId: 7, staffName: "陈", depId: 110, depName: "东门" };
  const who = { followUserId: 7, followUserName: "陈", depId: 110, depName: "东门" };
  const common = {
    tabState: "",
    pageFrom: "OperationPotentialAnalysis",
    tabsMapKey: "default",
    apiKey: "",
  };
  const made = { createFlag: 1, createdDateBegin: startDate, createdDateEnd: endDate };
  const taken = { potentialCreatedDateBegin: startDate, potentialCreatedDateEnd: endDate };
  const closed = { formalDateBegin: startDate, formalDateEnd: endDate };

  // biome-ignore format: one press on each line
  test.each([
    ["validClueCount", true, { ...made, flag: 1, contactFlag: 1 }, { tabsMapKey: "validClue", tabState: "9" }],
    ["cycleFormalCount", true, { ...closed, createFlag: 1, scoFlag: 2, flag: "" }, {}],
    ["noContactCount", true, { ...made, staffId: 7 }, { tabsMapKey: "noContact", apiKey: "tq-brivo-potentialUser-operationalContactList" }],
    ["potentialNum_12", true, { ...made, customerStateId: 12, contactFlag: 1 }, {}],
    ["potentialNum_12", false, { ...taken, customerStateId: 12, staffContactFlag: 1 }, {}],
    ["cycleFormalCount", false, { ...closed, spuFlag: 2, flag: "" }, {}],
    ["deleteCount", false, { ...taken, spuFlag: 0, flag: "" }, {}],
  ])("%s (operation: %s) opens its opportunities", (key, isOperation, filter, params) => {
    expect(analysisPress(row, key, month, isOperation)).toEqual([
      "BusinessListScreen",
      { ...common, ...params, filterData: { ...who, ...filter } },
    ]);
  });

  test("of new customers opens those, with a filter of its own", () => {
    const filterData = {
      proDateBegin: startDate,
      proDateEnd: endDate,
      staffId: 7,
      staffName: "陈",
    };
    expect(analysisPress(row, "newCustomerNum", month)).toEqual([
      "NewCustomerStatScreen",
      { ...common, filterData },
    ]);
    expect(analysisPress(row, "newCustomerNum", month, true)[1]).toEqual({
      ...common,
      tableType: "operation",
      filterData: { ...filterData, opsStaffId: 7, opsStaffName: "陈" },
    });
  });
});

describe("the new customers", () => {
  test.each([
    [
      ETableType.SALE,
      dailyStatApi.findSellerStaffPotentialStat,
      "客户 业务员 类型 发生日期 新客数",
      3,
    ],
    [
      ETableType.OPERATION,
      dailyStatApi.findOperationStaffPotentialStat,
      "客户 售后 发生日期 新客数",
      1,
    ],
  ])("of %s are as many as the analysis says", async (tableType, fetchAnalysis, labels, tabs) => {
    await startLocalApp();
    const [start, end] = ["2000-01-01", "2999-12-31"];
    const { data } = await fetchAnalysis({ createdDateBegin: start, createdDateEnd: end });
    const [person] = data.rows;
    const store = new NewCustomerStatStore();
    runInAction(() => {
      store.tableType = tableType;
    });
    store.setFilterData({ proDate: { start, end }, staffId: person?.staffId });
    await store.reload();

    expect(store.total).toBeGreaterThan(0);
    expect(person).toMatchObject({ newCustomerNum: store.total });
    await expect.poll(() => store.panelData.totalNum).toBe(store.total);
    expect(store.headerData.map(({ label }) => label).join(" ")).toBe(labels);
    expect(store.filterItems.map((item) => item.cacheResult)).toEqual([{ start, end }, undefined]);
    expect(store.tabItems).toHaveLength(tabs);
    for (const { key, value } of store.tabItems) {
      runInAction(() => {
        store.tabState = key;
      });
      await store.reload();
      expect(store.total).toBe(value);
    }
  });

  test("show an order's kind, day and change", () => {
    const store = new NewCustomerStatStore();
    const orders = [2, 1, 0].map((id) => ({
      id,
      operateType: id,
      orderType: 1,
      proDate: startDate,
    }));
    store.setDatas(orders);
    expect(store.dataSource.map((row) => row.fontColor)).toEqual(["#FF5E4D", "#00AAFF", "#222222"]);
    expect(store.dataSource[0]).toMatchObject({ proDateTxt: "26-05-01", orderTypeTxt: "合作单" });
    expect([store.tabState, store.formData()]).toEqual([newCusTabEnum.all, {}]);
  });
});
