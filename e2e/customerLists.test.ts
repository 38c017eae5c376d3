/*
 * Drives the lists of customers and opportunities in a browser: assigning, sorting, starring,
 * following up, reviewing and searching. beforeEach starts the app, and a test then opens a list
 * by its route, in some cases with a parameter that picks the tab or the customers. The number in
 * the selected tab is the usual measure: countOf reads it first, and after the action the tab must
 * show the expected new number. Company pages open in an iframe over the list, and several tests
 * check that a change made there reaches the list below. The server's world is read where the
 * screen alone would not prove the result.
 */
import type { Page } from "@playwright/test";
import { starsOf, workOf } from "../server/world/crm/customerWork";
import { factsOf } from "../server/world/crm/facts";
import { addCustomer } from "../server/world/customers";
import { expect, test } from "./fixtures";
import { button } from "./locators";

/**
 * The tests add their customers and stars in this employee's name, so it has to be the one whose
 * lists the app shows.
 */
const MANAGER = 880201;
const LIST = "tq-brivo-customer-list";

const cards = (page: Page) => page.getByTestId("crm-card");
const currentTab = (page: Page) => page.getByRole("tab", { selected: true });

/**
 * Waits until the selected tab ends in a digit, as text read too early would hold no count. 未分配12
 * gives 12. Exactly one tab may be selected, or the locator matches several and throws.
 */
async function countOf(page: Page): Promise<number> {
  await expect(currentTab(page)).toHaveText(/\d$/);
  return Number((await currentTab(page).textContent())?.match(/\d+$/)?.[0]);
}

test.beforeEach(async ({ page, phone }) => {
  await phone.startApp();
  await expect(page.getByText("待办").first()).toBeVisible();
});

test("a manager hands all customers but one to a follower", async ({ page, phone, server }) => {
  await phone.openRoute("ClientFollowDistributeScreen");
  const waiting = await countOf(page);
  await button(page, "批量选择").click();
  // Pressed with nothing selected on purpose: the app must ask for customers first.
  await button(page, "分配").click();
  await expect(page.getByText("请选择客户")).toBeVisible();
  await page.getByRole("checkbox", { name: "全选全部" }).click();
  // Takes one customer out of the full selection. With 12 waiting, 11 stay selected, and the one
  // left over is what 未分配1 counts at the end.
  await page.getByRole("checkbox", { checked: true }).first().click();
  await expect(page.getByText(`已选 ${waiting - 1}`)).toBeVisible();

  await button(page, "分配").click();
  // The panel can't be confirmed until a follower has been chosen.
  await expect(button(page, "确定")).toBeDisabled();
  await page.getByRole("button", { name: /跟进人/ }).click();
  await page.getByText("曾小梅").click();
  await button(page, "确定").click();
  const question = page.getByRole("alertdialog");
  await expect(question).toContainText("是否将选择的客户分配给曾小梅跟进，截止时间");
  // While the answer is held, the question is gone but the panel's button must stay disabled, so
  // the same assignment can't be sent twice.
  const held = server.fault("tq-brivo-customer-batchAssignUser", { hold: true });
  await question.getByRole("button", { name: "确定" }).click();
  await expect(question).toBeHidden();
  await expect(button(page, "确定")).toBeDisabled();
  held.release();

  await expect(currentTab(page)).toHaveText("未分配1");
  // The button is back, which shows that a finished assignment also ends the selection.
  await expect(button(page, "批量选择")).toBeVisible();
  await page.getByRole("tab", { name: "已分配" }).click();
  await expect(page.getByText("分配跟进：曾小梅").first()).toBeVisible();
});

test("opportunities are sorted, and the panel drops the default follower", async ({
  page,
  phone,
  server,
}) => {
  // The filter and order of the latest list request. Before there is one, Object turns undefined
  // into an empty object, so a poll keeps trying instead of throwing.
  const lastRequest = () =>
    Object(server.requests.findLast(({ path }) => path === "tq-brivo-potentialUser-list")?.body)
      .jsonParam;
  await phone.openRoute("BusinessFollowDistributeScreen");
  // The count with the default follower applied. Dropping that filter must give more.
  const own = await countOf(page);
  await button(page, "按修改时间倒序").click();
  await page.getByRole("radio", { name: "按上次跟进升序" }).click();
  await expect(button(page, "按上次跟进升序")).toHaveAttribute("aria-expanded", "false");
  await expect.poll(lastRequest).toMatchObject({ orderBy: "last_follow_date", orderByDesc: false });

  await button(page, "高级筛选").click();
  await expect(page.getByRole("button", { name: /跟进人.*林晓雯/ })).toBeVisible();
  await button(page, "重置").click();
  await button(page, "确定").click();
  await expect.poll(() => countOf(page)).toBeGreaterThan(own);
  // The key has to be absent altogether, not sent with an empty value.
  expect(lastRequest()).not.toHaveProperty("followUserId");
});

test("a starred customer shows under 星标客户, and leaves that tab when the star is removed", async ({
  page,
  phone,
  server,
}) => {
  const { world } = server;
  // A time just past now makes this the newest customer, so its star can be pressed without
  // scrolling to it.
  const { customerId } = addCustomer(world, {
    staffId: MANAGER,
    name: "新来的店",
    since: world.now() + 1,
  });
  await phone.openRoute("FormalListScreen", { pageFrom: "client" });
  const star = page.getByRole("switch", { name: "星标 新来的店" });
  await star.click();
  await expect(star).toBeChecked();
  await page.getByRole("tab", { name: "星标客户" }).click();
  const starred = await countOf(page);
  // The star must also work while customers are being selected.
  await button(page, "批量选择").click();
  await star.click();
  await expect(currentTab(page)).toHaveText(`星标客户${starred - 1}`);
  // The row could leave the tab without the server knowing, so the world is checked as well.
  expect(starsOf(world, MANAGER).has(customerId)).toBe(false);

  // Selecting must still work after a row has left the list. In this tab 分配 isn't offered, and 交接
  // asks for an owner before it goes on.
  await page.getByRole("checkbox", { name: "全选" }).click();
  await expect(button(page, "分配")).toBeHidden();
  await button(page, "交接").click();
  await expect(page.getByText("请先选择归属人")).toBeVisible();
});

test("星标客户 keeps the rows in view when a star above them was removed on a company page", async ({
  page,
  phone,
  server,
}) => {
  const { world } = server;
  // This is the set the world itself uses: adding to it or deleting from it changes what the
  // server answers.
  const starred = starsOf(world, MANAGER);
  // Each shop is a second older than the one before, so 第0店 comes first and 第30店 has 30 of them
  // above it.
  for (let n = 0; n < 45; n += 1) {
    const since = world.now() - n * 1000;
    starred.add(addCustomer(world, { staffId: MANAGER, name: `第${n}店`, since }).customerId);
  }
  await phone.openRoute("FormalListScreen", { pageFrom: "client", tabState: "2" });
  const count = await countOf(page);
  const row = page.getByText("第30店");
  await phone.scrollDownTo(row);
  const place = await row.boundingBox();

  await phone.openRoute("WebScreen", { url: `${server.url}/crm-mini/phone/#/` });
  // A set keeps the order of insertion and the 45 shops went in last, so the 40th from the end is
  // number 45 - 40 = 5, 第5店. It lies above the row in view, where a removal would normally pull
  // that row up. The 0 is there for the type, as at may return undefined.
  starred.delete([...starred].at(-40) ?? 0);
  // Starts listening before the click, or the request might be missed.
  const reload = page.waitForRequest(/api\.do/);
  await button(page.frameLocator("iframe").locator("body"), "收藏客户").click();
  await reload;
  await phone.emit("hardwareBackPress");
  await expect(currentTab(page)).toHaveText(`星标客户${count - 1}`);
  await expect(row).toBeInViewport();
  // The same box to the pixel, although the list has become one row shorter above it.
  expect(await row.boundingBox()).toEqual(place);
});

test("back closes what is open in a list before it leaves the list", async ({ page, phone }) => {
  await phone.openRoute("FormalListScreen");
  // Used here as a wait for the loaded list. The number itself isn't needed.
  await countOf(page);
  await button(page, "批量选择").click();
  await page.getByRole("checkbox", { name: "全选" }).click();
  await button(page, "按成交时间倒序").click();
  const order = page.getByRole("radiogroup", { name: "排序" });
  await expect(order).toBeVisible();

  // Three presses undo three layers from the top down: the sort panel, the selection, and at last
  // the list itself. The ticked box after the first press shows that just one layer was closed.
  await page.keyboard.press("Escape");
  await expect(order).toBeHidden();
  await expect(page.getByRole("checkbox", { name: "全选" })).toBeChecked();
  await page.keyboard.press("Escape");
  await expect(button(page, "批量选择")).toBeVisible();
  await page.keyboard.press("Escape");
  await expect(button(page, "更多")).toBeVisible();
});

test("a failed list says so, and a long one draws only what is in view", async ({
  page,
  phone,
  server,
}) => {
  // The rows have no number of clerks and no owner, so the card has to show a dash for both.
  const rows = Array.from({ length: 5000 }, (_, n) => ({
    id: n + 1,
    name: `店${n}`,
    clerkNum: null,
  }));
  server.fault(LIST, { envelope: { code: -1, msg: "系统繁忙" } });
  await phone.openRoute("FormalListScreen");
  await expect(page.getByRole("alertdialog")).toContainText("系统繁忙");
  await button(page, "确定").click();
  // After a failure the text for an empty list must not appear, since nothing is known about the
  // customers.
  await expect(page.getByText("暂无数据")).toBeHidden();
  // The earlier refusal was used up by the first load, so this answer meets the retry.
  server.fault(LIST, { envelope: { code: 0, data: { total: 5000, rows } } });
  await button(page, "点击重新加载").click();
  await expect(cards(page).first()).toHaveText("店0店员数：-归属人：-");
  await cards(page).first().hover();
  // One very long scroll, far past the rows drawn at first. Of the 5000 fewer than 40 may be in
  // the DOM afterwards.
  await page.mouse.wheel(0, 60_000);
  await expect(page.getByText("店0", { exact: true })).toBeHidden();
  expect(await cards(page).count()).toBeLessThan(40);
});

test("a list of one customer closes once the customer is followed up, even under a company page", async ({
  page,
  phone,
  server,
}) => {
  // The filter leaves one customer, so once that one is done the list has nothing more to offer.
  await phone.openRoute("FormalListScreen", { filterData: { formalUserIds: [40001] } });
  await expect(currentTab(page)).toHaveText("全部1");
  await phone.openRoute("WebScreen", { url: `${server.world.origin}/crm-mini/phone/#/` });
  await page.frameLocator("iframe").getByRole("button", { name: "跟进完成" }).click();
  // The list must go although it isn't on top, and the company page above it must stay. Simply
  // going back one step would close the wrong one.
  await expect(page.getByText("正式客户")).toHaveCount(0);
  await expect(page.locator("iframe")).toBeVisible();
});

test("a follow-up moves the customer from 待跟进 to 已服务", async ({ page, phone, server }) => {
  const { customerId } = addCustomer(server.world, { staffId: MANAGER, name: "等着的店" });
  // Puts the customer on the list of those waiting, due on a day long past.
  workOf(server.world).toServe.set(customerId, { dueDay: "2020-01-01" });
  await phone.openRoute("WaitServiceListScreen");
  const waiting = await countOf(page);
  await cards(page)
    .filter({ hasText: "等着的店" })
    .getByRole("button", { name: "新增跟进" })
    .click();
  await expect(page.getByText("等着的店-跟进")).toBeVisible();

  const form = page.frameLocator("iframe");
  await form.getByLabel("跟进内容").fill("已上门培训");
  // The first save ends in a network error, and the user presses the button again with the same
  // text.
  server.fault("/api/workphone/customerServeLog/add", { cut: "after" });
  await form.getByRole("button", { name: "保存" }).click();
  await expect(form.getByRole("status")).toHaveText(/网络异常/);
  await form.getByRole("button", { name: "保存" }).click();
  await expect(currentTab(page)).toHaveText(`待跟进${waiting - 1}`);
  // Two presses, one follow-up. A second entry would mean that the repeated save was taken for a
  // new one.
  expect(
    factsOf(server.world).followUps.filter((one) => one.customerId === customerId),
  ).toHaveLength(1);

  await page.getByRole("tab", { name: "已服务" }).click();
  await expect(cards(page).filter({ hasText: "等着的店" })).toContainText("已上门培训");
  await phone.openRoute("FormalDetailScreen", { id: customerId });
  await page.getByRole("tab", { name: "历史记录" }).click();
  // The text may be on the page more than once, so the check takes the last match.
  await expect(page.getByText("已上门培训").last()).toBeInViewport();
});

test("a follow-up from 待交接 takes the customer off that list only", async ({
  page,
  phone,
  server,
}) => {
  const { customerId } = addCustomer(server.world, { staffId: MANAGER, name: "交来的店" });
  const { toJoin, toServe } = workOf(server.world);
  // The customer waits on both lists at once, which is needed to show that the follow-up clears
  // one of them and leaves the other.
  for (const list of [toJoin, toServe]) list.set(customerId, { dueDay: "2020-01-01" });
  await phone.openRoute("WaitServiceListScreen", { tabState: "4" });
  const waiting = await countOf(page);
  const card = cards(page).filter({ hasText: "交来的店" });
  await button(card, "新增跟进").click();
  const form = page.frameLocator("iframe");
  await form.getByLabel("跟进内容").fill("已认识老板");
  await form.getByRole("button", { name: "保存" }).click();
  await expect(currentTab(page)).toHaveText(`待交接${waiting - 1}`);
  await expect(card).toBeHidden();
  // Read from the world, in the order toJoin, toServe.
  expect([toJoin, toServe].map((list) => list.has(customerId))).toEqual([false, true]);
});

test("a review takes an inactive customer off its list", async ({ page, phone }) => {
  await phone.openRoute("WaitServiceListScreen", { tabState: "1" });
  const inactive = await countOf(page);
  await expect(cards(page).first()).toContainText(/失活\d+天/);
  await button(page, "输入复查内容").first().click();
  // The placeholder contains the customer's name, which the test doesn't know, so a pattern stands
  // in for it.
  await page.getByPlaceholder(/^请输入对.+的复查结果$/).fill("已转行");
  await button(page, "确定").click();
  await expect(currentTab(page)).toHaveText(`失活复查${inactive - 1}`);
});

test("quick search finds a customer and remembers the text", async ({ page, phone, server }) => {
  // The plus sign and the capital letters are there to make the search harder: b1+1 has to be
  // taken as plain text, and has to match whatever the case.
  addCustomer(server.world, { staffId: MANAGER, name: "AB1+1服饰" });
  await phone.openRoute("FormalListScreen");
  await button(page, "搜索").click();
  const field = page.getByPlaceholder("名称、手机号、编号、档口、小票地址");
  await expect(field).toBeFocused();
  await field.fill("b1+1");
  await field.press("Enter");
  // An exact match finds the element that holds nothing but the matching part. It is coloured and
  // keeps the capitals of the name, not the small letter that was typed.
  await expect(page.getByText("B1+1", { exact: true })).toHaveCSS("color", "rgb(255, 68, 51)");
  await button(page, "清除").click();
  // The remembered search is offered as it was typed, in small letters, and pressing it searches
  // again.
  await button(page, "b1+1").click();
  await expect(page.getByText("AB1+1服饰", { exact: true })).toBeVisible();
});
