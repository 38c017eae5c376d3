/*
 * Runs the approval list store against a locally started app and checks the request it sends, the
 * filters its tabs offer and how rows are changed. The summary text of assets from flow.ts is
 * tested here too.
 */
import { expect, it } from "vitest";
import { startLocalApp } from "@/testing/localApp";
import { EApprovalTabState, EAuditBizType } from "../enums";
import { ApprovalListStore } from "./ApprovalListStore";
import { type FlowInstance, getAssetsDescription } from "./flow";

const offered = (store: ApprovalListStore) => store.filterItems.map(({ title }) => title).join(" ");

it("sends the filters that have a value, and counts an empty tab", async () => {
  const { requests } = await startLocalApp();
  const store = new ApprovalListStore();
  const createDate = { start: "", end: "2020-01-01" };
  // The empty start and the undefined owner must not reach the request, while status 0 must,
  // because it is a real status.
  store.confirmFilter({ createDate, ownerId: undefined, recipientId: 7, status: 0 }, {});
  await store.reload();
  expect(requests.at(-1)?.body).toEqual({
    apiKey: "tq-brivo-flow-mySubmit",
    jsonParam: {
      pageNo: 1,
      pageSize: 20,
      dateEnd: "2020-01-01",
      recipientId: 7,
      status: 0,
      bizType: 1,
      contextEq: { v1: "recipientId", v2: 7 },
    },
  });
  // Only the tab that was loaded has a count, shown as 0 and not left blank.
  expect(store.tabItems.map(({ value }) => value)).toEqual([0, "", ""]);
});

it("clears the filters that another tab doesn't offer", () => {
  const store = new ApprovalListStore();
  // The route gives the tab as text; "2" still opens the tab that offers all four filters.
  store.startFrom({ tabState: "2", filterData: { ownerId: 5, staffId: 5, staffName: "小林" } });
  expect(offered(store)).toBe("申请时间 发起人 接手人 状态");
  expect(store.filterItems[1]?.cacheResult).toEqual({ key: 5, name: "小林" });

  store.confirmFilter({ ownerId: 5, status: 2 }, { ownerId: { key: 5 }, status: [2] });
  store.selectTab(EApprovalTabState.WAIT_ME_HANDLE);
  expect(offered(store)).toBe("申请时间 发起人 接手人");
  expect(store.formData()).toEqual({ ownerId: 5, bizType: 1 });
  expect(store.catchFilterData).toEqual({ ownerId: { key: 5 } });
  expect(offered(new ApprovalListStore(EAuditBizType.FLOOR_MAP))).toBe("申请时间 状态");
});

it("removes and adds a row without changing the total", async () => {
  await startLocalApp();
  const store = new ApprovalListStore();
  await store.reload();
  const { total } = store;
  const row = store.dataSource[0] as FlowInstance;
  store.delete(row.id);
  // The row was taken out, so putting it back places it last.
  store.replaceOne(row);
  expect([store.dataSource.at(-1)?.id, store.total]).toEqual([row.id, total]);
});

it("counts assets by kind", () => {
  // Sorted as text, 10 would come before 3; the expected order needs a numeric comparison.
  const assets = [10, 3, 1, 1].map((assetType) => ({ assetType }));
  expect(getAssetsDescription(assets)).toBe("手机卡*2，来源账号*1，未知类型*1");
  expect(getAssetsDescription()).toBe("");
});
