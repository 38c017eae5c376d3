/*
 * Drives the staff screens against a fake server: task progress, missed standards, reviews, and
 * the customers of former staff. Each test starts from a running app, which `beforeEach` provides.
 * What the app asked is read from the server's request log through `lastAsked`, and what it
 * changed from the records of the world. `server.fault` makes a method refuse or hold back its
 * answer, to show how a screen behaves on failure or delay.
 */
import type { Page } from "@playwright/test";
import type { Fields } from "../server/call";
import type { WorkPhoneServer } from "../server/server";
import { customersOf } from "../server/world/customers";
import { deviceOf, PHONES } from "../server/world/sessions";
import { crmTasksOf } from "../server/world/staff/crmTasks";
import { addReview, reviewsOf } from "../server/world/staff/reviews";
import { expect, test } from "./fixtures";
import { button, tab } from "./locators";
import { first } from "./samples";

/**
 * The refusal the server gives when a test asks for one. Its message is what the app is expected
 * to show.
 */
const BUSY = { envelope: { code: -5, msg: "服务繁忙" } };
const SUBMIT = "tq-brivo-staffStandard-review-submitReview";

/**
 * `exact` matters for a plain string; Playwright ignores it when the name is a pattern.
 */
const heading = (page: Page, name: string | RegExp) =>
  page.getByRole("heading", { name, exact: true });
/**
 * A text may also be in the page without being visible, so hidden matches are left out.
 */
const shown = (page: Page, text: string | RegExp) => page.getByText(text).filter({ visible: true });

/**
 * The fields of the latest call of a method, so review-getReviewList finds
 * tq-brivo-review-getReviewList. Gives undefined if there was no such call yet.
 */
const lastAsked = ({ requests }: WorkPhoneServer, method: string) =>
  (requests.findLast(({ path }) => path === `tq-brivo-${method}`)?.body as Fields)?.jsonParam;
const me = ({ world }: WorkPhoneServer) => deviceOf(world, PHONES.first).staffId;

// Days and years are reckoned in the browser's time zone, so it is fixed rather than taken from
// the machine.
test.use({ timezoneId: "Asia/Shanghai" });

test.beforeEach(async ({ page, phone }) => {
  await phone.startApp();
  await expect(button(page, "数据")).toBeVisible();
});

test("a manager urges a task, and filters the clues of a state", async ({
  page,
  phone,
  server,
}) => {
  // The id is given as text here and as a number in the next test; the screen has to take both.
  await phone.openRoute("TaskProgressScreen", { taskRuleId: "2" });
  await expect(tab(page, /^深度跟进/)).toHaveAttribute("aria-selected", "true");
  await expect(page.getByRole("columnheader", { name: /进度/ })).toHaveAttribute(
    "aria-sort",
    "descending",
  );
  await button(page, "催办").first().click();
  await expect(page.getByText("已催办")).toBeVisible();
  expect(crmTasksOf(server.world).urges).toHaveLength(1);

  await tab(page, /^已开业/).click();
  await expect(page.getByText("前一周")).toBeHidden();
  await button(page, "筛选").click();
  await page.getByRole("radio", { name: "否" }).click();
  await button(page, "确定").click();
  // The request follows the click after a moment, hence the poll. 否 must be sent as 0 and not left
  // out as if nothing were chosen.
  await expect
    .poll(() => lastAsked(server, "stat-followGroupSimpleStat"))
    .toMatchObject({ contactFlag: 0, followOrder: 1, groupId: "1" });
  await tab(page, /^巡店/).click();
  await expect(page.getByText("前一周")).toBeVisible();
  await tab(page, /^筹备中/).click();
  await button(page, "筛选").click();
  // The choice made under 已开业 still holds here, even after a visit to 巡店.
  await expect(page.getByRole("radio", { name: "否" })).toBeChecked();
});

test("a return keeps the sort order, another card resets it, and a failure isn't shown as 本日无任务", async ({
  page,
  phone,
  server,
}) => {
  await phone.openRoute("TaskProgressScreen", { taskRuleId: 6 });
  const waiting = page.getByRole("columnheader", { name: /未跟进|未完成/ });
  await expect(button(page, "催办").first()).toBeVisible();
  await waiting.getByRole("button").click();
  await phone.openRoute("ResignationListScreen");
  await expect(heading(page, "离职分配")).toBeVisible();
  // The wait begins before the press on 返回, or a quick answer could be missed. The method is
  // recognised by its name in the request's body.
  const reloaded = page.waitForResponse((response) =>
    String(response.request().postData()).includes("getDeptStaffTaskStat"),
  );
  await button(page, "返回").click();
  await reloaded;
  // While a progress bar is there the table may still be the old one, so the sort order is checked
  // after it has gone.
  await expect(page.getByRole("progressbar")).toHaveCount(0);
  await expect(waiting).toHaveAttribute("aria-sort", "descending");

  // The refusal has to be used up by the first request, because the retry further down must
  // succeed.
  server.fault("tq-brivo-task-getDeptStaffTaskStat", BUSY);
  await tab(page, /^逾期跟进/).click();
  await expect(button(page, "重试")).toBeVisible();
  await expect(waiting).not.toHaveAttribute("aria-sort", "descending");
  await expect(page.getByText("本日无任务")).toBeHidden();
  // Makes the very day the app asked about a rest day, so that the retry succeeds with nothing to
  // list. Only then is 本日无任务 the right text.
  crmTasksOf(server.world).restDays.push(
    String((lastAsked(server, "task-getDeptTaskStat") as Fields).taskDate),
  );
  await button(page, "重试").click();
  await expect(page.getByText("本日无任务")).toBeVisible();
});

test("a bucket lists as many as it counts, and 已复盘 leads to that member's reviews", async ({
  page,
  phone,
  server,
}) => {
  // Gives a time to the reviews that have none and leaves the others as they are. The count below
  // expects 已复盘 on each row of the bucket.
  for (const review of reviewsOf(server.world)) review.submittedAt ??= server.world.now();
  await phone.openRoute("ProblemTableScreen", { standardType: "2", dayType: "2" });
  await expect(heading(page, "商机未达标")).toBeVisible();
  await expect(tab(page, /^2天/)).toHaveAttribute("aria-selected", "true");
  // Matches a label ending in (3) or (12) but not in (0), so the bucket has rows to count.
  const bucket = tab(page, /\([1-9]\d*\)$/).first();
  await bucket.click();
  // A label with (12) gives 12. Without a number in brackets the result is NaN, and the count
  // below fails.
  const count = Number(/\((\d+)\)/.exec(await bucket.innerText())?.[1]);
  await expect(button(page, "已复盘")).toHaveCount(count);

  await button(page, "已复盘").first().click();
  await expect(tab(page, "团队")).toHaveAttribute("aria-selected", "true");
  await expect(button(page, "评论").first()).toBeVisible();
  // The name and department are taken from what the app asked for, as the test doesn't know whose
  // row came first.
  const { staffName, depName } = lastAsked(server, "review-getReviewList") as Fields;
  // No heading may belong to someone else. The check for 评论 above makes sure that the list isn't
  // just empty.
  await expect(heading(page, /复盘$/).filter({ hasNotText: String(staffName) })).toHaveCount(0);
  await button(page, "筛选").click();
  await expect(page.getByRole("button", { name: new RegExp(`部门.*${depName}`) })).toBeVisible();
});

test("321完成 follows its period and its filter, and leads to a member", async ({
  page,
  phone,
  server,
}) => {
  // A function, so that each poll looks at the latest request.
  const asked = () => lastAsked(server, "staffStandard-stat-list") as Fields;
  await phone.openRoute("TaskFinishTableScreen", { filterData: { unReachType: "2" } });
  await expect(page.getByText("已加载全部数据")).toBeVisible();
  // The route was given the text "2", but the server must be sent a number.
  expect(asked().unReachType).toBe(2);
  await tab(page, "本年").click();
  await expect.poll(() => asked().dateEnd).toMatch(/-12-31$/);
  await button(page, "筛选").click();
  await expect(page.getByRole("radio", { name: "商机未达标" })).toBeChecked();
  await page.getByRole("radio", { name: "全部" }).click();
  await button(page, "确定").click();
  // 全部 is sent as 0, which must replace the 2 the screen was opened with.
  await expect.poll(() => asked().unReachType).toBe(0);
  await button(page, "林晓雯").click();
  await expect(heading(page, "321完成")).toBeHidden();
});

test("a review is written once, copied to a colleague who is remembered, and commented on", async ({
  page,
  phone,
  server,
}) => {
  const content = "今天先问需求再拿样衣";
  await phone.openRoute("ReviewRecordListScreen");
  await button(page, "新增").click();
  // Spaces alone don't count as a review, so the button stays disabled.
  await page.getByRole("textbox").fill("  ");
  await expect(button(page, "确定")).toBeDisabled();
  await page.getByRole("textbox").fill(content);
  await button(page, "添加").click();
  await page.getByRole("checkbox", { name: "黄美玲" }).click();
  // This 确定 closes the choice of colleagues; the one pressed twice below submits the review.
  await button(page, "确定").click();
  await expect(button(page, "移除黄美玲")).toBeVisible();
  // Two quick presses must send one review, which the count in the world confirms.
  await button(page, "确定").dblclick();
  await expect(heading(page, "复盘")).toBeHidden();
  await expect(shown(page, content)).toBeInViewport();
  expect(reviewsOf(server.world).filter((one) => one.content === content)).toHaveLength(1);

  server.fault("tq-brivo-staffStandard-review-addComment", BUSY);
  await button(page, "评论").first().click();
  await page.getByRole("textbox").fill("明天照这样做");
  await button(page, "确定").click();
  await expect(page.getByText("服务繁忙")).toBeVisible();
  // Nothing is typed this time: the text of the refused comment must still be there, since it is
  // what gets sent now.
  await button(page, "评论").first().click();
  await button(page, "确定").click();
  await expect(page.getByText("林晓雯 明天照这样做")).toBeVisible();

  await button(page, "新增").click();
  // The new form already holds the colleague chosen for the previous review.
  await expect(button(page, "移除黄美玲")).toBeVisible();
  await page.getByRole("textbox").fill(content);
  // The phone's back button must ask before it drops a text that was begun.
  await phone.emit("hardwareBackPress");
  await button(page, "继续编辑").click();
  await expect(page.getByRole("textbox")).toHaveValue(content);
});

test("a late success closes no other screen, and the list still shows the review", async ({
  page,
  phone,
  server,
}) => {
  await phone.openRoute("ReviewRecordListScreen");
  await button(page, "新增").click();
  await page.getByRole("textbox").fill("报价要快");
  // The answer is held until `release`, which leaves time to go back to the list while the review
  // is still being sent.
  const answer = server.fault(SUBMIT, { hold: true });
  await button(page, "确定").click();
  await button(page, "返回").click();
  await expect(tab(page, "团队")).toBeVisible();
  answer.release();
  await expect(page.getByText("已提交")).toBeVisible();
  // Waits until the message has gone, so a late attempt to close a screen would have shown by the
  // next check.
  await expect(page.getByText("已提交")).toBeHidden();
  await expect(shown(page, "报价要快")).toBeVisible();
});

test("one's own pending review is filled in, and a colleague's is urged", async ({
  page,
  phone,
  server,
}) => {
  // Added without content, so there is something to fill in. `own` is polled below to see the text
  // arrive on the server.
  const own = addReview(server.world, { staffId: me(server), kind: 4 });
  // The callback is a plain text here, which can't be called, and the screen has to work all the
  // same.
  await phone.openRoute("ReviewRecordListScreen", { statusType: "4", onCommentCallback: "text" });
  const answer = server.fault("tq-brivo-staffStandard-review-pressReview", { hold: true });
  await button(page, "催办").first().click();
  // While the answer is held the button is disabled, so a second press can't urge twice.
  await expect(button(page, "催办").first()).toBeDisabled();
  answer.release();
  await expect(page.getByText("已催办")).toBeVisible();

  await button(page, "填写").first().click();
  await page.getByRole("dialog", { name: "复盘" }).getByRole("textbox").fill("明天多聊两位");
  await button(page, "确定").click();
  await expect.poll(() => own.content).toBe("明天多聊两位");
  await tab(page, "我的").click();
  await expect(shown(page, "明天多聊两位")).toBeVisible();
});

test("of 2,000 reviews only those in view are drawn, and each folds separately", async ({
  page,
  phone,
  server,
}) => {
  const { world } = server;
  // Empties the array in place, because the world goes on using the same one.
  reviewsOf(world).length = 0;
  // Counts down so that the reviews are added from oldest to newest: 第2000条 is 2,000 seconds old,
  // 第1条 one second.
  for (let n = 2000; n > 0; n -= 1) {
    // Twenty repeats make the text long enough to be folded.
    const content = `第${n}条很长的复盘。`.repeat(20);
    addReview(world, { staffId: me(server), content, submittedAt: world.now() - n * 1000 });
  }
  await phone.openRoute("ReviewRecordListScreen");
  await expect(tab(page, /^全部 ?2000$/)).toBeVisible();
  await button(page, "查看全部").first().click();
  await expect(button(page, "收起")).toBeVisible();

  await page.mouse.move(200, 500);
  // Turns the wheel again and again until a page after the fifth has been asked for, by which time
  // the review opened above is far out of view.
  await expect(async () => {
    await page.mouse.wheel(0, 3000);
    expect((lastAsked(server, "review-getReviewList") as Fields).pageNo).toBeGreaterThan(5);
  }).toPass({ intervals: [100] });
  // Several pages are loaded by now, yet there are fewer than 30 such buttons, so rows out of view
  // aren't drawn.
  expect(await button(page, "评论").count()).toBeLessThan(30);
  // The rows now in view must not have taken over the unfolded state of the one opened at the top.
  await expect(button(page, "收起")).toHaveCount(0);
  await expect(button(page, "查看全部").first()).toBeVisible();
});

test("former staff are filtered by name, and their customers open for the hand-over", async ({
  page,
  phone,
  server,
}) => {
  const leaver = first(server.world.staff.filter(({ hasLeft }) => hasLeft));
  const customers = customersOf(server.world, leaver.staffId);
  await phone.openRoute("ResignationListScreen");
  await expect(heading(page, leaver.name)).toBeVisible();
  // `toEqual` also fails on additional fields, so the first load must carry no staff filter.
  expect(lastAsked(server, "dimissionInherit-list")).toEqual({ pageNo: 1, pageSize: 20 });
  await button(page, "业务员 请选择").click();
  await page.getByRole("radio", { name: leaver.name }).click();
  await expect
    .poll(() => lastAsked(server, "dimissionInherit-list"))
    .toMatchObject({ staffId: leaver.staffId });

  await button(page, /^分配商机/).click();
  await button(page, `分配客户(${customers.length})`).click();
  // For 12 customers this accepts 全部12 and 全部 12. The anchors keep 120 from passing as 12.
  await expect(tab(page, new RegExp(`^全部 ?${customers.length}$`))).toBeVisible();
});

// `as const` keeps the routes as literal types, which `openRoute` can check against its names.
for (const [route, method, action] of [
  ["ReviewRecordListScreen", "review-getReviewList", "评论"],
  ["ResignationListScreen", "dimissionInherit-list", /^分配客户/],
] as const) {
  test(`${route} offers 重试 after a refused load`, async ({ page, phone, server }) => {
    server.fault(`tq-brivo-${method}`, BUSY);
    await phone.openRoute(route);
    // The refusal is shown with a button to dismiss. After that the screen must offer 重试 and not
    // claim that there are no data.
    await button(page, "确定").click();
    await expect(shown(page, /暂无数据|点击重新加载/)).toHaveCount(0);
    await button(page, "重试").click();
    await expect(button(page, action).first()).toBeVisible();
  });
}
