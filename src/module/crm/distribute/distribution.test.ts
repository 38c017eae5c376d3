/*
 * Runs the two distribution lists and the assignment form against a local backend, and checks both
 * the requests it received and the assignments it holds afterwards. The usual path is to select
 * rows in a list store, hand the result of prepareBatch to formOf, and let agree confirm the
 * question and wait for the request. The alert is a mock, so no dialog opens and the tests press
 * its button themselves. The remaining tests interrupt that path with reloads, failures or a
 * change of screen.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { alert } from "@/component/alert/AppAlert";
import { getHistory } from "@/component/filter/filterHistory";
import { dateUtils } from "@/core/date/dateUtils";
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import { asId, asList, asPage } from "@/core/reading/answer";
import { losesNoRow } from "@/testing/changingList";
import { startLocalApp } from "@/testing/localApp";
import type { Backend } from "../../../../server/backend";
import { workOf } from "../../../../server/world/crm/customerWork";
import { CUSTOMER_FIELDS } from "../list/rows";
import { BusinessFollowDistributeStore } from "./BusinessFollowDistributeStore";
import { ClientFollowDistributeStore } from "./ClientFollowDistributeStore";
import { DistributeBusinessStore } from "./DistributeBusinessStore";

vi.mock("@/component/alert/AppAlert", () => ({ alert: vi.fn() }));

/**
 * Gives hand-made pages the shape that the customer store expects from a real answer.
 */
const readCustomers = asPage(CUSTOMER_FIELDS);
const CUSTOMERS = "tq-brivo-customer-list";
const ASSIGN = "tq-brivo-customer-batchAssignUser";
/** Nothing is assigned to her in the samples. */
const FOLLOWER = 880216;

let server: Backend;
beforeEach(async () => {
  server = await startLocalApp();
  // The mock is created once for the whole file. Without clearing it, the tests that count alerts
  // or expect none would see those of earlier tests.
  vi.mocked(alert).mockClear();
});
afterEach(() => vi.restoreAllMocks());

/**
 * The parameters of each request to this path. Object() turns a missing body into an empty object,
 * so that such a request shows up as undefined instead of throwing.
 */
const sent = (path: string) =>
  server.requests.filter((one) => one.path === path).map((one) => Object(one.body).jsonParam);
/**
 * Ids of the rows that the server now holds for FOLLOWER. This proves the effect of a batch, where
 * sent only proves what was asked for.
 */
const followed = (table: "customers" | "opportunities") =>
  [...workOf(server.world).assigned[table]]
    .filter(([, one]) => one.staffId === FOLLOWER)
    .map(([id]) => id);

/**
 * Opening never sets a follower, so one is chosen here. The deadline is today unless the
 * parameters hold a valid one.
 */
function formOf(params: object) {
  const form = new DistributeBusinessStore();
  form.open(params);
  form.choose("staffId", FOLLOWER, "曾小梅");
  return form;
}

/**
 * Presses the second button, "确定", of the latest alert. Since confirm returns nothing, the promise
 * to wait for is taken from the spied run. The spy must be set after open, which replaces
 * form.sending.
 */
async function agree(form: DistributeBusinessStore) {
  const run = vi.spyOn(form.sending, "run");
  form.confirm();
  vi.mocked(alert).mock.lastCall?.[2]?.[1]?.onPress?.();
  await run.mock.results.at(-1)?.value;
}

test("the lists open with the user's unassigned opportunities and the department's unassigned customers", async () => {
  await new BusinessFollowDistributeStore().reload();
  await new ClientFollowDistributeStore().reload();
  // What the two requests share. The assignFlag of 1 comes from the tab for unassigned rows, which
  // the constructor shows before anything loads.
  const both = { pageNo: 1, pageSize: 20, orderByDesc: true, assignInfo: true, assignFlag: 1 };
  expect(sent("tq-brivo-potentialUser-list")).toEqual([
    { ...both, flag: 1, followUserId: 880201, orderBy: "updated_date", includeNotFollow: false },
  ]);
  // The array has one element, so this also proves that opening the list loads it only once.
  expect(sent(CUSTOMERS)).toEqual([
    {
      ...{ ...both, scope: 1, orderBy: "formal_date", revenueLevels: null, belongDepId: 110 },
      ...{ includeNotServe: false, sysTypeBit: "", excludeSysTypeBit: "" },
    },
  ]);
});

test("a confirmed filter replaces the default one, ends the batch and remembers its city", async () => {
  const store = new BusinessFollowDistributeStore();
  await getHistory("cityId");
  expect(store.filterItems).toHaveLength(15);
  store.updateSelectAll("all");
  store.showTab("2");
  // Changing the tab clears the select-all mode that was chosen on the first tab.
  expect(store.checkAllKey).toBe("");
  expect(store.filterItems[4]?.title).toBe("分配跟进");
  store.toggleBatch();
  store.updateSelectAll("all");
  // The range of createDate becomes two fields, and its empty end is sent as an empty text. The
  // second argument carries the names to show, from which the city's history entry is made.
  store.confirmFilter(
    { createDate: { start: "2026-01-01", end: "" }, followDate: undefined, cityId: 4401 },
    { cityId: { key: 4401, name: "广州" } },
  );
  expect([store.isBatch, store.checkAllKey]).toEqual([false, ""]);
  expect(store.filterData).toEqual({
    createdDateBegin: "2026-01-01",
    createdDateEnd: "",
    cityId: 4401,
  });
  // Nothing returned by confirmFilter is awaited here, so the history is polled until the city
  // appears in it.
  await expect.poll(() => getHistory("cityId")).toEqual([{ codeName: "广州", codeValue: 4401 }]);
});

test("a look at one follower's customers on 已分配 leaves the other tabs whole", () => {
  const store = new ClientFollowDistributeStore();
  // Taken before the detour to the other tab, to compare with the form data after coming back.
  const unassigned = store.formData();
  store.showTab("2");
  store.confirmFilter({ assignStaffId: FOLLOWER }, { assignStaffId: { key: FOLLOWER } });
  expect(store.formData()).toMatchObject({ assignStaffId: FOLLOWER, assignFlag: 2 });
  store.showTab("1");
  // Leaving the tab deletes assignStaffId from the active filter and from the cached one. If
  // either kept it, the unassigned list would be narrowed by a filter that its tab doesn't offer.
  expect([store.formData(), store.catchFilterData]).toEqual([unassigned, {}]);
});

describe.each([
  ["opportunities", "business", () => new BusinessFollowDistributeStore()],
  ["customers", "client", () => new ClientFollowDistributeStore()],
] as const)("a batch of %s", (table, pageFromType, make) => {
  // Pages hold 20 rows. With "" the one pressed row is ticked, which gives 1. With "loaded" the
  // press unticks one of 20, and the next page adds 20 more, which gives 39. With "all" everything
  // but the pressed row counts, so total - 1.
  test.each([
    ["", () => 1],
    ["loaded", () => 39],
    ["all", (total: number) => total - 1],
  ] as const)('selected by "%s" moves exactly what was counted', async (way, expected) => {
    const store = make();
    await store.reload();
    // Kept from before the assignment, because the last reload changes store.total.
    const { total } = store;
    store.toggleBatch();
    if (way) store.updateSelectAll(way);
    const toggled = Number(store.dataSource[3]?.id);
    store.toggleTick(toggled);
    // Loads after the tick, so that "loaded" has to take in the new rows as well.
    await store.loadMore();
    expect(store.selectedCount).toBe(expected(total));

    await agree(formOf({ pageFromType, batchParams: await store.prepareBatch() }));
    expect(followed(table)).toHaveLength(expected(total));
    // The pressed row moves only if the press ticked it; in both select-all modes the press took
    // it out.
    expect(followed(table).includes(toggled)).toBe(way === "");
    await store.reload();
    // Assigned rows leave the list of unassigned ones, so its total falls by exactly the number
    // moved.
    expect(store.total).toBe(total - expected(total));
  });

  test.each([
    ["all", false],
    ["loaded", false],
    ["all", true],
  ] as const)(
    'selected by "%s" without one row ends with a reload, in place: %s',
    async (way, keepsPlace) => {
      const store = make();
      await store.reload();
      store.updateSelectAll(way);
      // In place, the reload starts first and the row is unticked while it runs. Otherwise the row
      // is unticked before the reload begins. Both orders must end without a selection.
      const reload = keepsPlace ? store.reload(keepsPlace) : undefined;
      store.toggleTick(store.dataSource[3]?.id ?? 0);
      await (reload ?? store.reload());
      expect([store.checkAllKey, store.selectedCount]).toEqual(["", 0]);
    },
  );

  test("counts nothing while the list shows nothing", async () => {
    const store = make();
    await store.reload();
    store.updateSelectAll("all");
    const reload = store.reload();
    // The reload has begun but not finished, so there are no rows to count. The mode itself
    // survives, as no row was unticked, and afterwards it counts the whole list again.
    expect(store.selectedCount).toBe(0);
    await reload;
    expect(store.selectedCount).toBe(store.total);
  });
});

describe('"全选全部" under the filter "分配跟进"', () => {
  // A customer list on the tab for assigned rows, filtered by one follower, with everything
  // selected except the first row.
  async function filtered() {
    const store = new ClientFollowDistributeStore();
    store.showTab("2");
    // Set before the first load. Small pages leave rows for prepareBatch to fetch, and the tests
    // that interrupt or fail it rely on that.
    store.pageSize = 5;
    store.confirmFilter({ assignStaffId: 880202 }, {});
    await store.reload();
    store.toggleBatch();
    store.updateSelectAll("all");
    store.toggleTick(store.dataSource[0]?.id ?? 0);
    return store;
  }

  test("moves that follower's customers and nobody else's", async () => {
    const store = await filtered();
    const counted = store.selectedCount;
    await agree(formOf({ pageFromType: "client", batchParams: await store.prepareBatch() }));
    expect(followed("customers")).toHaveLength(counted);
    // The batch is sent as a list of ids, with checkAll 0 and nobody excluded, instead of as
    // "everything but one".
    expect(sent(ASSIGN)).toMatchObject([{ checkAll: 0, uncheckedRecordIds: [] }]);
  });

  test("names every customer who stays in the list, whoever else leaves or joins meanwhile", () =>
    losesNoRow((customers) => {
      const store = new ClientFollowDistributeStore();
      // Replaces the server with a list whose rows change between the pages, which losesNoRow
      // supplies.
      store.executeRequest = async ({ pageNo }) => {
        const { ids, total } = customers.page(pageNo);
        return { code: 0, data: readCustomers({ rows: ids.map((id) => ({ id })), total }) };
      };
      // Undefined until the batch is prepared, which is how hasEnded tells a pending batch from
      // one that names nobody.
      let named: unknown[] | undefined;
      return {
        load: async () => {
          store.showTab("2");
          store.confirmFilter({ assignStaffId: 880202 }, {});
          await store.reload();
          store.updateSelectAll("all");
        },
        // The helper's scrolling step is played by prepareBatch, which has to go through the
        // remaining pages itself.
        scroll: async () => {
          named = asList(asId)((await store.prepareBatch())?.checkedRecordIds);
        },
        shown: () => named ?? [],
        hasEnded: () => named !== undefined && store.isNoMoreData,
        remove: () => {},
      };
    }));

  test("selects nothing while the list shows nothing, whether loading or failed", async () => {
    const store = await filtered();
    const reload = store.reload();
    // Not undefined, which would mean that the user has moved on, but a batch of 0 rows, for which
    // the view asks the user to select something.
    expect(await store.prepareBatch()).toMatchObject({ selectedCount: 0 });
    await reload;
    server.fault(CUSTOMERS, { envelope: { code: -1, msg: "系统繁忙" } });
    // The failed reload must not bring back the rows or the selection from before it.
    await expect(store.reload()).rejects.toThrow();
    expect(await store.prepareBatch()).toMatchObject({ selectedCount: 0 });
  });

  test("fails if a page fails to load", async () => {
    const store = await filtered();
    // Set after filtered has loaded its first page, so the failure hits a request that
    // prepareBatch makes.
    server.fault(CUSTOMERS, { envelope: { code: -1, msg: "系统繁忙" } });
    await expect(store.prepareBatch()).rejects.toThrow("系统繁忙");
    // If the flag stayed true after a failure, the button would remain disabled and the user
    // couldn't try again.
    expect(store.isPreparing).toBe(false);
  });

  test.each(["reload", "leaveBatch", "dispose"] as const)(
    "gives nothing after %s",
    async (step) => {
      const store = await filtered();
      // Left pending on purpose, so that the next step interrupts the preparation.
      const batch = store.prepareBatch();
      expect(store.isPreparing).toBe(true);
      await store[step]();
      // Undefined makes the view return without opening the form, so a selection that was given up
      // is never sent.
      expect(await batch).toBeUndefined();
      expect(store.isPreparing).toBe(false);
    },
  );
});

describe("the form", () => {
  // The smallest batch the form accepts: one id in one of its three lists is enough.
  const batch = { pageFromType: "client", batchParams: { checkedRecordIds: [40001] } };

  // Without parameters the form is in "business" mode with an empty batch. A checkAll of "1" is
  // text and doesn't equal the number 1, and its id list is empty. In the last case the batch
  // isn't even a record.
  test.each([
    [{}, "请选择商机"],
    [
      { pageFromType: "client", batchParams: { checkAll: "1", checkedRecordIds: [] } },
      "请选择客户",
    ],
    [{ pageFromType: "openSea", batchParams: "ids" }, "请选择客户"],
  ])("sends nothing for %o", (params, text) => {
    formOf(params).confirm();
    expect(toast.current?.text).toBe(text);
    expect(alert).not.toHaveBeenCalled();
  });

  test.each([["2026-02-31"], ["明天"]])("takes today for the deadline %s", (deadLine) => {
    expect(formOf({ deadLine }).listValue.get("deadLine")).toBe(dateUtils.currentDate());
  });

  test("a past deadline becomes today, in both the question and the request", async () => {
    // A valid day, so open keeps it. Only confirm compares it with today and replaces it.
    const form = formOf({ ...batch, deadLine: "2020-01-02" });
    await agree(form);
    const today = dateUtils.currentDate();
    // The first alert is the question, which is built after the deadline was corrected.
    expect(vi.mocked(alert).mock.calls[0]?.[1]).toContain(`截止时间${today}`);
    expect(sent(ASSIGN)).toMatchObject([{ deadLine: today }]);
  });

  test("assigns resources from the public pool", async () => {
    await agree(
      formOf({ pageFromType: "openSea", batchParams: { ids: [1, 2, 3] }, deadLine: "2099-01-02" }),
    );
    expect(vi.mocked(alert).mock.lastCall?.[1]).toBe(
      "是否将选择的3条记录分配给曾小梅，截止时间2099-01-02",
    );
    // The public pool's call names the follower staffId, where the call for customers has
    // assignStaffId.
    expect(sent("tq-brivo-publicResource-distribute")).toEqual([
      { ids: [1, 2, 3], staffId: FOLLOWER, deadLine: "2099-01-02" },
    ]);
  });

  test.each([{ cut: "after" as const }, { envelope: { code: 1, msg: "未完成" } }])(
    "sends once and keeps its input after %o",
    async (fault) => {
      server.fault(ASSIGN, fault);
      const onDistributeSuccess = vi.fn();
      const form = formOf({ ...batch, onDistributeSuccess });
      await agree(form);
      expect(sent(ASSIGN)).toHaveLength(1);
      // One alert for the question and one for the failure.
      expect(alert).toHaveBeenCalledTimes(2);
      expect(onDistributeSuccess).not.toHaveBeenCalled();
      // The follower and the deadline are still chosen, so the user can confirm again.
      expect(form.canClick).toBe(true);
    },
  );

  test("under another screen, reports its success to the list and isn't sent twice", async () => {
    const top = vi.spyOn(NavigationService, "getCurrentRouteKey").mockReturnValue("form");
    const pop = vi.spyOn(NavigationService, "pop");
    const onDistributeSuccess = vi.fn();
    const form = formOf({ ...batch, onDistributeSuccess });
    // The second confirmation comes while the first request is running, and it must not send
    // another.
    const sending = [agree(form), agree(form)];
    // From here on the form is no longer the top screen, so success must not pop the screen that
    // covers it.
    top.mockReturnValue("staff picker");
    await Promise.all(sending);
    // A third attempt, after the success: a finished write isn't repeated either.
    await agree(form);
    expect(sent(ASSIGN)).toHaveLength(1);
    expect(onDistributeSuccess).toHaveBeenCalledOnce();
    expect(pop).not.toHaveBeenCalled();

    // Opening creates a new OneWrite, so the refilled form starts with nothing running.
    form.open(batch);
    expect(form.sending.running).toBe(false);
  });
});
