/*
 * Follows two whole working days through the app, one of a salesperson and one of a manager,
 * crossing from feature to feature. The steps of a test share one page and one world and run in
 * order: a figure read early, such as the number of tasks, is the base for what later steps
 * expect. The helpers read and figure wait for a text before taking a number from it, and scrollTo
 * finds cards in long lists. The world is arranged before the app starts, so that the needed
 * customers, debts and opportunities exist.
 */
import type { Locator, Page } from "@playwright/test";
import { unbind } from "../server/world/bindings";
import { addContact } from "../server/world/contacts";
import { workOf } from "../server/world/crm/customerWork";
import { addOpportunity } from "../server/world/crm/facts";
import { addCustomer } from "../server/world/customers";
import { LEVEL, staffOf } from "../server/world/people";
import { visitedFriends } from "../server/world/sampleVisits";
import { deviceOf, PHONES } from "../server/world/sessions";
import { expect, test } from "./fixtures";
import { button, tab } from "./locators";
import { header } from "./reports";
import { first } from "./samples";

// Where the features meet. Each figure is read from one screen and expected on the next, so no
// figure of the sample company is written here.

test.slow();

/** A customer whose old debt keeps it at the top of the arrears on any day. */
const DEBTOR = "深圳艾米外贸";

const group = (within: Page | Locator, name: string | RegExp) =>
  within.getByRole("group", { name });
/**
 * Keeps the matches that can be seen, so the same words in a hidden part of the page do not count.
 */
const shown = (page: Page, text: string | RegExp) => page.getByText(text).filter({ visible: true });
const back = (page: Page) => button(page, "返回").click();

/** What the pattern's group matches in the element, once its text is there. */
async function read(element: Locator, pattern: RegExp): Promise<string> {
  // Waits until the text matches, since a figure may arrive later than its element.
  await expect(element).toContainText(pattern);
  return pattern.exec((await element.textContent()) ?? "")?.[1] ?? "";
}

/**
 * Without a pattern of its own it takes the first run of digits. A stricter pattern also makes the
 * read wait longer, for example until the number is not 0.
 */
const figure = async (element: Locator, pattern = /(\d+)/) => Number(await read(element, pattern));

async function scrollTo(page: Page, target: Locator): Promise<void> {
  await page.mouse.move(200, 500);
  await expect(async () => {
    // A long list may not have drawn the target yet. The wheel brings it into the page first, and
    // from then on the browser can scroll straight to it.
    if (await target.count()) await target.scrollIntoViewIfNeeded({ timeout: 300 });
    else await page.mouse.wheel(0, 500);
    await expect(target).toBeInViewport({ timeout: 200 });
  }).toPass({ intervals: [50] });
}

async function searchFriends(page: Page, name: string): Promise<void> {
  const field = page.getByPlaceholder("搜索备注名 / 昵称 / 微信号");
  await field.fill(name);
  await field.press("Enter");
}

async function openFriend(page: Page, name: string): Promise<void> {
  await searchFriends(page, name);
  const rows = button(page, /上次联系/);
  // The array has one entry, so this waits until the search has left a single row with that name.
  // Before that the old list is still shown, and the click would find several rows.
  await expect(rows).toHaveText([new RegExp(name)]);
  await rows.click();
}

test("a salesperson's day: an order, a visit, a debtor and a binding", async ({
  page,
  phone,
  server: { world },
}) => {
  const buyer = first(world.contacts);
  const { newcomer } = visitedFriends(world);
  // The test is about a salesperson's view, so the account is set to the staff level before the
  // app loads it.
  staffOf(world, buyer.staffId).level = LEVEL.staff;
  addContact(world, { staffId: buyer.staffId, nickname: "艾米的采购" });
  const { customerId } = first(world.customers.filter(({ name }) => name === DEBTOR));
  // Frees the debtor from its present friends, so that the friend bound later in the test is the
  // one who brings its figures.
  for (const one of world.bindings) if (one.customerId === customerId) unbind(world, one);
  await phone.startApp();
  const allTasks = button(page, /^全部，\d+项$/);
  // The later steps expect this number less the tasks done so far, so none of them can run alone
  // or in another order.
  const tasks = await figure(allTasks);

  await test.step("an order's card leads to its message, its friend and the friend's tags", async () => {
    const card = page.getByTestId("ai-task-purchase-order-card").filter({ hasText: buyer.alias });
    const line = button(card, /^查看第2条拿货明细/);
    // Takes the words between the quotation marks of the card's second line; the chat must then
    // open at exactly these words.
    const words = await read(line, /“(.+)”/);
    await line.click();
    await expect(shown(page, "已定位到拿货原文 2")).toBeVisible();
    await expect(page.getByText(words, { exact: true })).toBeInViewport();
    await button(page, "关闭聊天记录").click();

    // The tag is read from the card and followed through: present on the friend's page, removed
    // there, and then gone from the card as well.
    const tag = await read(button(card, "修改客户标签"), /客户标签(\S+) ·/);
    await button(card, `查看${buyer.alias}的好友资料`).click();
    await expect(group(page, "Lunoa标签")).toContainText(tag);
    await button(page, "编辑").click();
    await page.getByRole("checkbox", { name: tag }).click();
    await button(page, "完成").click();
    await expect(group(page, "Lunoa标签")).not.toContainText(tag);
    await back(page);
    await expect(button(card, "修改客户标签")).not.toContainText(tag);

    await button(card, "已开单").click();
    // The locator matches any number, so it still finds the button after its count has changed.
    await expect(allTasks).toHaveAccessibleName(`全部，${tasks - 1}项`);
  });

  await test.step("a recorded visit leaves the tasks and appears in the friend's history", async () => {
    const card = page.getByTestId("ai-task-card").filter({ hasText: "首次关怀 · 待回访" });
    await scrollTo(page, card);
    await card.getByTestId("purchase-manual").click();
    await page.getByRole("radio", { name: "本阶段已联系" }).click();
    await page.getByTestId("purchase-record-content").fill("货收到了，已经上架");
    // A stage left open would move to a new card.
    await page.getByTestId("purchase-facts-toggle").click();
    await page.getByRole("checkbox", { name: /^上架反馈/ }).click();
    await button(page, "保存回访").click();
    // One task less for the order in the step before and one for this visit.
    await expect(allTasks).toHaveAccessibleName(`全部，${tasks - 2}项`);

    await button(page, "客户").click();
    await openFriend(page, newcomer.alias);
    await button(page, "消费回访记录").click();
    await expect(page.getByTestId("purchase-record")).toHaveText([/货收到了，已经上架/]);
    // The phone's own back key closes the records, and the button on the screen then leaves the
    // friend.
    await phone.emit("hardwareBackPress");
    await back(page);
    // The empty search brings back the whole list; the second row shows that it has returned,
    // which the next step relies on.
    await searchFriends(page, "");
    await expect(button(page, /上次联系/).nth(1)).toBeVisible();
  });

  await test.step("a friend bound to a debtor shows that shop's figures", async () => {
    await button(page, "待办").click();
    await button(page, "筛选任务分类").click();
    await page.getByTestId("ai-task-category-option-arrears").click();
    const debtor = page.getByTestId("arrears-card").filter({ hasText: DEBTOR });
    // Kept from the arrears card, to be compared with the customer's documents at the end of the
    // step.
    const daysAway = await figure(group(debtor, /^未拿货/));

    await button(page, "客户").click();
    const [bound, unbound] = [tab(page, /^微信好友/), tab(page, /^未绑定好友/)];
    // The pattern needs at least two digits, so a one-digit count is not accepted and the read
    // goes on waiting.
    const friends = await figure(bound, /(\d\d+)/);
    await unbound.click();
    const strangers = await figure(unbound, /(\d\d+)/);
    // The button to bind stands beside the friend's own button, so the search for it starts from
    // their common parent.
    const row = button(page, /^艾米的采购/).locator("..");
    await scrollTo(page, row);
    await button(row, "绑定").click();
    await page.getByPlaceholder("搜索客户名称、手机号").fill(DEBTOR);
    // A single result must be left before the amount is read, or it could be another customer's.
    await expect(page.getByText("上次拿货")).toHaveCount(1);
    // The picker shows a plain number and the later screens one with separators: 12345.6 becomes
    // "12,345.6".
    const amount = (await figure(shown(page, /^￥/), /([\d.]+)/)).toLocaleString("en");
    await button(page, "绑定").click();
    await button(page, "确定").click();
    // Binding moves one friend from one tab to the other, so both counts must change by one.
    await expect(unbound).toHaveAccessibleName(`未绑定好友 ${strangers - 1}`);
    await expect(bound).toHaveAccessibleName(`微信好友 ${friends + 1}`);

    await bound.click();
    await openFriend(page, "艾米的采购");
    await expect(shown(page, `${amount} 元`)).toBeVisible();
    await button(page, "查看客户单据 ›").click();
    for (const text of [DEBTOR, `¥${amount}`, `${daysAway} 天前`]) {
      await expect(page.getByText(text, { exact: true }).filter({ visible: true })).toBeVisible();
    }
  });
});

test("a manager's day: from the workbench's home down to one record and back", async ({
  page,
  phone,
  server,
}) => {
  const { world } = server;
  const { staffId } = deviceOf(world, PHONES.first);
  const shop = addCustomer(world, { staffId, name: "等着的店" });
  // A due day long past puts this shop among the customers waiting for service, whatever day the
  // test runs on.
  workOf(world).toServe.set(shop.customerId, { dueDay: "2020-01-01" });
  // Gives today at least one opportunity, because the total read from the home later may not start
  // with 0.
  addOpportunity(world, { staffId });
  // The company's web page runs in a frame, while lists and cards belong to the app around it. The
  // frame is looked up anew at each use.
  const companyPage = page.locator("iframe:visible").contentFrame();
  const currentTab = page.getByRole("tab", { selected: true });
  await phone.startApp();
  await expect(button(page, "待办")).toBeVisible();
  await phone.openRoute("WebScreen", { url: `${server.url}/crm/test/#/` });
  await companyPage.getByRole("button", { name: "工作台" }).click();
  // The number must begin with 1 to 9, so the read waits while a counter is missing or 0.
  const counted = (caption: string) => figure(button(page, new RegExp(`^${caption} [1-9]\\d*$`)));

  await test.step("each counter is the length of the list that it opens", async () => {
    // The caption on the home and the name of the tab behind it differ in two of the three pairs,
    // but the number must be the same.
    for (const [caption, list] of [
      ["待服务", "待跟进"],
      ["待交接", "待交接"],
      ["客户", "全部"],
    ] as const) {
      const count = await counted(caption);
      await button(page, `${caption} ${count}`).click();
      await expect(currentTab).toHaveAccessibleName(`${list} ${count}`);
      await back(page);
    }
  });

  await test.step("a served customer leaves the counter, and its history shows the service", async () => {
    const waiting = await counted("待服务");
    await button(page, `待服务 ${waiting}`).click();
    const card = page.getByTestId("crm-card").filter({ hasText: shop.name });
    // The owner's name stands between two captions on the card and is compared with the detail
    // page below.
    const owner = await read(card, /归属人：(.+)上次使用/);
    await button(card, "新增跟进").click();
    // The form is filled in inside the frame, and the app's own list must then be one shorter.
    await companyPage.getByLabel("跟进内容").fill("已上门培训");
    await companyPage.getByRole("button", { name: "保存" }).click();
    await expect(currentTab).toHaveAccessibleName(`待跟进 ${waiting - 1}`);

    // Only links lead to a customer's detail.
    await phone.openRoute("FormalDetailScreen", { id: String(shop.customerId) });
    await expect(group(page, "服务信息")).toContainText(`归属人${owner}`);
    await tab(page, "历史记录").click();
    await expect(page.getByTestId("follow-record")).toHaveText([/已上门培训/]);
    // Two steps back: from the detail to the list, and from the list to the home, where the
    // counter must have dropped too.
    await back(page);
    await back(page);
    await expect(button(page, `待服务 ${waiting - 1}`)).toBeVisible();
  });

  await test.step("today's opportunities are the same on the home and in the report", async () => {
    // On this button the number stands before its caption, so the pattern is tied to the start of
    // the text.
    const total = await figure(button(page, /总商机.*深度跟进/), /^([1-9]\d*)总商机/);
    await tab(page, "日报").click();
    // The report loads after the tab is pressed, so its card is read repeatedly until it shows the
    // home's total.
    await expect.poll(() => figure(group(page, /^总商机$/))).toBe(total);
    await button(page, "查看更多").click();
    await expect(header(page, "总数").getByRole("button")).toHaveText(`总数${total}`);
    await back(page);
  });

  await test.step("staff who have left are counted on the home and listed behind it", async () => {
    await tab(page, "管理").click();
    const leavers = await figure(button(page, /个人员待分配/));
    await button(page, "去分配").click();
    const handOver = button(page, /^分配客户/);
    // The home counts people and the list has one button for each of them, so the two numbers must
    // match.
    await expect(handOver).toHaveCount(leavers);
    // The count on the first person's button is checked against the full list of customers that it
    // opens.
    const customers = await figure(handOver.first());
    await handOver.first().click();
    await expect(currentTab).toHaveAccessibleName(`全部 ${customers}`);
    await back(page);
    await back(page);
    await expect(tab(page, "管理")).toBeVisible();
  });
});
