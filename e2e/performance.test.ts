/*
 * Drives the performance screens in a real browser and compares what they show with what the fake
 * server holds and was asked. The hook before each test answers tracking posts and starts the app,
 * so a test begins at the tabs and opens its own route. Figures are read from one screen and
 * looked for on the next, and the list of sent requests proves which actions work on data already
 * loaded. Tests that need particular records change the server's world before they open a route,
 * because the screen asks for its data when it opens.
 */
import type { Page } from "@playwright/test";
import { addOrder, factsOf } from "../server/world/crm/facts";
import { staffOf } from "../server/world/people";
import { expect, test } from "./fixtures";
import { button, tab } from "./locators";
import { amountIn, BUSY, bodyRows, cell, chart, header, scrollTo, sent } from "./reports";
import { first } from "./samples";

/**
 * Joined with a method's name, this gives the full name by which requests are counted and faults
 * are set.
 */
const STAT = "tq-brivo-performance-stat-";
const TRACKING = "https://tracking.invalid/";
/**
 * Without `exact` a name would also match inside longer labels, and a click on more than one match
 * fails.
 */
const radio = (page: Page, name: string) => page.getByRole("radio", { name, exact: true });

test.beforeEach(async ({ page, phone }) => {
  // This has to be in place before the app starts, or posts sent during the start would go out to
  // a host that doesn't exist.
  await page.route(TRACKING, (route) => route.fulfill({ json: { code: 0 } }));
  await phone.startApp({ settings: { trackingUrl: TRACKING } });
  await expect(button(page, "数据")).toBeVisible();
});

test("a manager follows one figure from a department down to the records", async ({
  page,
  phone,
}) => {
  await phone.openRoute("DepPerformanceListScreen");
  // A locator looks the element up anew at each use, so this one can be made before the tab
  // changes.
  const targetLine = chart(page, "各部门业绩").getByText("目标", { exact: true });
  await tab(page, "今日").click();
  // Waiting for a department first matters: on a chart that isn't drawn yet, the check that the
  // target line is hidden would pass at once.
  await expect(chart(page, "各部门业绩").getByText("东门女装组")).toBeVisible();
  await expect(targetLine).toBeHidden();
  await tab(page, "本月").click();
  await expect(targetLine).toBeVisible();
  await button(page, /^东门女装组/).click();
  await expect(page.getByRole("navigation")).toHaveText("全部部门 / 东门女装组");
  await expect(chart(page, "各部门业绩").getByText("女装一队")).toBeVisible();

  // Read from the team's row before drilling down, since the same amount must then be the total in
  // the header one level below.
  const ofTeam = await amountIn(cell(page, "女装一队", 2));
  await button(page, /^女装一队/).click();
  const ofPerson = await amountIn(cell(page, "郑雅琴", 5));
  await expect(header(page, "回款业绩")).toContainText(`回款业绩${ofTeam}同比`);

  await button(page, "郑雅琴").click();
  await expect(chart(page, "每月业绩与目标").getByText(/^\d+月$/)).toHaveCount(6);
  await button(page, "查看更多").click();
  await button(page, "筛选").click();
  // Two radios carry this name here, and `nth` counts from zero, so this takes the second. The
  // period has to be the month again, because `ofPerson` was read under that tab.
  await radio(page, "本月").nth(1).click();
  await button(page, "确定").click();
  await expect(header(page, "金额").last()).toHaveText(`金额${ofPerson}`);
});

test("the view against last year, and back, asks for nothing", async ({ page, phone, server }) => {
  await phone.openRoute("DepPerformanceListScreen");
  const amount = cell(page, "东门女装组", 1);
  // The later comparisons pass `useInnerText`, so that both sides are read as rendered text. Plain
  // text content could differ from this in its white space.
  const againstTarget = await amount.innerText();
  const choose = async (from: string, to: string) => {
    await button(page, from).click();
    await page.getByRole("menuitem", { name: to }).click();
  };
  await choose("按目标", "按同比");
  await expect(header(page, "发生业绩")).toContainText("同比");
  await expect(amount).not.toHaveText(againstTarget, { useInnerText: true });
  await button(page, /^回款业绩/).click();
  await choose("按同比", "按目标");
  await expect(amount).toHaveText(againstTarget, { useInnerText: true });
  // Going back to the first view also drops the sort by the other column that was chosen in
  // between.
  await expect(header(page, "发生业绩")).toHaveAttribute("aria-sort", "descending");
  // The one request is that of opening the screen: both views and the sort are worked out from its
  // answer.
  expect(sent(server, `${STAT}depPerfDetStat`)).toHaveLength(1);
});

test("in landscape, the page scrolls down to the table", async ({ page, phone }) => {
  await page.setViewportSize({ width: 844, height: 390 });
  await phone.openRoute("DepPerformanceListScreen");
  await cell(page, "东门女装组", 1).scrollIntoViewIfNeeded();
  // A ratio of 1 demands the whole cell, so a row cut off by the edge of the low screen fails.
  await expect(cell(page, "东门女装组", 1)).toBeInViewport({ ratio: 1 });
});

// The third item is the full list of tracking labels expected by the end of the test: one for
// departments, the same label twice for staff.
for (const [route, method, events] of [
  ["DepPerformanceListScreen", "depPerfDetStat", ["部门业绩详情-自定义时间"]],
  ["StaffPerformanceListScreen", "staffPerfDetStat", Array(2).fill("查看员工业绩详情-自定义时间")],
] as const) {
  test(`${route} keeps its period when a range is cancelled or too long`, async ({
    page,
    phone,
    server,
  }) => {
    const labels: string[] = [];
    // Listening starts before the route opens, so that no label is missed. The check of the method
    // leaves out any preflight request to the same address.
    page.on("request", (request) => {
      if (request.url() === TRACKING && request.method() === "POST")
        labels.push(request.postDataJSON().eventLabel);
    });
    await phone.openRoute(route);
    await tab(page, "自定义").click();
    await button(page, "取消").click();
    await expect(tab(page, "本月")).toHaveAttribute("aria-selected", "true");

    await tab(page, "自定义").click();
    await button(page, /-01$/).click();
    // From the first of a month, thirteen steps lead to the first of the month after next year's
    // same month: 2026-03-01 to 2027-04-01, which is over a year.
    for (let month = 0; month < 13; month += 1) await button(page, "下个月").click();
    await button(page, /-01$/).click();
    await button(page, "确定").click();
    await expect(page.getByText("日期范围不得超过一年")).toBeVisible();
    await expect(tab(page, "本月")).toHaveAttribute("aria-selected", "true");
    // Neither the cancelled range nor the refused one may ask the server, so the request of the
    // opening is still the only one.
    expect(sent(server, STAT + method)).toHaveLength(1);

    await tab(page, "自定义").click();
    await button(page, "上周").click();
    // Each date has eight characters, as in 26-03-02~26-03-08.
    await expect(button(page, /^选择日期 [\d-]{8}~[\d-]{8}$/)).toBeVisible();
    await expect(tab(page, "自定义")).toHaveAttribute("aria-selected", "true");
    // Posts may arrive after the screen has changed, hence the poll. The whole list is compared,
    // so a surplus label fails too.
    await expect.poll(() => labels).toEqual(events);
  });
}

test("a period that fails shows neither zeros nor the figures of another", async ({
  page,
  phone,
  server,
}) => {
  for (const [route, method, column] of [
    ["DepPerformanceListScreen", `${STAT}depPerfDetStat`, "回款业绩"],
    ["StaffPerformanceListScreen", `${STAT}staffPerfDetStat`, "回款业绩"],
    ["ProductSellListScreen", "tq-brivo-daily-findProductLineSaleList", "新客"],
  ] as const) {
    // A fault spoils one request only: the retry below succeeds without anything being cleared,
    // and the change of period needs a fault of its own.
    server.fault(method, BUSY);
    await phone.openRoute(route);
    await expect(header(page, column)).toContainText("—");
    await button(page, "重试").click();
    // A digit other than zero proves that real figures have arrived. They must be there before the
    // next period fails, or nothing old could wrongly stay.
    await expect(header(page, column)).toContainText(/[1-9]/);
    server.fault(method, BUSY);
    await tab(page, "本年").click();
    await expect(header(page, column)).toContainText("—");
    // Given a list, `toHaveText` also checks the count, so a row with a button left from the
    // previous period would fail.
    await expect(bodyRows(page).getByRole("button")).toHaveText(["重试"]);
  }
});

test("staff are filtered, and after a reset the filter offers the table's staff again", async ({
  page,
  phone,
  server,
}) => {
  // The first load fails on purpose: the department given to the route must survive the retry and
  // still be in the filtered request below.
  server.fault(`${STAT}staffPerfDetStat`, BUSY);
  await phone.openRoute("StaffPerformanceListScreen", { depId: "1111" });
  await expect(page.getByText("服务繁忙")).toBeVisible();
  await button(page, "重试").click();
  await expect(button(page, "郑雅琴")).toBeVisible();

  await button(page, "筛选").click();
  await button(page, "业务员").click();
  await radio(page, "冯子豪").click();
  await radio(page, "在职").click();
  await button(page, "确定").click();
  await expect(header(page, "人员")).toHaveText("人员1");
  // `at(-1)` is the newest request. The poll allows for one that is still on its way.
  await expect
    .poll(() => sent(server, `${STAT}staffPerfDetStat`).at(-1))
    .toMatchObject({ depId: "1111", isOnlySeller: false, staffFlag: 1 });

  await button(page, "筛选").click();
  await expect(button(page, /^业务员/)).toContainText("冯子豪");
  await button(page, "重置").click();
  await expect(radio(page, "全部")).toBeChecked();
  await button(page, "确定").click();
  await expect(header(page, "人员")).toHaveText("人员2");
  await button(page, "筛选").click();
  await button(page, "业务员").click();
  // The last table before the reset held one person, yet the filter must offer both, in this
  // order.
  await expect(page.getByRole("radio")).toHaveText(["郑雅琴", "冯子豪"]);
});

test("of 2,000 staff only those in view are drawn, and they are sorted on the phone", async ({
  page,
  phone,
  server,
}) => {
  const { world } = server;
  const seller = staffOf(world, 880212);
  // The copies share the seller's department, so with the two already there the header counts
  // 2002.
  for (let staffId = 1; staffId <= 2000; staffId += 1)
    world.staff.push({ ...seller, staffId, name: `员工${staffId}` });
  // Emptying the list in place keeps the array that the world holds. The single order added next
  // then puts number 1999, who stands near the end of the staff, at the top of a descending sort.
  factsOf(world).orders.length = 0;
  addOrder(world, { staffId: 1999, customerId: first(world.customers).customerId, amount: 5 });
  await phone.openRoute("StaffPerformanceListScreen", { depId: seller.depId });
  await expect(header(page, "人员")).toHaveText("人员2002", { timeout: 20_000 });
  await expect(button(page, "员工1999")).toBeInViewport();
  await button(page, /^发生业绩/).click();
  // The click turns the order round and sends this row to the far end, where it isn't drawn at
  // all. `toBeHidden` also accepts an element that is absent.
  await expect(button(page, "员工1999")).toBeHidden();
  expect(await bodyRows(page).count()).toBeLessThan(60);
  expect(sent(server, `${STAT}staffPerfDetStat`)).toHaveLength(1);
});

test("the records load page by page, and can be filtered by type", async ({
  page,
  phone,
  server,
}) => {
  const { world } = server;
  const { customerId } = first(world.customers);
  factsOf(world).orders.length = 0;
  // The amounts run from 1001 to 1030, and only numbers 29 and 30 get the second class: 1029 +
  // 1030 = 2059, the total expected after the filter.
  for (let n = 1; n <= 30; n += 1)
    addOrder(world, { staffId: 880202, customerId, amount: 1000 + n, classId: n > 28 ? 2 : 1 });
  await phone.openRoute("PerformanceDetailListScreen", { staffId: "880202" });
  await scrollTo(page, page.getByText("已加载全部数据"));
  await expect(page.getByRole("cell", { name: "1001" })).toBeVisible();

  await button(page, "筛选").click();
  await button(page, "类型").click();
  await radio(page, "硬件").click();
  await button(page, "确定").click();
  await expect(header(page, "金额")).toHaveText("金额2059");
});
