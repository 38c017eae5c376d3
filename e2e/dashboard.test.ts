/*
 * Drives the phone app's dashboard in a browser against a work-phone server whose data and answers
 * a test can change. A test picks an account by its phone's serial number, opens the daily report
 * through openDashboard, presses tabs, and mainly compares figures read from cards, header cells
 * and rows with one another. The helper choose ties a press to the answer that it brings. Where a
 * late, refused or odd answer matters, the test plants it through server.fault or a page route
 * before the request goes out. A fault takes one request unless it is lasting.
 */
import type { Locator, Page } from "@playwright/test";
import type { WorkPhoneServer } from "../server/server";
import { addFollowUp } from "../server/world/crm/facts";
import { deviceOf, PHONES } from "../server/world/sessions";
import { expect, type Phone, test } from "./fixtures";
import { button, tab } from "./locators";
import { turnBackAYear } from "./reports";

const method = (name: string) => `tq-brivo-${name}`;
const TOTALS = method("daily-coreIndex-potential");
const DEPARTMENTS = method("daily-coreIndex-depPotential");
const GROUPS = method("stat-potentialUserGroupStat");
const PRODUCTS = method("daily-findProductLineSaleList");
const MARKETS = method("daily-marketDynamic-list");
const REFUSED = { envelope: { code: -1, msg: "统计繁忙" } };

const heading = (page: Page, name: string) => page.getByRole("heading", { name, exact: true });
/**
 * Several tables can be on the page at once, so a table is told apart by the name of one of its
 * columns.
 */
const table = (page: Page, column: string) =>
  page.getByRole("table").filter({ has: page.getByRole("columnheader", { name: column }) });
const header = (scope: Page | Locator, name: string) => scope.getByRole("columnheader", { name });
/**
 * Header rows hold columnheader cells and no plain cell, so this filter drops them. Without it a
 * sum would try to read a figure from the header.
 */
const rows = (scope: Locator) =>
  scope.getByRole("row").filter({ has: scope.page().getByRole("cell") });
const row = (page: Page, name: string) => page.getByRole("row").filter({ hasText: name });
const card = (page: Page, name: string) => page.getByRole("group", { name, exact: true });
const asked = ({ requests }: WorkPhoneServer, path: string) =>
  requests.filter((one) => one.path === path).length;

/**
 * The m flag lets the match start at any line of the text, so a caption above the figure does no
 * harm: "总商机", "61" and "人均 5" on three lines give 61. Text in which no line starts with a digit
 * or a dot gives NaN, which equals no expected count and is not greater than 0.
 */
const firstNumber = (text: string) => Number(/^[\d.]+/m.exec(text)?.[0]);
const figure = async (place: Locator) => firstNumber(await place.innerText());
const cell = (line: Locator, column: number) => line.getByRole("cell").nth(column);
/**
 * Adds up one column, counted from 0, over the rows that are drawn at this moment. Nothing here
 * waits for rows, and an empty table gives 0, so a caller first waits for a row it knows or
 * repeats the whole comparison.
 */
async function sum(lines: Locator, column: number) {
  const figures = await Promise.all((await lines.all()).map((line) => figure(cell(line, column))));
  return figures.reduce((total, one) => total + one, 0);
}

async function openDashboard(page: Page, phone: Phone, phoneSn: string = PHONES.first) {
  // The script has to be registered before the app starts, because init scripts run when a page
  // loads. The serial number that it answers with decides whose figures the dashboard shows.
  await page.addInitScript(
    `window.workPhoneSetup = (phone) => phone.answer("SNModule", "getSN", "${phoneSn}");`,
  );
  await phone.startApp();
  // The app's first screen must be there before the route to the home page is opened.
  await expect(button(page, "筛选任务分类")).toBeVisible();
  await phone.openRoute("HomePageScreen");
  await tab(page, "日报").click();
}

/** Presses a tab and waits for the answer to its request. */
async function choose(page: Page, name: string, path: string) {
  // The wait begins before the press, since an answer that came between the two would be missed.
  // The path is searched for in the request's body, so a bare prefix such as "tq-brivo" accepts
  // the answer of any method that carries it. A request without a body counts as no match.
  const answer = page.waitForResponse((one) => one.request().postData()?.includes(path) ?? false);
  await tab(page, name).click();
  await answer;
  await expect(page.getByText("加载中...")).toBeHidden();
}

test("the opportunities agree from the card down to a team's list", async ({ page, phone }) => {
  await openDashboard(page, phone, PHONES.boss);
  await turnBackAYear(page);
  await choose(page, "本年", DEPARTMENTS);
  const departments = table(page, "总商机");
  // The card and the table are filled by separate requests, and choose has waited for the
  // departments alone. The three figures are therefore read and compared again together until they
  // agree.
  await expect(async () => {
    const total = await figure(card(page, "总商机"));
    expect(total).toBeGreaterThan(0);
    expect(await sum(rows(departments), 1)).toBe(total);
    expect(await figure(header(page, "总数"))).toBe(total);
  }).toPass();

  const total = await figure(card(page, "总商机"));
  const east = await figure(cell(row(page, "东门档口"), 1));
  // At this level the department's name is no button of its own; its row can be unfolded, while
  // the team inside it can be pressed.
  await expect(button(page, "东门档口")).toHaveCount(0);
  await button(page, "展开东门档口").click();
  await expect(button(page, "东门女装组")).toBeVisible();
  // The unfolded teams join the same table while their department's row stays, so that department
  // is counted twice. With a total of 100 and 40 of them in 东门档口, the column now adds up to 140.
  expect(await sum(rows(departments), 1)).toBe(total + east);

  const women = await figure(cell(row(page, "东门女装组"), 1));
  await button(page, "东门女装组").click();
  await expect(heading(page, "商机统计")).toBeVisible();
  // The period chosen on the dashboard must travel to the list. Otherwise the sum below would be
  // of another period than the figure in women.
  await expect(tab(page, "本年")).toHaveAttribute("aria-selected", "true");
  await expect(row(page, "女装一队")).toBeVisible();
  expect(await sum(rows(table(page, "总商机")), 1)).toBe(women);

  await button(page, /^部门/).click();
  await button(page, "女装一队，选择本部门").click();
  await expect(row(page, "郑雅琴")).toBeVisible();
  // Changing the department in the picker must leave the period alone.
  await expect(tab(page, "本年")).toHaveAttribute("aria-selected", "true");
});

test("in landscape, each index scrolls down to its departments", async ({ page, phone }) => {
  await page.setViewportSize({ width: 844, height: 390 });
  await openDashboard(page, phone);
  for (const name of ["商机", "跟进", "客户", "业绩"]) {
    await tab(page, name).click();
    await row(page, "东门女装组").scrollIntoViewIfNeeded();
    // A ratio of 1 asks for the whole row inside the low viewport, so a row cut by its edge fails.
    await expect(row(page, "东门女装组")).toBeInViewport({ ratio: 1 });
  }
});

test("the count of staff who missed a standard is that of the rows in 321完成", async ({
  page,
  phone,
}) => {
  await turnBackAYear(page);
  await openDashboard(page, phone, PHONES.boss);
  // The year is chosen on a third tab, so that neither of these two ever shows today's count.
  await tab(page, "业绩").click();
  await tab(page, "本年").click();
  for (const name of ["商机", "跟进"]) {
    await tab(page, name).click();
    // The pattern asks for a digit from 1 to 9 after the caption, so the read waits for a real
    // count and neither a dash nor a zero passes for one.
    const missed = button(page, /^未达标人数\s*[1-9]/);
    const count = Number(/\d+/.exec(await missed.innerText()));
    await missed.click();
    // The list has to be loaded to its end before its rows are compared with the count.
    await expect(page.getByText("已加载全部数据")).toBeVisible();
    // Rows are counted if their text holds a slash, which leaves out any other row of the table.
    await expect(rows(table(page, "序号")).filter({ hasText: "/" })).toHaveCount(count);
    await button(page, "返回").click();
  }
});

test("the analysis opens with the chosen grouping, and returns to it for a new period", async ({
  page,
  phone,
}) => {
  await openDashboard(page, phone);
  await turnBackAYear(page);
  await choose(page, "本年", GROUPS);
  // This choice goes along to the analysis, and it is also what the analysis falls back to at the
  // end of the test.
  await choose(page, "市场", GROUPS);
  await expect(rows(table(page, "成交率"))).toHaveCount(5);
  const total = await figure(header(page, "总数"));
  await button(page, "查看更多").click();
  await expect(header(page, "总数").getByRole("button")).toContainText(String(total));
  await expect(header(page, "市场")).toBeVisible();
  // A grouping chosen inside the analysis lasts until the period changes. The press on 本月 below
  // brings back 市场, the grouping it was opened with, and not 行业.
  await choose(page, "行业", GROUPS);
  await expect(header(page, "行业")).toBeVisible();
  await tab(page, "本月").click();
  await expect(header(page, "市场")).toBeVisible();
});

test("a pressed count of deals or of a product opens exactly those customers", async ({
  page,
  phone,
}) => {
  await turnBackAYear(page);
  await openDashboard(page, phone);
  await tab(page, "本年").click();
  await choose(page, "客户", "recommendProdStat");
  // The numbers are cell positions counted from 0, where 0 is the row's first cell. One product is
  // tried at three positions, because each of its counts must open its own list.
  for (const [name, column] of [
    ["东门女装组", 2],
    ["林晓雯", 2],
    ["扫码枪", 1],
    ["扫码枪", 2],
    ["扫码枪", 3],
  ] as const) {
    const count = cell(row(page, name), column).getByRole("button");
    const total = await figure(count);
    // The closing quote belongs to the search text: it ends the method's name in the body, so a
    // longer name that merely starts with customer-list does not match.
    const answer = page.waitForResponse(
      (one) => one.request().postData()?.includes('customer-list"') ?? false,
    );
    await count.click();
    // The total is taken from the answer itself, so it covers customers that the list has not
    // drawn yet.
    expect((await (await answer).json()).data.total).toBe(total);
    await button(page, "返回").click();
  }
});

test("later answers keep the sort order and the unfolded rows; a new period resets both", async ({
  page,
  phone,
  server,
}) => {
  // With the totals held back, the table can already be sorted and unfolded while the card still
  // waits. The release then brings an answer after the user has changed the table.
  const totals = server.fault(TOTALS, { hold: true });
  await openDashboard(page, phone);
  await header(page, "总商机").getByRole("button").click();
  await button(page, "展开东门女装组").click();
  await expect(row(page, "女装一队")).toBeVisible();
  totals.release();
  // This shows that the held answer has arrived and been drawn; before that, the checks on sorting
  // and unfolding would prove nothing.
  await expect.poll(() => figure(card(page, "总商机"))).toBeGreaterThan(0);
  await choose(page, "行业", GROUPS);
  await expect(header(page, "总商机")).toHaveAttribute("aria-sort", "descending");
  await expect(row(page, "女装一队")).toBeVisible();

  await tab(page, "本年").click();
  // After a new period the table is back at its own order, by 未达标人数, and the unfolded team is
  // folded again.
  await expect(header(page, "未达标人数")).toHaveAttribute("aria-sort", "descending");
  await expect(row(page, "女装一队")).toBeHidden();
});

test("a panel shows the period chosen last, and a new follow-up counts at the next load", async ({
  page,
  phone,
  server,
}) => {
  await openDashboard(page, phone);
  await choose(page, "跟进", "depFollow");
  await expect.poll(() => figure(card(page, "跟进次数"))).toBeGreaterThan(0);
  const today = await figure(card(page, "跟进次数"));

  // Both requests of the follow-up panel are held, the one for its cards and the one for its
  // table, so that neither half can show the old period unnoticed.
  const late = ["follow", "depFollow"].map((name) =>
    server.fault(method(`daily-coreIndex-${name}`), { hold: true }),
  );
  // The follow-up is added after today's count was read, so the next load of the day must show one
  // more.
  addFollowUp(server.world, { staffId: deviceOf(server.world, PHONES.seller).staffId });
  await tab(page, "本年").click();
  // Both faults must have caught the year's requests before the day is chosen again. A press too
  // early could let them hold the day's requests instead, and the order of the answers would not
  // be tested.
  await expect.poll(() => late.map((fault) => fault.hits)).toEqual([1, 1]);
  await choose(page, "本日", "depFollow");
  // The day's answer is already in, so the next one to match is the held answer for the year. The
  // wait is set up before the release so that it cannot slip past.
  const answer = page.waitForResponse((one) => /depFollow/.test(one.request().postData() ?? ""));
  for (const fault of late) fault.release();
  await answer;
  // If the late answer won, the card would show the year's count in place of the day's.
  await expect.poll(() => figure(card(page, "跟进次数"))).toBe(today + 1);
  expect(await sum(rows(table(page, "已评论")), 1)).toBe(today + 1);
});

test("a refused first load doesn't look like a day without work", async ({
  page,
  phone,
  server,
}) => {
  // These refusals last, so that pressing the chosen period again fails as well. That makes two
  // hits for each method, as counted below.
  const faults = [TOTALS, DEPARTMENTS].map((path) =>
    server.fault(path, { ...REFUSED, lasting: true }),
  );
  await openDashboard(page, phone);
  await expect(card(page, "总商机")).toContainText("—");
  await tab(page, "本日").click();
  await expect(page.getByText("统计繁忙")).toBeVisible();
  await expect.poll(() => faults.map(({ hits }) => hits)).toEqual([2, 2]);
  for (const fault of faults) fault.end();
  // One press on the table's button has to bring back the card too, though its figures come from
  // another method.
  await button(table(page, "总商机"), "重试").click();
  await expect(row(page, "东门女装组")).toBeVisible();
  await expect(card(page, "总商机")).not.toContainText("—");

  for (const [name, path, column] of [
    ["产品售卖", PRODUCTS, "应续费"],
    ["市场动态", MARKETS, "新增商机"],
  ] as const) {
    // This refusal is spent on the first request, so the press on 重试 gets a true answer without an
    // end() call.
    server.fault(path, REFUSED);
    await tab(page, name).click();
    await expect(header(page, column)).toContainText("—");
    await button(table(page, column), "重试").click();
    await expect(header(page, column)).toContainText(/[1-9]/);
  }

  server.fault(MARKETS, REFUSED);
  await tab(page, "本月").click();
  await expect(header(page, "新增商机")).toContainText("—");
  await button(table(page, "新增商机"), "重试").click();
  await expect(header(page, "新增商机")).toContainText(/[1-9]/);

  // Pressing the period that is already chosen asks the server again, so this refusal meets a
  // panel that has shown figures before.
  server.fault(MARKETS, REFUSED);
  await tab(page, "本月").click();
  // The button stands at the end of the list, so the wheel is turned again until it comes into
  // view.
  await expect(async () => {
    await page.mouse.move(200, 600);
    await page.mouse.wheel(0, 2000);
    await expect(button(page, "点击重新加载")).toBeInViewport({ timeout: 500 });
  }).toPass();
  // Counted after the refused request, so exactly one more must follow the press.
  const before = asked(server, MARKETS);
  await button(page, "点击重新加载").click();
  await expect.poll(() => asked(server, MARKETS)).toBe(before + 1);
});

test("no panel shows undefined or NaN for a bare answer, or a full one's figures under wrong names", async ({
  page,
  phone,
}) => {
  // The route below reads this variable when it answers, so a new value changes the following
  // answers without a new route. The loop header assigns to it too.
  let data: unknown = null;
  await openDashboard(page, phone);
  // Set up after the dashboard has opened, so that the app starts on the server's own answers.
  await page.route("**/api.do*", (route) => route.fulfill({ json: { code: 0, data } }));
  // First no data at all, then one row that has just its ids and one that has nothing.
  for (data of [null, { rows: [{ id: 1, depId: 1 }, {}] }]) {
    for (const name of "产品售卖 市场动态 员工分析 321指标 跟进 客户 业绩".split(" ")) {
      await choose(page, name, "tq-brivo");
      // A panel that is still loading would pass the next check for the wrong reason.
      await expect(page.getByRole("progressbar")).toHaveCount(0);
      await expect(page.locator("body")).not.toContainText(/undefined|NaN|null/);
    }
  }

  // No two figures are alike, so one shown under a wrong caption cannot match by chance.
  data = {
    ...{ potentialNum: 61, avgPotentialNum: 5, selfPotentialNum: 42, avgSelfPotentialNum: 3 },
    ...{ followNum: 93, avgFollowNum: 7, deepFollowNum: 24, avgDeepFollowNum: 2 },
    ...{ sellerNum: 38, unReachNum: 17, formalNum: 45, avgFormalNum: 6 },
    ...{ proPerf: 850, proPerfCompleteRate: "68%", payPerf: 730, payPerfCompleteRate: "59%" },
  };
  // The texts are what an element's parts give when joined without a gap. In "人均成交 645" the
  // average 6 is followed by the count 45, and in "发生68%850" the rate by the amount.
  for (const [name, ...cards] of [
    ["商机", "总商机61人均 5", "自建商机42人均 3", "销售人数 38未达标人数 17"],
    ["跟进", "跟进次数93人均 7", "深度跟进24人均 2", "销售人数 38未达标人数 17"],
    ["客户", "成交人均成交 645"],
    ["业绩", "发生68%850", "回款59%730"],
  ] as const) {
    await choose(page, name, "tq-brivo");
    for (const text of cards) {
      // Outer elements contain the text as well and come earlier in the document, so the last
      // match is the one nearest to the figures.
      await expect(page.locator("div").filter({ hasText: text }).last()).toBeVisible();
    }
  }
});

test("a product's departments add up to its figure, and no total is cut off", async ({
  page,
  phone,
}) => {
  await openDashboard(page, phone, PHONES.boss);
  await turnBackAYear(page);
  await tab(page, "本年").click();
  await choose(page, "产品售卖", PRODUCTS);
  const products = table(page, "应续费");
  const till = await figure(cell(row(page, "收银系统"), 2));
  const before = await sum(rows(products), 2);
  await button(page, "展开收银系统").click();
  await expect(row(page, "东门档口")).toBeVisible();
  // The amounts can have decimals, and adding them in another order may differ in the last digits.
  // Three places accept a difference below 0.0005.
  expect(await sum(rows(products), 2)).toBeCloseTo(before + till, 3);
  // A part whose content is wider than its box is cut off. One pixel is allowed, because both
  // widths are rounded to whole pixels.
  const cutOff = await products
    .getByRole("columnheader")
    .locator("div")
    .evaluateAll((parts) => parts.filter((part) => part.scrollWidth > part.clientWidth + 1).length);
  expect(cutOff).toBe(0);

  await tab(page, "产品").click();
  await expect(row(page, "扫码枪")).toBeVisible();
  await expect(row(page, "东门档口")).toBeHidden();
});

test("2,000 markets are summed and sorted on the phone, and few are drawn", async ({
  page,
  phone,
  server,
}) => {
  // The header's figures follow from these rows: 1 + 2 + … + 2000 = 2000 × 2001 / 2 = 2001000, and
  // 2000 × 2 = 4000.
  const markets = Array.from({ length: 2000 }, (_, n) => ({
    marketName: `第${n + 1}市场`,
    newPotentialNum: n + 1,
    totalPotentialNum: 2,
  }));
  server.fault(MARKETS, { lasting: true, envelope: { code: 0, data: { rows: markets } } });
  await openDashboard(page, phone);
  await tab(page, "市场动态").click();
  await expect(header(page, "新增商机")).toContainText("2001000/4000");
  const sort = header(page, "新增商机").getByRole("button");
  // The first press sorts downwards, which brings market 2000 to the top, and the second upwards,
  // which brings market 1.
  await sort.click();
  await expect(button(page, "第2000市场")).toBeInViewport();
  await sort.click();
  await expect(button(page, "第1市场")).toBeInViewport();
  await expect(async () => {
    await page.mouse.move(200, 600);
    await page.mouse.wheel(0, 600);
    await expect(button(page, "第90市场")).toBeVisible({ timeout: 100 });
  }).toPass({ intervals: [50] });
  expect(await page.getByRole("row").count()).toBeLessThan(60);
  // Sorting and scrolling work on the rows already loaded, so the single request of the first load
  // must be enough.
  expect(asked(server, MARKETS)).toBe(1);
});

test("the staff analysis keeps its month, and its columns follow the month's groups", async ({
  page,
  phone,
  server,
}) => {
  const groups = method("daily-findStaffPerfRuleStat");
  // With no groups in the answer the analysis must still draw its tables, under columns of its
  // own. The fault lasts until end(), and the month pressed next gets the true groups.
  const empty = server.fault(groups, { lasting: true, envelope: { code: 0, data: { rows: [] } } });
  await openDashboard(page, phone, PHONES.boss);
  await tab(page, "本周").click();
  await choose(page, "员工分析", groups);
  await expect(header(page, "60%以下")).toHaveCount(2);
  await expect(button(page, /商机分析 说明$/)).toHaveCount(2);
  empty.end();
  const lastMonth = button(page, /^\d{4}-\d\d$/).first();
  await lastMonth.click();
  await expect(header(page, "年入职").first()).toBeVisible();

  await tab(page, "市场动态").click();
  // The months belong to the staff analysis alone: the other tabs keep the week, and the month is
  // still chosen on the way back.
  await expect(tab(page, "本周")).toHaveAttribute("aria-selected", "true");
  await tab(page, "员工分析").click();
  await expect(lastMonth).toHaveAttribute("aria-selected", "true");
  await button(page, "业绩完成度统计 说明").click();
  await expect(page.getByText("- 业绩：发生业绩")).toBeVisible();
  await button(page, "确定").click();
  await button(table(page, "年入职"), "展开东门档口").click();
  await button(page, "东门女装组").click();
  await expect(tab(page, "员工分析")).toBeHidden();
  await expect(row(page, "女装一队")).toBeVisible();
});

test("a salesperson sees their own products and the sellers' analysis", async ({ page, phone }) => {
  await openDashboard(page, phone, PHONES.seller);
  // An array of texts fixes the number and the order of the tabs, so an additional panel fails the
  // test too.
  await expect(page.getByRole("tab", { name: /指标|售卖|动态|分析/ })).toHaveText([
    "产品售卖",
    "员工分析",
  ]);
  await expect(
    table(page, "应续费").getByRole("columnheader").filter({ hasText: /[1-9]/ }),
  ).not.toHaveCount(0);
  // The buttons that lead to other people's figures must be missing; the header figure above shows
  // that the table has loaded by now.
  await expect(button(page, /^(查看更多|展开)/)).toHaveCount(0);
  await tab(page, "员工分析").click();
  await expect(row(page, "陈志强")).toBeVisible();
  await expect(button(page, / 说明$/)).toHaveText([/销售商机分析/]);
});

test("an operator sees only the operators' analysis", async ({ page, phone }) => {
  await openDashboard(page, phone, PHONES.operator);
  // This list has one entry, so the products, the markets and the index panel must all be absent
  // for this account.
  await expect(page.getByRole("tab", { name: /指标|售卖|动态|分析/ })).toHaveText(["员工分析"]);
  await expect(row(page, "罗建国")).toBeVisible();
  await expect(button(page, / 说明$/)).toHaveText([/运营商机分析/]);
});
