/*
 * Tests how an employee records visits to customers, from the cards of the day, the plan and a
 * customer's history. `visitDay` prepares the world before the app starts, and small helpers fill
 * in the sheet that is open. Faults interrupt a save at chosen moments, and the tests then check
 * that drafts survive and that nothing is stored twice. Results are read from the page and from
 * the world's records, where the order in `effects` shows which steps the server carried out
 * first.
 */
import type { Page } from "@playwright/test";
import { DAY, dayOf } from "../server/businessTime";
import type { WorkPhoneServer } from "../server/server";
import { changePlan, marksOf, moveOn, planTasks } from "../server/world/plan";
import { visitedFriends } from "../server/world/sampleVisits";
import { PHONES, renewSession } from "../server/world/sessions";
import { deskOf, isOpen, isRuleTask, removeTask, withholdTasks } from "../server/world/tasks";
import { stagesOf } from "../server/world/visitCards";
import { changeStage, visitCardsOf, visitRecordsOf } from "../server/world/visits";
import { expect, test } from "./fixtures";
import { button } from "./locators";
import { first } from "./samples";

const PLAN = "/api/workphone/tab/task/plan";
const SAVE = `${PLAN}/activity/save`;

/**
 * The exact name matters because sheet titles could otherwise match as parts of longer ones.
 */
const sheet = (page: Page, name: string) => page.getByRole("dialog", { name, exact: true });
/**
 * Limited to visible cards, so a hidden copy of the list can't make the match ambiguous.
 */
const card = (page: Page, stage: string) =>
  page.getByTestId("ai-task-card").filter({ hasText: `${stage} · 待回访`, visible: true });
const content = (page: Page) => page.getByTestId("purchase-record-content");
const message = (page: Page) => page.getByTestId("purchase-record-error");
/**
 * Compares whole paths, so requests to `SAVE` aren't counted under `PLAN`, which is its beginning.
 */
const sent = ({ requests }: WorkPhoneServer, wanted: string) =>
  requests.filter(({ path }) => path === wanted);

/** Leaves only the rule cards in the sample day, so that they are on the first screen. */
function visitDay({ world }: WorkPhoneServer) {
  const { newcomer, regular } = visitedFriends(world);
  for (const task of deskOf(world, newcomer.staffId).tasks) {
    if (!isRuleTask(task)) removeTask(world, task);
  }
  return {
    newcomer,
    regular,
    firstCare: first(visitCardsOf(world, newcomer)),
    // A function, because the records have to be read after the save. It leaves out the records of
    // other customers.
    records: () => visitRecordsOf(world).filter((one) => one.wxContactId === newcomer.wxContactId),
  };
}

/**
 * Fills in the least that a visit needs and leaves the sheet open and unsaved, so that the caller
 * decides how it goes on.
 */
async function writeVisit(page: Page, words: string) {
  await card(page, "首次关怀").getByTestId("purchase-manual").click();
  await page.getByRole("radio", { name: "本阶段已联系" }).click();
  await content(page).fill(words);
}

/**
 * Expects an open record sheet. The switch comes first because the problem, the reason for waiting
 * and the date belong to the follow-up, and a save with it on needs all three.
 */
async function arrangeFollowup(page: Page) {
  await page.getByRole("switch", { name: "有问题需要继续跟进" }).click();
  await page.getByTestId("purchase-record-problem").fill("少了两件");
  await page.getByRole("radio", { name: "等仓库处理" }).click();
  await page.getByRole("radio", { name: /^明天/ }).click();
}

test("a visit is checked, saved once with its follow-up, and then tracked", async ({
  server,
  phone,
  page,
}) => {
  const { firstCare, records } = visitDay(server);
  await phone.startApp();
  await card(page, "首次关怀").getByTestId("purchase-manual").click();
  const save = page.getByTestId("purchase-record-save");
  // Each call presses save and expects the one message for the first thing that is missing. The
  // steps below fill one gap at a time, so they also fix the order of the checks: content, result,
  // problem, reason for waiting, date.
  const refuses = async (words: string) => {
    await save.click();
    await expect(message(page)).toHaveText(words);
  };
  await refuses("请填写实际联系内容或尝试情况，不能只输入空白");
  await expect(content(page)).toBeFocused();
  await content(page).fill("货收到了，已经上架");
  await refuses("请选择本次联系结果");
  await page.getByRole("radio", { name: "本阶段已联系" }).click();
  await page.getByTestId("purchase-facts-toggle").click();
  await page.getByRole("checkbox", { name: /^上架反馈/ }).click();
  await page.getByRole("checkbox", { name: "问问是否已经上架" }).click();
  await page.getByRole("switch").click();
  await refuses("请填写需要继续跟进的问题");
  await page.getByTestId("purchase-record-problem").fill("少了两件");
  await refuses("请选择后续在等什么");
  await page.getByRole("radio", { name: "等仓库处理" }).click();
  await refuses("请选择下次跟进日期");
  await page.getByRole("radio", { name: /^明天/ }).click();
  // The refusals above were all decided in the app, before anything was sent.
  expect(sent(server, SAVE)).toEqual([]);

  // What a keyboard leaves of the screen.
  await page.setViewportSize({ width: 390, height: 480 });
  // Focusing the lowest text field must not push the save button out of the shortened screen.
  await page.getByTestId("purchase-record-problem").click();
  await expect(save).toBeInViewport({ ratio: 1 });

  // The hold makes the second click of the double click fall into the running save, and it also
  // keeps the sheet in the state where closing is blocked.
  const held = server.fault(SAVE, { hold: true });
  await save.dblclick();
  await expect(button(page, "关闭记录回访")).toBeDisabled();
  held.release();
  await expect(sheet(page, "记录回访")).toBeHidden();
  await expect(card(page, "首次关怀")).toBeHidden();
  expect(sent(server, SAVE)).toHaveLength(1);
  expect(records()).toMatchObject([{ content: "货收到了，已经上架", problem: "少了两件" }]);
  expect(first(records()).links).toHaveLength(3);
  // The visit is stored first, then the stage completed, then the follow-up arranged. Each appears
  // once despite the double click.
  expect(firstCare.effects).toEqual(["visit", "complete", "followup"]);
  expect(planTasks(server.world, firstCare.staffId, "tracking")).toContain(firstCare);
});

test("what was typed outlives closing, a restart, a refusal and the loss of its card", async ({
  server,
  phone,
  page,
}) => {
  const { firstCare, records } = visitDay(server);
  await phone.startApp();
  await writeVisit(page, "聊到一半");
  await page.getByTestId("purchase-facts-toggle").click();
  await page.getByRole("checkbox", { name: /^上架反馈/ }).click();
  await button(page, "关闭记录回访").click();
  await expect(sheet(page, "记录回访")).toBeHidden();
  // The reload drops what the page holds in memory, so the text can only come back from something
  // that was stored.
  await page.reload();
  await card(page, "首次关怀").getByTestId("purchase-manual").click();
  await expect(content(page)).toHaveValue("聊到一半");

  // An enabled button shows that the sheet has loaded its stages. Changing one on the server after
  // that makes the sheet outdated, which is what leads to the refusal.
  await expect(button(page, "保存回访")).toBeEnabled();
  changeStage(server.world, firstCare, first(stagesOf(firstCare)));
  await button(page, "保存回访").click();
  await expect(message(page)).toContainText("节点或记录已变化，记录未保存，输入内容保留");

  // Takes the cards away while the sheet is open. The longer timeout leaves room for a poll to
  // notice.
  withholdTasks(server.world, PHONES.first, "COMPUTING");
  await expect(card(page, "首次关怀")).toBeHidden({ timeout: 20_000 });
  await expect(content(page)).toHaveValue("聊到一半");
  await button(page, "保存回访").click();
  await expect(sheet(page, "记录回访")).toBeHidden();
  expect(records()).toHaveLength(1);
  // Two stages are completed by one record: the card's own and 上架反馈, which was ticked before the
  // restart and kept in the draft.
  expect(stagesOf(firstCare).map(({ status }) => status)).toEqual(["COMPLETED", "COMPLETED"]);
});

test("after a lost answer the history finds out what happened, also after a restart", async ({
  server,
  phone,
  page,
}) => {
  const { newcomer, records } = visitDay(server);
  await phone.startApp();
  await writeVisit(page, "电话聊过了");
  // Lasting, so the app can't settle the save by itself until the fault is ended.
  const cut = server.fault(SAVE, { cut: "before", lasting: true });
  await button(page, "保存回访").click();
  await expect(button(page, "查询上次保存结果")).toBeEnabled();
  // The text must stay as it was sent, since the outcome of that very save is still open.
  await expect(content(page)).not.toBeEditable();

  cut.end();
  await page.reload();
  // The card shows that the app has started again; the route is opened only then.
  await card(page, "首次关怀").waitFor();
  await phone.openRoute("WxFriendDetailScreen", { wxContactId: newcomer.wxContactId });
  await button(page, "消费回访记录").click();
  await button(page, /上次保存结果待确认/).click();
  await expect(content(page)).toHaveValue("电话聊过了");
  await button(page, "查询上次保存结果").click();
  await expect(button(page, "已定位刚保存的记录 · 查看全部记录")).toBeVisible();
  await expect(page.getByTestId("purchase-record")).toContainText("电话聊过了");
  await expect(button(page, /上次保存结果待确认/)).toBeHidden();
  // Looking up the result left one record, not a second copy of the visit.
  expect(records()).toHaveLength(1);
});

test("a visit whose follow-up isn't saved yet waits in the history until the follow-up is sent", async ({
  server,
  phone,
  page,
}) => {
  const { newcomer, firstCare } = visitDay(server);
  await phone.startApp();
  await writeVisit(page, "货收到了");
  await arrangeFollowup(page);
  // Set after the sheet is filled in, so it hits the save and not the steps before it.
  const cut = server.fault(SAVE, { cut: "after", lasting: true });
  await button(page, "保存记录与后续").click();
  await expect(button(page, "查询上次保存结果")).toBeEnabled();
  await button(page, "关闭记录回访").click();
  // Ended only after the sheet is closed, so the matter is still open when the history is visited.
  cut.end();

  await phone.openRoute("WxFriendDetailScreen", { wxContactId: newcomer.wxContactId });
  await button(page, "消费回访记录").click();
  // The visit is already in the history while its save as a whole still waits to be confirmed.
  await expect(page.getByTestId("purchase-record")).toContainText("货收到了");
  await button(page, /上次保存结果待确认/).click();
  await button(page, "查询上次保存结果").click();
  await expect(button(page, "已定位刚保存的记录 · 查看全部记录")).toBeVisible();
  await expect(button(page, /上次保存结果待确认/)).toBeHidden();
  // Settling added the missing follow-up without repeating the visit or the completion.
  expect(firstCare.effects).toEqual(["visit", "complete", "followup"]);
});

test("a card's unconfirmed follow-up blocks its completion, and is settled in the completion sheet", async ({
  server,
  phone,
  page,
}) => {
  const { firstCare } = visitDay(server);
  changePlan(server.world, PHONES.first, { defaultView: "NEW" });
  await phone.startApp();
  // Resolved again at each use, so the same locator later finds the card's button under the 往期跟踪
  // tab.
  const later = page.getByTestId(/^plan-followup-/).first();
  await later.click();
  await page.getByRole("radio", { name: "约好再联系" }).click();
  await page.getByRole("radio", { name: /^明天/ }).click();
  const cut = server.fault(`${PLAN}/followup/save`, { cut: "before", lasting: true });
  await button(page, "保存跟进").click();
  await expect(button(page, "核实/重试上次操作")).toBeEnabled();
  await button(page, "关闭跟进表单").click();
  // The server can answer again, but the app still treats the follow-up as unconfirmed until
  // somebody has it checked.
  cut.end();

  await card(page, "首次关怀").getByTestId("purchase-complete").click();
  const completion = sheet(page, "标记完成");
  await button(page, "确认完成").click();
  // Completing is refused as long as the outcome of the follow-up is unknown, and the message
  // names the button that settles it.
  await expect(message(page)).toContainText("请点击“核实/重试上次操作”");
  await button(completion, "核实/重试上次操作").click();
  await expect(message(page)).toContainText("上次操作已核实成功");
  await button(page, "关闭标记完成").click();
  // With its follow-up confirmed, the card is now found under this tab.
  await page.getByRole("tab", { name: /^往期跟踪/ }).click();
  await later.click();
  await expect(button(page, "保存跟进")).toBeEnabled();
  // The settled operation is gone from the follow-up form as well, although it was settled in
  // another sheet.
  await expect(button(page, "核实/重试上次操作")).toBeHidden();
  await button(page, "关闭跟进表单").click();

  await card(page, "首次关怀").getByTestId("purchase-complete").click();
  await button(page, "确认完成").click();
  await expect(completion).toBeHidden();
  // The follow-up comes first because it was settled before the completion, which then stored its
  // visit and completed the stage.
  expect(firstCare.effects).toEqual(["followup", "visit", "complete"]);
});

test("a draft's follow-up can be switched off after its stage has gone", async ({
  server,
  phone,
  page,
}) => {
  const { newcomer, firstCare, records } = visitDay(server);
  await phone.startApp();
  await card(page, "首次关怀").waitFor();
  await phone.openRoute("WxFriendDetailScreen", { wxContactId: newcomer.wxContactId });
  await button(page, "消费回访记录").click();
  // Opened from the history and not from a card, so the sheet stays reachable after the card has
  // been removed.
  await page.getByTestId("purchase-history-manual").click();
  await page.getByRole("radio", { name: "本阶段已联系" }).click();
  await content(page).fill("货收到了");
  await arrangeFollowup(page);
  await button(page, "关闭记录回访").click();

  // The draft still asks for a follow-up, but the stage that it would belong to is gone.
  removeTask(server.world, firstCare);
  await page.getByTestId("purchase-history-manual").click();
  await button(page, "保存记录与后续").click();
  await expect(message(page)).toHaveText("当前没有可安排后续的回访阶段");
  await page.getByRole("switch", { name: "有问题需要继续跟进" }).click();
  // The first four characters of the business day are the year, so 2026-03-05 leads to 2025.
  const lastYear = Number(dayOf(Date.now()).slice(0, 4)) - 1;
  await button(page, "修改实际联系时间").click();
  await page.getByRole("radio", { name: `${lastYear}年` }).click();
  await button(page, "确定").click();
  await button(page, "保存回访").click();
  await expect(sheet(page, "记录回访")).toBeHidden();
  expect(records()).toMatchObject([{ content: "货收到了", links: [] }]);
  const { at, problem } = first(records());
  // The stored time is in the chosen year. The problem typed earlier isn't saved, because its
  // switch was turned off.
  expect([dayOf(at).slice(0, 4), problem]).toEqual([`${lastYear}`, undefined]);
});

test("in the plan a refused follow-up is changed and sent again", async ({
  server,
  phone,
  page,
}) => {
  const { firstCare, records } = visitDay(server);
  changePlan(server.world, PHONES.first, { defaultView: "NEW" });
  await phone.startApp();
  // This button belongs to the plan, so waiting for it makes sure that the cards used next are the
  // plan's.
  await button(page, "切回旧版待办").waitFor();
  await writeVisit(page, "货收到了");
  await arrangeFollowup(page);
  // The app asks for this detail during the save. Holding it opens a gap in which the server's
  // state can change.
  const detail = server.fault(`${PLAN}/detail`, { hold: true });
  await button(page, "保存记录与后续").click();
  // The card may move on only after the request is caught, otherwise the change could come before
  // the save has begun.
  await expect.poll(() => detail.hits).toBe(1);
  moveOn(server.world, firstCare);
  detail.release();
  await expect(message(page)).toHaveText("回访已保存，后续安排未保存；请核对状态和日期后重试");
  await expect(button(page, "仅保留本次回访")).toBeEnabled();
  // The visit itself is already stored, so its text is locked and only the follow-up can still be
  // changed.
  await expect(content(page)).not.toBeEditable();
  await page.getByRole("radio", { name: "约好再联系" }).click();
  await button(page, "继续保存后续安排").click();
  await expect(sheet(page, "记录回访")).toBeHidden();
  await expect(card(page, "首次关怀")).toBeHidden();
  await expect(card(page, "上架反馈")).toBeVisible();
  // Sending the follow-up again didn't store the visit a second time.
  expect(records()).toHaveLength(1);
  expect(marksOf(server.world, firstCare).followup?.waitingType).toBe("APPOINTMENT");
});

test("marking a card as done shows which stage wasn't due yet", async ({ server, phone, page }) => {
  const { firstCare } = visitDay(server);
  // Moves the second stage nine days ahead before the app loads it, so one confirmation covers a
  // stage that is due and one that isn't.
  first(stagesOf(firstCare).slice(1)).dueDate = dayOf(server.world.now() + 9 * DAY);
  await phone.startApp();
  await card(page, "首次关怀").getByTestId("purchase-complete").click();
  await button(page, "确认完成").click();
  const completion = sheet(page, "标记完成");
  await expect(completion).toContainText("首次关怀：已完成回访");
  await expect(completion).toContainText("上架反馈：仅保存记录，未完成节点（尚未到回访时间）");
  await button(page, "完成").click();
  await expect(card(page, "首次关怀")).toBeHidden();
  // The card counts as done although its second stage stays uncompleted.
  expect(isOpen(firstCare)).toBe(false);
});

test("pictures are saved one by one, and only the failed one is tried again", async ({
  server,
  phone,
  page,
}) => {
  visitDay(server);
  await phone.startApp();
  // Refuses one request, so the reload button gets a proper answer.
  server.fault(`${PLAN}/detail`, { envelope: { code: -1, msg: "商品服务繁忙" } });
  await card(page, "首次关怀").getByRole("button", { name: "准备图文" }).click();
  await expect(sheet(page, "已购产品图文").getByRole("alert")).toHaveText("商品服务繁忙");
  await button(page, "重新加载图文").click();

  const suit = page.getByTestId("purchase-product").filter({ hasText: "通勤衬衫直筒裤套装" });
  await suit.getByRole("button", { name: "复制文字介绍" }).click();
  await expect(suit).toContainText("商品介绍已复制，可到微信粘贴发送");
  await page.evaluate(() => {
    // The counter lives in the page along with the answer function and goes on across calls. The
    // second call fails and the retry, as the fourth, succeeds.
    let saves = 0;
    window.workPhone.answer("MomentsShareModule", "savePurchasedImages", () => {
      const fails = ++saves === 2;
      return {
        items: [{ index: 0, status: fails ? "FAILED" : "SAVED" }],
        savedCount: fails ? 0 : 1,
      };
    });
  });
  await suit.getByRole("button", { name: "保存商品图片" }).click();
  await expect(suit).toContainText("已保存2张，1张未保存第2张：保存失败，请重试");
  await suit.getByRole("button", { name: "重试未保存图片" }).click();
  await expect(suit.getByRole("button", { name: "图片已保存" })).toBeDisabled();
  // Three pictures and one retry make four calls. Trying all of them again would make six.
  expect(await phone.calls("MomentsShareModule", "savePurchasedImages")).toHaveLength(4);

  await button(page, "预览通勤衬衫直筒裤套装第2张图片").click();
  await expect(sheet(page, "查看图片")).toContainText("1 / 3");
});

test("the history is filtered and paged, corrects a record, follows a problem up and opens the chat", async ({
  server,
  phone,
  page,
}) => {
  const { regular } = visitDay(server);
  await phone.startApp();
  await card(page, "首次关怀").waitFor();
  await phone.openRoute("WxFriendDetailScreen", { wxContactId: regular.wxContactId });
  await button(page, "消费回访记录").click();
  const records = page.getByTestId("purchase-record");
  // Lifts the date limit first, so that older records are listed too and there is more than one
  // page.
  await button(page, "全部日期").click();
  await expect(records).toHaveCount(20);
  await button(page, "加载更多").click();
  // The button disappears once there is nothing further to load.
  await expect(button(page, "加载更多")).toBeHidden();
  await button(page, "选择回访类型").click();
  await page.getByRole("radio", { name: "电话" }).click();
  await expect(records.filter({ hasText: "· 微信 ·" })).toHaveCount(0);

  await records.filter({ hasText: "待跟踪问题" }).getByRole("button", { name: "更正记录" }).click();
  // The correction starts from what the record already holds, including its ticked facts.
  await expect(page.getByRole("checkbox", { name: "确认货已收到，件数没有差异" })).toBeChecked();
  await content(page).fill("更正：是第二天上架的");
  await button(page, "保存回访").click();
  // The array of one demands a single record: the correction and the text it replaces are shown
  // together, not as two entries.
  await expect(records).toHaveText([
    /更正：是第二天上架的.*已更正客户反馈：版型不错，就是有两件腰带没配上/,
  ]);

  await button(page, "问题后续跟踪").click();
  await page.getByRole("radio", { name: "等仓库处理" }).click();
  await page.getByRole("radio", { name: /^3天后/ }).click();
  const cut = server.fault(`${PLAN}/followup/save`, { cut: "before", lasting: true });
  await button(page, "保存跟进").click();
  await expect(button(page, "核实/重试上次操作")).toBeEnabled();
  cut.end();
  // Changed while the first attempt is still unconfirmed. Checking settles that attempt, and the
  // new reason needs a save of its own.
  await page.getByRole("radio", { name: "约好再联系" }).click();
  // Waiting starts before the click, because a quick response could otherwise be missed.
  const renewed = page.waitForResponse((response) => response.url().includes(`${PLAN}/detail`));
  await button(page, "核实/重试上次操作").click();
  await expect(page.getByText("上次操作已核实成功")).toBeVisible();
  // The sheet needs the renewed detail before it saves again, so the whole body has to have
  // arrived.
  await (await renewed).finished();
  await button(page, "保存跟进").click();

  await button(page, "已定位刚保存的记录 · 查看全部记录").click();
  // One entry comes from the attempt that was settled and one from the changed follow-up.
  expect(visitCardsOf(server.world, regular).flatMap(({ effects }) => effects)).toEqual([
    "followup",
    "followup",
  ]);
  await button(page, "查看实际聊天").click();
  await expect(page.getByText("已定位到回访原文")).toBeVisible();
});

test("an open sheet closes with its login, and its draft is kept for the next one", async ({
  server,
  phone,
  page,
}) => {
  visitDay(server);
  await phone.startApp();
  await writeVisit(page, "聊到一半");
  await phone.leave();
  // The login changes while the app is in the background, so the app finds out on its return with
  // the sheet still open.
  renewSession(server.world, PHONES.first);
  await phone.comeBack();
  await expect(sheet(page, "记录回访")).toBeHidden();
  await card(page, "首次关怀").getByTestId("purchase-manual").click();
  // The draft survives the end of the login under which it was typed.
  await expect(content(page)).toHaveValue("聊到一半");
});
