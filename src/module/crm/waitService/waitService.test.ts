import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import { CommonStore } from "@/session/commonStore";
import { startLocalApp } from "@/testing/localApp";
import type { Backend } from "../../../../server/backend";
import { workOf } from "../../../../server/world/crm/customerWork";
import type { WaitingRow } from "./api";
import { scanShopCode } from "./followUp";
import { ReviewSheetStore } from "./ReviewSheetStore";
import { WaitServiceListStore } from "./WaitServiceListStore";

const SERVE = "tq-brivo-customer-serve-serve";
const TO_SERVE = "tq-brivo-customer-serve-staffToServeList";

let server: Backend;
beforeEach(async () => {
  server = await startLocalApp();
});
afterEach(() => vi.restoreAllMocks());

const day = { serveDateStart: "2026-03-01", serveDateEnd: "2026-03-01" };
const product = { devType: "all_2" };

test.each([
  [undefined, { ...day, ...product }, 5],
  ["4", { ...day, ...product }, 5],
  [1, { ...product, staffId: 7, flag: 1, serveType: 1 }, 6],
  [
    "2",
    {
      ...day,
      staffId: 7,
      devType: "",
      sysTypeBit: 2,
      excludeSysTypeBit: "",
      recommendSysTypeBit: "",
    },
    11,
  ],
])("the tab %s asks for %o", async (tabState, fields, filters) => {
  await CommonStore.fetchProductTypeList();
  const store = new WaitServiceListStore({
    tabState,
    filterData: { ...day, ...product, staffId: 7 },
  });
  expect(store.formData()).toEqual(fields);
  expect(store.filterItems).toHaveLength(filters);
  store.showTab("3");
  expect(store.formData()).toEqual({});
});

test("the day that 待交接 was opened for outlasts the filter panel, but not the tab", () => {
  const store = new WaitServiceListStore({ tabState: "4", filterData: day });
  store.confirmFilter({ cityId: 4401 }, {});
  expect(store.formData()).toEqual({ ...day, cityId: 4401 });
  store.showTab("3");
  store.confirmFilter({}, {});
  expect(store.formData()).toEqual({});
});

test("a finished follow-up removes the customer's row, also if the row has its own id", async () => {
  const rows = [{ id: 1, formalUserId: 2 }, { id: 2, formalUserId: 3 }, { id: 4 }];
  server.fault(TO_SERVE, { envelope: { code: 0, data: { rows, total: 3 } } });
  const store = new WaitServiceListStore();
  await store.reload();
  for (const followed of ["2", 4, undefined]) store.dropFollowed(followed);
  expect([store.dataSource.map(({ id }) => id), store.total]).toEqual([[2], 1]);
});

describe("a review", () => {
  async function written() {
    const list = new WaitServiceListStore({ tabState: "1" });
    await list.reload();
    const [row, other] = list.dataSource as [WaitingRow, WaitingRow];
    const sheet = new ReviewSheetStore();
    sheet.open(row);
    sheet.setText(" 已转行 ");
    return { list, sheet, row, other };
  }

  test("that fails keeps its text for that customer, and one that succeeds removes the row", async () => {
    const { list, sheet, row } = await written();
    const { total } = list;
    server.fault(SERVE, { cut: "before" });
    await sheet.submit(list);
    sheet.open(row);
    expect([sheet.text, list.total]).toEqual([" 已转行 ", total]);
    await sheet.submit(list);
    expect([sheet.text, list.total]).toEqual(["", total - 1]);
    expect(workOf(server.world).reviews.get(Number(row.id))).toBe("已转行");
  });

  test("that ends late leaves another tab's record and another customer's text alone", async () => {
    const { list, sheet, row, other } = await written();
    workOf(server.world).toServe.set(Number(row.id), { dueDay: "2020-01-01" });
    const held = server.fault(SERVE, { hold: true });
    const sending = sheet.submit(list);
    sheet.open(other);
    expect(sheet.text).toBe("");
    sheet.setText("下周再去");
    list.showTab("3");
    await list.reload();
    const [waiting] = list.dataSource;
    held.release();
    await sending;
    expect(waiting?.id).toBe(row.id);
    expect(list.dataSource[0]).toBe(waiting);
    expect(sheet.text).toBe("下周再去");
  });
});

describe("a scanned shop code", () => {
  function scanner() {
    const spy = (name: "navigate" | "pop" | "replace") => vi.spyOn(NavigationService, name);
    const [navigate, pop, replace] = [spy("navigate"), spy("pop"), spy("replace")];
    const top = vi.spyOn(NavigationService, "getCurrentRouteName").mockReturnValue("ScanScreen");
    scanShopCode({ id: "7", formalUserId: "40001", name: "小鹿女装" });
    const scan: (text: string) => Promise<void> = Object(navigate.mock.lastCall?.[1]).callback;
    return { scan, top, pop, replace };
  }

  test.each([
    ["KH40001", "请扫描正确的巡店码！"],
    ['{"sn":""}', "请扫描正确的巡店码！"],
    ['{"sn":"KH40002"}', "非当前客户的门店二维码，请重新扫码！"],
    ['{"sn":"none"}', "非当前客户的门店二维码，请重新扫码！"],
  ])("%s closes the scanner", async (code, text) => {
    const { scan, pop } = scanner();
    await scan(code);
    expect([toast.current?.text, pop.mock.calls.length]).toEqual([text, 1]);
  });

  test("of this customer replaces the scanner with the follow-up page", async () => {
    const { scan, replace } = scanner();
    await scan('{"sn":"KH40001"}');
    expect(Object(replace.mock.lastCall?.[1]).url).toMatch(
      /pages\/customer_follow\/index\?id=40001&sessionId=[^&]+&staffId=880201&isScanCode=1&isToJoin=1$/,
    );
  });

  test.each(["KH40001", "KH40002"])("%s touches no screen once the scanner is gone", async (sn) => {
    const { scan, top, pop, replace } = scanner();
    const lookUp = scan(JSON.stringify({ sn }));
    top.mockReturnValue("WaitServiceListScreen");
    await lookUp;
    expect([...pop.mock.calls, ...replace.mock.calls]).toEqual([]);
  });
});
