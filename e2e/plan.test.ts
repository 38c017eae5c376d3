/*
 * Drives the task plan of a phone app in a browser against a test server whose world the tests
 * change directly while the page is open. Server and page have separate clocks, world.now and
 * page.clock, so a test that jumps to another day has to set both. Lost, late and refused answers
 * are staged with server.fault before the request they are meant for. Results are read from the
 * screen, from the server's request log and from a task's effects, which show whether a repeated
 * press acted twice.
 */
import type { Locator, Page } from "@playwright/test";
import { DAY } from "../server/businessTime";
import type { WorkPhoneServer } from "../server/server";
import { arrangeToday, changePlan, marksOf, moveOn } from "../server/world/plan";
import { deviceOf, PHONES, renewSession } from "../server/world/sessions";
import {
  addTask,
  giveRenkaProfile,
  holderOf,
  openTasks,
  removeAllTasks,
  removeTask,
  type Task,
} from "../server/world/tasks";
import { expect, test } from "./fixtures";
import { button } from "./locators";

const PLAN = "/api/workphone/tab/task/plan";
/**
 * Equals 18:00 on 4 March in Los Angeles, so a date taken from the phone's local time would be one
 * day behind the business date 2026-03-05.
 */
const MORNING = Date.parse("2026-03-05T10:00:00+08:00");

// The business day is a day in UTC+8, wherever the phone is.
test.use({ timezoneId: "America/Los_Angeles" });

// The fake clock has to be installed before the app loads, or the app's timers would run on real
// time. Tests start in the new view unless they set defaultView again, as the first one does.
test.beforeEach(async ({ server, page }) => {
  server.world.now = () => MORNING;
  await page.clock.install({ time: MORNING });
  changePlan(server.world, PHONES.first, { defaultView: "NEW" });
});

const cards = (page: Page) => page.getByTestId("plan-task-card");
/**
 * The exact match keeps 任务1 from also finding 任务10 or 任务21. A locator is looked up again at each
 * use, so one kept in a constant still works after a reload.
 */
const card = (page: Page, title: string) =>
  cards(page).filter({ has: page.getByText(title, { exact: true }) });
/**
 * Matches the sheet under both of its titles, the follow-up form and the change of a reminder.
 */
const sheet = (page: Page) => page.getByRole("dialog", { name: /稍后跟进|修改下次提醒/ });
/**
 * Counts from the start of the test, so callers compare two readings instead of expecting a fixed
 * number.
 */
const asked = (server: WorkPhoneServer, path: string) =>
  server.requests.filter((request) => request.path === `${PLAN}/${path}`).length;

/** Replaces the sample day with tasks titled "任务1" and so on. The first two are today's batch. */
function giveTasks({ world }: WorkPhoneServer, count: number): [Task, Task, ...Task[]] {
  removeAllTasks(world, PHONES.first);
  const staffId = holderOf(world, PHONES.first);
  const add = (n: number) =>
    addTask(world, { staffId, taskType: "repurchase", card: { taskTitle: `任务${n}` } });
  // Adds the highest number first and then turns the array round. With count 3 the calls create
  // 任务3, 任务2, 任务1, and the result starts with 任务1, so index n holds the task numbered n + 1. With
  // count 1 there is no second entry, whatever the type says.
  return Array.from({ length: count }, (_, n) => add(count - n)).reverse() as [Task, Task];
}

/**
 * Turns the wheel step by step because a long list doesn't draw its distant cards, so there may be
 * no element yet to scroll to. It goes down only, so the target must lie below the current
 * position. The mouse is placed first because the wheel acts on what is under it.
 */
async function scrollTo(page: Page, wanted: Locator): Promise<void> {
  await page.mouse.move(200, 500);
  await expect(async () => {
    await page.mouse.wheel(0, 450);
    await expect(wanted).toBeInViewport({ timeout: 250 });
  }).toPass({ intervals: [0] });
}

/**
 * Needs an open form and a page clock still on 5 March: the second radio's name carries the date
 * three days later, Sunday 8 March.
 */
async function fillForm(page: Page, note: string): Promise<void> {
  await page.getByRole("radio", { name: "等客户回复" }).click();
  await page.getByRole("radio", { name: "3天后，2026年3月8日周日" }).click();
  await button(page, "补充备注，选填").click();
  await page.getByLabel("备注", { exact: true }).fill(note);
}

test("the choice of view outlives a restart and is each employee's own, and both views show the same tasks", async ({
  server,
  phone,
  page,
}) => {
  const [task] = giveTasks(server, 2);
  // This text marks the task in the old view: seen before the completion, and gone from there
  // after it.
  task.card.taskReason = "只在这里说一次";
  changePlan(server.world, PHONES.first, { defaultView: "OLD" });
  await phone.startApp();
  await expect(page.getByText("只在这里说一次")).toBeVisible();
  await button(page, "体验新版待办").click();
  await expect(page.getByTestId("plan-pending-count")).toHaveText("2 件");

  await page.reload();
  await expect(card(page, "任务1")).toBeVisible();
  // Holds a refresh that starts before the completion and is answered after it. Whatever that late
  // answer carries, the finished card must not return and the count must fall to 1.
  const slow = server.fault(`${PLAN}/today`, { hold: true });
  await page.clock.fastForward(30_000);
  // Without this wait the completion could reach the server before the refresh does, and the two
  // would no longer overlap.
  await expect.poll(() => slow.hits).toBe(1);
  await button(card(page, "任务1"), "标记完成").click();
  await expect(page.getByText("已标记完成")).toBeVisible();
  slow.release();
  await expect(page.getByTestId("plan-pending-count")).toHaveText("1 件");
  await expect(card(page, "任务1")).toHaveCount(0);
  expect(task.effects).toEqual(["complete"]);

  await button(page, "切回旧版待办").click();
  await expect(button(page, "全部，1项")).toBeVisible();
  await expect(page.getByText("只在这里说一次")).toHaveCount(0);
  const readsWhileShown = asked(server, "today");
  const contexts = asked(server, "context");
  // One second more than the 30 that bring a refresh in the new view, so a timer left running
  // behind the old view would show up as another read of today.
  await page.clock.fastForward(31_000);
  await phone.leave();
  await phone.comeBack();
  // The new context request proves that the return has been dealt with. Checking the reads of
  // today before it would pass too early.
  await expect.poll(() => asked(server, "context")).toBeGreaterThan(contexts);
  expect(asked(server, "today")).toBe(readsWhileShown);

  await button(page, "体验新版待办").click();
  await expect(page.getByText("今天还需处理")).toBeVisible();
  const device = deviceOf(server.world, PHONES.first);
  // The same phone now belongs to another employee. The old view after the reload shows that the
  // choice made above wasn't stored for the whole device.
  device.staffId = deviceOf(server.world, PHONES.seller).staffId;
  renewSession(server.world, PHONES.first);
  await page.reload();
  await expect(button(page, "体验新版待办")).toBeVisible();
});

test("the sample day has a follow-up in every filter, proposals to confirm, and pages of other tasks", async ({
  server,
  phone,
  page,
}) => {
  // Both clocks go back to real time here, so the test can't name dates and finds the radios by
  // their first words, such as 明天.
  server.world.now = Date.now;
  await page.clock.setSystemTime(Date.now());
  await phone.startApp();
  await page.getByRole("tab", { name: "往期跟踪" }).click();
  const linked = cards(page).filter({ hasText: "已安排到今日清单，两处是同一件事" });
  // An array demands exactly these two cards, in this order.
  await expect(linked).toHaveText([/问问针织开衫卖得怎样/, /跟进要换码的货/]);
  await button(page, "来源需核实").click();
  await expect(page.getByText("原销售单已修改，需核实后再处理")).toBeVisible();
  await expect(button(page, "标记完成")).toBeDisabled();
  await expect(button(page, "稍后跟进")).toHaveCount(0);
  await button(page, "等待中").click();
  await expect(page.getByText("当前：等仓库")).toBeVisible();
  await button(page, "需行动").click();
  await expect(page.getByText("需要继续处理").first()).toBeVisible();

  await button(page, "进展待核实").click();
  await button(page, "确认这个新进展").click();
  // Waits until one card is left, since the next press names no card and Playwright refuses a
  // click that matches two buttons.
  await expect(cards(page)).toHaveCount(1);
  await button(page, "稍后跟进").click();
  await button(page, "采用建议日期").click();
  await page.getByRole("radio", { name: "约好再联系" }).click();
  // Replaces the suggested date just taken with the employee's own choice. That choice has to
  // survive the new proposal text that arrives with the return.
  await page.getByRole("radio", { name: /^明天/ }).click();
  const { world } = server;
  const tasks = openTasks(world, holderOf(world, PHONES.first));
  const visit = tasks.find(({ card }) => card.taskTitle === "约新客户来看版") as Task;
  // Meanwhile the AI has read on, and the employee returns from WeChat.
  Object.assign(marksOf(world, visit).followup?.proposal ?? {}, { summary: "客户改口说周末来" });
  moveOn(world, visit);
  await phone.leave();
  await phone.comeBack();
  await expect(sheet(page)).toContainText("客户改口说周末来");
  await expect(page.getByRole("radio", { name: "约好再联系" })).toBeChecked();
  await expect(page.getByRole("radio", { name: /^明天/ })).toBeChecked();

  // The task changes again, this time with no return to the app that would let the form catch up,
  // so the save is refused.
  moveOn(world, visit);
  await button(page, "保存跟进").click();
  await expect(sheet(page).getByRole("alert")).toContainText("事项已变化");
  await button(page, "采用建议日期").click();
  await expect(page.getByRole("radio", { name: /^下次跟进日期/ })).toBeChecked();
  await button(page, "保存跟进").click();
  await expect(page.getByText("暂无往期跟踪")).toBeVisible();
  const saves = server.requests.filter(({ path }) => path === `${PLAN}/followup/save`);
  // Two saves were sent. The refused one, made with the employee's own date, must not name
  // proposal-2. The second, made after the suggested date was taken again, must.
  expect(saves.map(({ body }) => body)).toEqual([
    expect.not.objectContaining({ acceptedProposalId: "proposal-2" }),
    expect.objectContaining({ acceptedProposalId: "proposal-2", confirmedContact: true }),
  ]);

  await page.getByRole("tab", { name: "今日待办" }).click();
  await scrollTo(page, button(page, "需调货"));
  await button(page, "需调货").click();
  await expect(button(page, "需调货")).toHaveCount(0);
  await page.mouse.wheel(0, -20_000);
  await page.getByTestId("plan-other-entry").click();
  // Accepts 41 to 999: 4[1-9] covers 41 to 49, [5-9]\d covers 50 to 99, and \d{3} the rest. A
  // count of 40 fails.
  const all = page.getByLabel(/^全部，(4[1-9]|[5-9]\d|\d{3})项/);
  await expect(all).toBeVisible();
  await button(page, /^老板安排/).click();
  await expect(page.getByText("正在更新任务…")).toBeHidden();
  await all.click();
  await expect(cards(page).first()).not.toContainText("老板安排");
  await expect(all).toBeInViewport();
});

test("a follow-up keeps its values through a refusal and a lost answer, and is saved once", async ({
  server,
  phone,
  page,
}) => {
  const [task] = giveTasks(server, 2);
  await phone.startApp();
  await button(card(page, "任务1"), "稍后跟进").click();
  // Nothing has been chosen yet, so the form itself names the first missing value.
  await button(page, "保存跟进").click();
  await expect(sheet(page).getByRole("alert")).toHaveText("请选择这次进展");
  await fillForm(page, "周日再问");
  // As much of the screen as an open keyboard leaves.
  await page.setViewportSize({ width: 390, height: 500 });
  await page.getByLabel("备注", { exact: true }).click();
  // A ratio of 1 asks for the whole button, as a button half cut off would pass without it.
  await expect(button(page, "保存跟进")).toBeInViewport({ ratio: 1 });

  moveOn(server.world, task);
  await button(page, "保存跟进").click();
  await expect(sheet(page).getByRole("alert")).toHaveText("事项已变化，请核对最新状态后再处理");

  // The cut "after" loses the answer to a save that took effect. The hold leaves time to look at
  // the form while it is saving, and lasting makes later attempts fail too, until end is called.
  const lost = server.fault(`${PLAN}/followup/save`, { hold: true, cut: "after", lasting: true });
  await button(page, "保存跟进").click();
  await expect(button(page, "保存中…")).toBeDisabled();
  // While the result is open, neither Escape nor the close button may take the form away, or the
  // values in it would be lost.
  await page.keyboard.press("Escape");
  await expect(button(page, "关闭跟进表单")).toBeDisabled();
  lost.release();
  await expect(page.getByText("上次操作结果待确认 · 保存跟进")).toBeVisible();
  lost.end();
  await expect(page.getByText("原跟进日期：2026-03-08")).toBeVisible();
  await expect(page.getByLabel("备注", { exact: true })).toHaveValue("周日再问");

  // Sends the same follow-up again. The effects checked at the end hold followup once, so the
  // repetition didn't act twice.
  await button(page, "保存跟进").click();
  await expect(sheet(page)).toHaveCount(0);
  await expect(page.getByText("已跟进 1")).toBeVisible();
  await expect(page.getByTestId("plan-pending-count")).toHaveText("1 件");
  await page.getByRole("tab", { name: "往期跟踪" }).click();
  await expect(card(page, "任务1")).toContainText("下次：2026-03-08");

  await button(page, "稍后跟进").click();
  await button(page, "仅修改下次提醒").click();
  await expect(sheet(page)).toContainText("周日再问");
  await page.getByRole("radio", { name: /^明天/ }).click();
  const offline = server.fault(`${PLAN}/reminder/change`, { cut: "after", lasting: true });
  await button(page, "保存提醒").click();
  await expect(page.getByText("上次操作结果待确认 · 修改提醒")).toBeVisible();
  offline.end();
  // Here nobody presses a retry: the return to the app is enough to learn that the reminder was
  // saved, which closes the sheet and clears the alert.
  await phone.leave();
  await phone.comeBack();
  await expect(sheet(page)).toHaveCount(0);
  await expect(card(page, "任务1")).toContainText("下次：2026-03-06");
  await expect(page.getByRole("alert")).toHaveCount(0);
  expect(task.effects).toEqual(["followup", "reminder"]);
});

test("the day changes at midnight, also in the background, and an open form's values come back", async ({
  server,
  phone,
  page,
}) => {
  giveTasks(server, 2);
  // Gives undefined until a first request exists, and the polls below simply try again.
  const lastDayAsked = () => server.requests.findLast(({ path }) => path === `${PLAN}/today`)?.body;
  await phone.startApp();
  await button(card(page, "任务1"), "稍后跟进").click();
  await fillForm(page, "写到一半");

  // The server goes first, so that the request sent when the page reaches midnight already meets
  // the new day.
  server.world.now = () => MORNING + DAY;
  // From 10:00, 14 hours lead exactly to midnight in UTC+8. On the phone's own clock it is then
  // 08:00, so a timer set for local midnight would fire at the wrong moment.
  await page.clock.fastForward("14:00:00");
  await expect.poll(lastDayAsked).toMatchObject({ businessDate: "2026-03-06" });
  await expect(sheet(page)).toHaveCount(0);

  await phone.leave();
  server.world.now = () => MORNING + 2 * DAY;
  // Unlike fastForward, this changes the time without firing timers, so the new day has to be
  // noticed on the return.
  await page.clock.setSystemTime(MORNING + 2 * DAY);
  await phone.comeBack();
  await expect.poll(lastDayAsked).toMatchObject({ businessDate: "2026-03-07" });
  await button(card(page, "任务1"), "稍后跟进").click();
  await expect(page.getByLabel("备注", { exact: true })).toHaveValue("写到一半");
  await button(page, "补充备注，选填").click();
  await expect(sheet(page)).toContainText("写到一半");
  // The form keeps the date, not the distance: 8 March was picked as three days ahead on the 5th
  // and is tomorrow on the 7th.
  await expect(page.getByRole("radio", { name: "明天，2026年3月8日周日" })).toBeChecked();
});

test("an urgent task's completion that got no answer yesterday is settled on its card", async ({
  server,
  phone,
  page,
}) => {
  const [task] = giveTasks(server, 2);
  marksOf(server.world, task).urgent = true;
  await phone.startApp();
  // The cut "before" loses the request itself, so nothing is saved, and the later check has to
  // report just that.
  const offline = server.fault(`${PLAN}/complete`, { cut: "before", lasting: true });
  const first = card(page, "任务1");
  await button(first, "标记完成").click();
  await expect(first).toContainText("上次操作结果待确认 · 标记完成");
  offline.end();

  server.world.now = () => MORNING + DAY;
  await page.clock.setSystemTime(MORNING + DAY);
  await page.reload();
  // With the earlier result still open, another press must not complete the task but point to the
  // check. Only after that check does the same button work again.
  await button(first, "标记完成").click();
  await expect(page.getByRole("alert")).toContainText("请点击“核实/重试上次操作”");
  await button(first, "核实/重试上次操作").click();
  await expect(page.getByRole("alert")).toContainText("上次操作未保存");
  await button(first, "标记完成").click();
  await expect(first).toHaveCount(0);
  expect(task.effects).toEqual(["complete"]);
});

test("a failure keeps the list, is reported where the employee is looking, and can be retried", async ({
  server,
  phone,
  page,
}) => {
  const tasks = giveTasks(server, 47);
  // Two failures follow one another, first the context and then the day's list, and each has its
  // own retry.
  const context = server.fault(`${PLAN}/context`, { status: 500, lasting: true });
  await phone.startApp();
  const today = server.fault(`${PLAN}/today`, { status: 500, lasting: true });
  await expect(button(page, "新版状态暂不可用，点击重试")).toBeVisible();
  context.end();
  await button(page, "新版状态暂不可用，点击重试").click();
  await expect(page.getByText("今日安排加载失败，请重试")).toBeVisible();
  today.end();
  await button(page, "重新加载").click();

  await expect(cards(page)).toHaveCount(2);
  // The notes shown during and after a refresh must not push the cards, so the first card's box is
  // compared with this one.
  const place = await cards(page).first().boundingBox();
  const refused = server.fault(`${PLAN}/today`, { hold: true, status: 500 });
  await phone.pullDown();
  const retry = button(page, "更新失败，显示上次结果 · 点击重试");
  // The order matters. The first round sees the updating note while the request is held, then lets
  // the error through, which brings up the retry for the second round.
  for (const note of [page.getByText("正在更新任务…"), retry]) {
    await expect(note).toBeVisible();
    expect(await cards(page).first().boundingBox()).toEqual(place);
    refused.release();
  }
  await retry.click();
  await expect(page.getByText(/更新失败|正在更新任务/)).toHaveCount(0);

  await page.getByTestId("plan-other-entry").click();
  await expect(card(page, "任务3")).toBeVisible();
  // Not lasting, so the next page fails once and the retry gets through.
  server.fault(`${PLAN}/other`, { status: 500 });
  await scrollTo(page, page.getByTestId("plan-load-more-retry"));

  // Far from the feedback line, a toast reports the failed press too.
  server.fault(`${PLAN}/complete`, { envelope: { code: -1, msg: "系统繁忙" } });
  await button(card(page, "任务21"), "标记完成").click();
  await expect(page.getByText("系统繁忙")).toHaveCount(2);

  // Removes 任务3 from the part already loaded, while further pages are still to come. 任务1 and 任务2
  // belong to today, so 任务4 is now first among the others and 任务47 is number 44.
  removeTask(server.world, tasks[2] as Task);
  await page.getByTestId("plan-load-more-retry").click();
  await scrollTo(page, page.getByText("没有更多了"));
  await expect(card(page, "任务47")).toContainText("44");
});

test("of 2,000 tasks few cards are drawn, and the background refresh moves nothing", async ({
  server,
  phone,
  page,
}) => {
  // Two of these are today's batch, which leaves 2,000 for the other list.
  const tasks = giveTasks(server, 2002);
  await phone.startApp();
  await page.getByTestId("plan-other-entry").click();
  await scrollTo(page, card(page, "任务50"));
  expect(await cards(page).count()).toBeLessThan(20);

  const watched = card(page, "任务50");
  await watched.scrollIntoViewIfNeeded();
  const before = await watched.boundingBox();
  (tasks[49] as Task).card.nickname = "改了名字";
  await page.clock.fastForward(30_000);
  await expect(watched).toContainText("改了名字");
  // With 0 digits the positions may differ by less than half a pixel.
  expect((await watched.boundingBox())?.y).toBeCloseTo(before?.y ?? 0, 0);

  await button(watched, "稍后跟进").click();
  const reads = asked(server, "other");
  // The refresh must pause while the form is open. Closing it before counting gives a request sent
  // in the meantime time to arrive.
  await page.clock.fastForward(30_000);
  await button(page, "关闭跟进表单").click();
  expect(asked(server, "other")).toBe(reads);

  await button(page, "切回旧版待办").click();
  await button(page, "体验新版待办").click();
  await expect(cards(page).first()).toBeVisible();
  expect(await cards(page).count()).toBeLessThan(20);
});

test("once today's tasks are done, the other tasks are offered", async ({
  server,
  phone,
  page,
}) => {
  const { world } = server;
  const [order] = giveTasks(server, 1);
  // The type decides which button the card offers, here 已开单 in place of 标记完成.
  order.taskType = "customer_purchase_order";
  // An empty batch moves the only task to the others. PARTIAL means more may come, so the page
  // asks for patience, and only READY lets it offer the other tasks.
  changePlan(world, PHONES.first, { batch: { day: "2026-03-05", status: "PARTIAL", taskIds: [] } });
  await phone.startApp();
  await expect(page.getByText("今日任务仍在准备，准备好后会显示在这里")).toBeVisible();
  changePlan(world, PHONES.first, { batch: { day: "2026-03-05", status: "READY", taskIds: [] } });
  await page.clock.fastForward(30_000);
  await button(page, "查看其他任务").click();
  await button(card(page, "任务1"), "已开单").click();
  await expect(page.getByText("暂无其他任务")).toBeVisible();
  await button(page, "返回今日待办").click();
  // Counted as extra because the task wasn't in today's batch.
  await expect(page.getByText("额外处理 1 件")).toBeVisible();
});

test("the Renka profile has its own categories and no tracking", async ({
  server,
  phone,
  page,
}) => {
  const { world } = server;
  giveRenkaProfile(world, PHONES.first);
  const dormant = openTasks(world, holderOf(world, PHONES.first)).find(
    ({ subType }) => subType === "沉睡客户激活",
  );
  // Puts a task of this category into today's list, so that its filter has a card to show.
  arrangeToday(world, dormant as Task);
  await phone.startApp();
  await expect(page.getByText("今天还需处理")).toBeVisible();
  await button(page, /^沉睡激活/).click();
  await expect(cards(page).first()).toContainText("沉睡");
  await expect(page.getByRole("tab", { name: "往期跟踪" })).toHaveCount(0);
  await page.getByTestId("plan-other-entry").click();
  const title = page.getByRole("heading", { name: "其他任务" });
  await expect(title).toBeVisible();
  await page.keyboard.press("Escape");
  await expect(title).toBeHidden();
  await expect(page.getByText("今天还需处理")).toBeVisible();
});

test("a Pelmar account has no tasks and asks for none", async ({ server, phone, page }) => {
  deviceOf(server.world, PHONES.first).providerType = "PELMAR";
  renewSession(server.world, PHONES.first);
  await phone.startApp();
  await expect(page.getByText("暂无任务")).toBeVisible();
  await expect(page.getByRole("tablist").getByRole("button")).toHaveText(["待办", "数据", "客户"]);
  // Checked last, when the tab has settled. The plan's own paths contain /task/ too, so this also
  // rules out a context request.
  expect(server.requests.filter(({ path }) => path.includes("/task/"))).toEqual([]);
});
