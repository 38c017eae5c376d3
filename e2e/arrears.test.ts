/*
 * Drives the arrears list of the phone app in a browser, against a server whose answers a test can
 * hold back, replace or refuse. The tests go through the views that lead to the list, its shop,
 * seller and period filters, failures and retries, renewal after an absence, a very long list, and
 * the call and statement buttons of a card. Results are checked on the page, in the requests the
 * server recorded and in the native calls the phone recorded. A fault has to be set before the
 * action whose request it should catch, and without `lasting` it is used up by one request.
 */
import type { Page } from "@playwright/test";
import type { WorkPhoneServer } from "../server/server";
import { boundContact } from "../server/world/bindings";
import { changePlan } from "../server/world/plan";
import { PHONES } from "../server/world/sessions";
import { giveRenkaProfile, setTaskMode } from "../server/world/tasks";
import { expect, test } from "./fixtures";
import { button } from "./locators";
import { first } from "./samples";

const SHOPS = "/api/workphone/arrears/shop-list";
const SELLERS = "/api/workphone/arrears/seller-list";
const LIST = "/api/workphone/arrears/client-list";
const BILL = "/api/workphone/arrears/bill-pdf";
const NOBODY_OWES = "当前周期暂无欠款客户";

const cards = (page: Page) => page.getByTestId("arrears-card");
const option = (page: Page) => page.getByTestId("ai-task-category-option-arrears");
/**
 * Bodies come back in the order the server recorded them, so the length is the number of requests
 * sent and `.at(-1)` is the latest one.
 */
const asked = ({ requests }: WorkPhoneServer, path: string) =>
  requests.filter((one) => one.path === path).map(({ body }) => body);
/**
 * Code 0 marks an answer as successful, where the refusals below use -1 with a message. The result
 * is spread into a fault beside options such as `hold` or `lasting`.
 */
const answer = (data: object) => ({ envelope: { code: 0, data } });

/**
 * A digit in the option shows that the count has arrived before the list is opened. Pass false
 * where the count can't be waited for, as when the shop list is refused.
 */
async function openArrears(page: Page, withCount = true): Promise<void> {
  await button(page, "筛选任务分类").click();
  if (withCount) await expect(option(page)).toContainText(/\d/);
  await option(page).click();
}

/**
 * `row` may be just a part of the radio's name, since Playwright matches a plain string as a
 * substring. Waiting for the dialog to go keeps the next press of a test from landing on a sheet
 * that is still closing.
 */
async function choose(page: Page, cell: string, row: string): Promise<void> {
  await button(page, cell).click();
  await page.getByRole("radio", { name: row }).click();
  await button(page, "确定").click();
  await expect(page.getByRole("dialog")).toBeHidden();
}

// The same steps run in three views. They differ in what is set in the server's world before the
// app starts and in the control that leads back to the ordinary tasks.
for (const view of ["AI", "plan", "Renka"]) {
  test(`the ${view} view counts the debtors, lists them and closes the list again`, async ({
    page,
    phone,
    server,
  }) => {
    if (view === "plan") changePlan(server.world, PHONES.first, { defaultView: "NEW" });
    if (view === "Renka") giveRenkaProfile(server.world, PHONES.first);
    await phone.startApp();
    await button(page, "筛选任务分类").click();
    // The pattern waits for a number of at least two digits. The badge is read only after that, so
    // a count that hasn't arrived yet can't be taken for it.
    await expect(option(page)).toContainText(/\d\d/);
    const badge = /\d+/.exec(await option(page).innerText())?.[0];
    await option(page).click();

    await expect(cards(page).first()).toBeVisible();
    // The segment must repeat the number read from the option: with a badge of 12 its whole text
    // has to be 欠款催收12.
    await expect(page.getByTestId("ai-task-category-segment-arrears")).toHaveText(
      `欠款催收${badge}`,
    );
    // The count and the list share one request for the shops. If opening the list asked again, the
    // length would be 2.
    expect(asked(server, SHOPS)).toHaveLength(1);

    if (view === "plan") await page.getByRole("tab", { name: "今日待办" }).click();
    else await page.getByTestId("ai-task-category-segment-all").click();
    await expect(cards(page)).toHaveCount(0);
    // The pattern fits `ai-task-card` and `ai-task-purchase-order-card` but not `arrears-card`, so
    // a match proves that ordinary tasks are back.
    await expect(page.getByTestId(/^ai-task(-purchase-order)?-card$/).first()).toBeVisible();
  });
}

test("the legacy list has the arrears on one of its tracks only", async ({
  page,
  phone,
  server,
}) => {
  setTaskMode(server.world, PHONES.first, "LEGACY_QNDA");
  const tab = (name: string | RegExp) => page.getByRole("tab", { name });
  await phone.startApp();
  // This wait gives the next line its meaning: a count of zero would also pass on a page that has
  // drawn nothing yet.
  await expect(tab(/^全部/)).toBeVisible();
  await expect(tab(/欠款催收/)).toHaveCount(0);

  await tab("成交经营").click();
  await tab(/欠款催收.*\d/).click();
  await expect(cards(page).first()).toBeVisible();
  // Changing the track has to remove both the debtors' cards and their tab, though the tab was the
  // selected one.
  await tab("未成交跟进").click();
  await expect(cards(page)).toHaveCount(0);
  await expect(tab(/欠款催收/)).toHaveCount(0);
});

test("a Quenda login has no arrears and asks for none", async ({ page, phone, server }) => {
  // The serial number decides whose login the app gets, so the answer must be in place when the
  // app starts.
  await phone.startApp({ phone: (one) => one.answer("SNModule", "getSN", "WP2026A0007") });
  await page.getByText("成交经营").click();
  await expect(page.getByText("全部").first()).toBeVisible();
  await expect(page.getByText("欠款催收")).toHaveCount(0);
  // Looking for the word in the whole path covers the four endpoints above and others that contain
  // it.
  expect(server.requests.filter(({ path }) => path.includes("arrears"))).toEqual([]);
});

test("each filter changes the list, and a slow answer to an earlier one is dropped", async ({
  page,
  phone,
  server,
}) => {
  await phone.startApp();
  await openArrears(page);
  await expect(cards(page).first()).toBeVisible();

  // The row named 迟到 makes this answer recognisable if it is ever shown. The fault catches the
  // request sent by the change of shop; the later request for a seller gets the server's ordinary
  // answer and overtakes it.
  const slow = server.fault(LIST, { hold: true, ...answer({ rows: [{ dwid: 1, name: "迟到" }] }) });
  await choose(page, "东门档口", "西城档口");
  // While the new shop's list is pending, the old shop's cards must be gone, yet the page may not
  // claim that nobody owes anything.
  await expect(cards(page)).toHaveCount(0);
  await expect(page.getByText(NOBODY_OWES)).toBeHidden();

  await button(page, "筛选店员").click();
  const search = page.getByLabel("搜索店员姓名或工号");
  await search.fill("无此人");
  await expect(page.getByText("未找到匹配店员")).toBeVisible();
  // The space in front and the small letters still find YH006, so the search ignores both. The row
  // for all sellers stays in the result, which makes two radios.
  await search.fill(" yh006");
  await expect(page.getByRole("radio")).toHaveText(["全部店员", "YH006，何俊杰"]);
  await page.getByRole("radio", { name: "何俊杰" }).click();
  await button(page, "确定").click();
  await expect(cards(page).first()).toBeVisible();
  expect(asked(server, LIST).at(-1)).toMatchObject({ shopId: "5002", sellerId: "880206" });
  // Listening starts before the release, as the response could otherwise pass unnoticed. Checking
  // that 迟到 is absent proves something only once that response has arrived.
  const late = page.waitForResponse((one) => one.url().includes(LIST));
  slow.release();
  await late;
  await expect(button(page, "筛选店员")).toHaveText("何俊杰");
  await expect(page.getByText("迟到")).toBeHidden();

  await choose(page, "筛选店员", "全部店员");
  await choose(page, "上月", "本月");
  await expect(button(page, "本月")).toBeVisible();
  await expect(cards(page).first()).toBeVisible();
  // For all sellers the property must be left out altogether. A `sellerId` with an empty value
  // would fail here.
  expect(asked(server, LIST).at(-1)).not.toHaveProperty("sellerId");
});

test("the wheel reaches today on a phone that has run for days", async ({ page, phone }) => {
  // Months count from zero in `Date`, so this is noon on 10 March 2027. The clock is installed
  // before the app starts, so the app reads it from the beginning.
  await page.clock.install({ time: new Date(2027, 2, 10, 12) });
  await phone.startApp();
  await openArrears(page, false);
  const openPeriods = async () => {
    await button(page, "上月").click();
    await expect(page.getByRole("dialog")).toBeVisible();
    // The sheet slides by the test's clock. On a slow machine it seems to stop, and a press misses.
    await page.clock.runFor(400);
  };
  // The sheet is opened once on the 10th and cancelled. If it kept that day as its limit, the
  // opening on the 13th would show it.
  await openPeriods();
  await button(page, "取消").click();
  await expect(page.getByRole("dialog")).toBeHidden();

  // The tab starts afresh on a new day, but only when it next looks at the clock.
  await page.clock.setSystemTime(new Date(2027, 2, 13, 12));
  await openPeriods();
  await page.getByRole("radio", { name: "本月" }).click();
  await page.getByRole("tab", { name: "结束时间" }).click();
  // A wheel that still ended on the 10th would have no row for the 13th. `exact` keeps longer
  // texts containing it from matching.
  await expect(page.getByText("13日", { exact: true })).toBeVisible();
  // Moving the end away from today turns the preset 本月 into 自定义, while the start stays on the 1st.
  // The filter then reads 03-01~03-12.
  await page.getByText("12日", { exact: true }).click();
  await expect(page.getByRole("radio", { name: "自定义" })).toBeChecked();
  await expect(page.getByRole("tab", { name: "结束时间" })).toContainText("2027-03-12");
  await button(page, "确定").click();
  await expect(button(page, "03-01~03-12")).toBeVisible();
});

test("each failure says what it is and can be tried again", async ({ page, phone, server }) => {
  const refusal = { envelope: { code: -1, msg: "账套正在结转" } };
  // The refusal lasts until `end()`, so it doesn't matter how often the app asks for the shops
  // before the message is checked.
  const noShops = server.fault(SHOPS, { ...refusal, lasting: true });
  await phone.startApp();
  await openArrears(page, false);
  await expect(page.getByText("门店加载失败，请点击上方重试")).toBeVisible();
  await expect(button(page, "上月")).toBeDisabled();
  noShops.end();

  // This answer succeeds but says that the service is unavailable. That is a state of its own,
  // with a disabled button in place of the retry.
  server.fault(SHOPS, answer({ businessAvailable: false }));
  await button(page, "加载失败，重试").click();
  await expect(page.getByText("Mivra服务暂时不可用，请稍后重试")).toBeVisible();
  await expect(button(page, "Mivra不可用")).toBeDisabled();

  server.fault(SELLERS, refusal);
  server.fault(LIST, refusal);
  // As the shop button is disabled now, pulling the list down is the way to try again. This time
  // the shops load, and sellers and list are refused once each.
  await phone.pullDown();
  await expect(page.getByText("账套正在结转")).toBeVisible();
  await page.getByRole("alertdialog").getByRole("button").click();
  await expect(page.getByText("页面出错了！")).toBeVisible();
  // A list that failed to load must not look like one without debtors.
  await expect(page.getByText(NOBODY_OWES)).toBeHidden();
  await expect(button(page, "筛选店员")).toBeHidden();
  await button(page, "点击重新加载").click();
  await expect(cards(page).first()).toBeVisible();

  // A successful answer without rows is the one case where the empty message belongs. The seller
  // filter has to stay, still showing its seller.
  server.fault(LIST, answer({ rows: [], total: 0 }));
  await phone.pullDown();
  await expect(page.getByText(NOBODY_OWES)).toBeVisible();
  await expect(button(page, "筛选店员")).toHaveText("林晓雯");
});

/**
 * The end of the list moves away as further pages load, so wheel and check are repeated together
 * until the text is in view. The pointer must be over the list, since the wheel acts on what lies
 * under it. The short timeout keeps a single try from using up the time.
 */
const scrollUntil = (page: Page, text: string) =>
  expect(async () => {
    await page.mouse.move(200, 500);
    await page.mouse.wheel(0, 1500);
    await expect(page.getByText(text)).toBeInViewport({ timeout: 200 });
  }).toPass({ intervals: [50] });

test("a next page that failed is asked for again", async ({ page, phone, server }) => {
  await phone.startApp();
  await openArrears(page);
  await expect(cards(page).first()).toBeVisible();

  // Set after the first cards are visible, the refusal hits the request for a following page.
  // Reaching the closing text afterwards proves that the retry continued the list.
  server.fault(LIST, { envelope: { code: -1, msg: "账套正在结转" } });
  await scrollUntil(page, "账套正在结转");
  await page.getByRole("alertdialog").getByRole("button").click();
  await button(page, "点击重新加载").click();
  await scrollUntil(page, "已加载全部数据");
});

test("a list that stays open is renewed after a long absence, and keeps its rows if that fails", async ({
  page,
  phone,
  server,
}) => {
  await phone.startApp();
  await openArrears(page);
  await expect(cards(page).first()).toBeVisible();
  // The refusal lasts, and `hits` tells when the app has asked again by itself. The cards must
  // survive that failure.
  const failure = server.fault(LIST, {
    envelope: { code: -1, msg: "账套正在结转" },
    lasting: true,
  });
  await phone.beAway(10);
  await expect.poll(() => failure.hits).toBe(1);
  await scrollUntil(page, "账套正在结转");
  await page.getByRole("alertdialog").getByRole("button").click();
  await expect(cards(page).first()).toBeVisible();

  failure.end();
  const rows = [{ dwid: 1, name: "还欠款的客户" }];
  // The single row has a name of its own, so seeing it proves that the data is new. The array
  // passed to `toHaveText` also demands exactly one card: the old rows are replaced, not added to.
  server.fault(LIST, { ...answer({ rows, total: 1 }), lasting: true });
  await button(page, "客户").click();
  await phone.letPass(10);
  await button(page, "待办").click();
  await expect(cards(page)).toHaveText([/还欠款的客户/]);
});

test("of 5,000 debtors few cards are drawn, and an expanded amount stays with its customer", async ({
  page,
  phone,
  server,
}) => {
  // Both first rows have 90 prepaid, but only the second has total arrears. The first therefore
  // shows 结余90 and the second 累计欠款678, which shows that the total goes before the balance. The
  // 12,345 of arrears is shortened to ≈1.23 in units of ten thousand.
  const rows = Array.from({ length: 5000 }, (_, n) => ({
    dwid: n + 1,
    name: `客户${n}`,
    arrears: 12_345,
    totalArrears: n === 1 ? 678 : 0,
    prepaid: 90,
    idleDays: 3,
  }));
  server.fault(LIST, { lasting: true, ...answer({ rows, total: rows.length }) });
  await phone.startApp();
  await openArrears(page);
  // Names run from 客户0 to 客户4999 without leading zeros, so only the first row contains 客户0.
  const amount = cards(page).filter({ hasText: "客户0" }).getByLabel("本期欠款 12345元");
  const opened = cards(page).getByRole("button", { expanded: true });
  for (const [n, balance] of ["结余90", "累计欠款678"].entries()) {
    const figures = new RegExp(`本期欠款≈1.23.万元${balance}.元未拿货3.天`);
    await expect(cards(page).nth(n)).toContainText(figures);
  }
  await amount.click();
  await expect(amount).toContainText("12345");

  // Four digits in a name mean row 1000 or later, so the list really has moved far down. Fewer
  // than 40 cards then show that rows out of view aren't kept in the page.
  await page.mouse.wheel(0, 300_000);
  await expect(
    cards(page)
      .filter({ hasText: /客户\d{4}/ })
      .first(),
  ).toBeVisible();
  expect(await cards(page).count()).toBeLessThan(40);
  // If the expanded state belonged to a place in the list and not to the customer, another card
  // would now be expanded.
  await expect(
    cards(page).filter({ has: page.getByRole("button", { expanded: true }), hasNotText: "客户0" }),
  ).toHaveCount(0);

  await page.mouse.wheel(0, -400_000);
  await expect(amount).toBeInViewport();
  // The first card may or may not have kept its state while out of view, and both are accepted. It
  // has to be open before the pull, which must shorten the amount again.
  if ((await opened.count()) === 0) await amount.click();
  await phone.pullDown();
  await expect(amount).toContainText("≈1.23");
});

test("a debtor is called, and only one statement is made at a time", async ({
  page,
  phone,
  server,
}) => {
  const customer = first(server.world.customers.filter(({ name }) => name === "深圳艾米外贸"));
  await phone.startApp();
  await openArrears(page);
  const card = cards(page).filter({ hasText: customer.name });
  await expect(card).toContainText("万元");
  await card.getByRole("button", { name: "拨打电话" }).click();
  await expect
    .poll(() => phone.calls("System", "openUrl"))
    .toMatchObject([{ args: [`tel:${customer.mobile}`] }]);

  const slow = server.fault(BILL, { hold: true });
  await card.getByRole("button", { name: "分享账单" }).click();
  await expect(card.getByRole("button", { name: "生成中" })).toBeDisabled();
  // The first card's button is called 生成中 now, so this finds the button of another card. The press
  // must start nothing: one shared file is expected below, and arrays must match in length.
  await button(page, "分享账单").first().click();
  slow.release();
  await expect(page.getByText("已复制客户微信号")).toBeVisible();
  await expect(card.getByRole("button", { name: "分享账单" })).toBeEnabled();

  // The name holds the customer and two dates of eight digits each, joined by 至.
  const name = new RegExp(`/对账单-${customer.name}-\\d{8}至\\d{8}\\.pdf$`);
  expect(await phone.calls("FileShareModule", "shareFile")).toMatchObject([
    { args: [expect.stringMatching(name), "application/pdf", "分享对账单"] },
  ]);
  expect(await phone.calls("Clipboard", "setString")).toMatchObject([
    { args: [boundContact(server.world, customer)?.wxAccount] },
  ]);
});

test("a statement whose list was left closes its toast, and only the next one is shared", async ({
  page,
  phone,
  server,
}) => {
  await phone.startApp();
  await openArrears(page);
  const slow = server.fault(BILL, { hold: true });
  await button(page, "分享账单").first().click();
  await expect(page.getByText("加载中...")).toBeVisible();
  // Leaving the list must close the loading toast although the statement is still held back.
  await page.getByTestId("ai-task-category-segment-all").click();
  await expect(page.getByText("加载中...")).toBeHidden();

  await openArrears(page);
  const next = cards(page).nth(1);
  const name = await next.getByRole("heading").innerText();
  await next.getByRole("button", { name: "分享账单" }).click();
  await expect(page.getByText("已复制客户微信号")).toBeVisible();
  // The abandoned statement is answered only after the second one was shared. It must not be
  // shared as well, which the single expected call checks.
  slow.release();
  await phone.pullDown();
  await expect(page.getByText("已复制客户微信号")).toBeHidden();
  expect(await phone.calls("FileShareModule", "shareFile")).toMatchObject([
    { args: [expect.stringContaining(name), "application/pdf", "分享对账单"] },
  ]);
});
