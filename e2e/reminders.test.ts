/*
 * Runs the app on a fake phone against a fake server and follows a reminder from the poll that
 * fetches it to the press that opens the tasks. Each test adds one reminder to the server's world
 * before the app starts, then looks at the screen, at `reports` or at the server's request log.
 * Leaving the app and coming back is the usual way here to cause a further poll.
 */
import type { Page } from "@playwright/test";
import { addReminder } from "../server/world/reminders";
import { endSession, PHONES, renewSession } from "../server/world/sessions";
import { expect, test } from "./fixtures";

const notification = (page: Page) => page.getByRole("button", { name: "温馨提醒你处理任务" });
const tasks = (page: Page) => page.getByRole("button", { name: "筛选任务分类" });

test("a reminder shows once, and its press leads from any screen to the tasks", async ({
  page,
  phone,
  server,
}) => {
  const { reports } = addReminder(server.world);
  await phone.startApp();
  await expect.poll(() => reports).toEqual([{ result: "SENT" }]);
  // Goes to another tab and then puts a screen over the tabs, so the press has to undo both to
  // reach the tasks.
  await page.getByRole("button", { name: "数据", exact: true }).click();
  await phone.openRoute("RecentCallsScreen");
  await expect(tasks(page)).toBeHidden();
  await notification(page).click();
  await expect(tasks(page)).toBeVisible();

  // A system dialog over the app is enough for the next poll.
  await phone.emit("appState", "inactive");
  await phone.comeBack();
  // The count grows only once a later poll has been reported. Waiting for 2 and then 3 keeps the
  // last check from passing merely because the app hasn't asked yet.
  await expect.poll(() => reports.length).toBe(2);
  await page.reload();
  await expect.poll(() => reports.length).toBe(3);
  await expect(notification(page)).toBeHidden();
});

test("a press on a reminder asks before it leaves a half-written material", async ({
  page,
  phone,
  server,
}) => {
  addReminder(server.world);
  await phone.startApp();
  await expect(notification(page)).toBeVisible();
  await phone.openRoute("MomentsCreateScreen");
  const editor = page.getByRole("textbox", { name: "朋友圈文案" });
  await editor.fill("写了一半");
  await notification(page).click();
  await page.getByRole("button", { name: "继续编辑" }).click();
  await expect(editor).toHaveValue("写了一半");
});

test("a session that was replaced meanwhile isn't used to poll", async ({
  page,
  phone,
  server,
}) => {
  const { reports } = addReminder(server.world);
  await phone.startApp();
  await expect.poll(() => reports.length).toBe(1);
  await phone.leave();
  const { id } = renewSession(server.world, PHONES.first);
  // The session check answers 300 ms late. A poll that didn't wait for it would go out with the
  // replaced id and be caught below.
  server.fault("/api/workphone/validateSession", { delay: 300 });
  const before = server.requests.length;
  await phone.comeBack();

  await expect.poll(() => reports.length).toBe(2);
  // Skips the requests logged before the return, so the list must hold exactly one poll, with the
  // renewed id.
  const polls = server.requests.slice(before).filter(({ path }) => path.endsWith("reminders/poll"));
  expect(polls.map(({ query }) => query.sessionId)).toEqual([id]);
  await expect(tasks(page)).toBeVisible();
});

test("a pressed reminder waits while the login guide shows", async ({ page, phone, server }) => {
  addReminder(server.world);
  await phone.startApp();
  await expect(notification(page)).toBeVisible();
  // Keeps what the app handed to the notification, because the press is emitted later, when the
  // login guide has taken the screen.
  const [shown] = await phone.calls("Notifications", "show");
  const guide = page.getByText("请在客户工作机管理端登录");
  await phone.leave();
  endSession(server.world, PHONES.first);
  await phone.comeBack();
  await expect(guide).toBeVisible();

  await phone.emit("notificationPress", (shown?.args[0] as { data: object } | undefined)?.data);
  await expect(guide).toBeVisible();
  await phone.leave();
  renewSession(server.world, PHONES.first);
  await phone.comeBack();
  await expect(tasks(page)).toBeVisible();
});

for (const settings of [{ PRODUCT_ENVIRONMENT: "demo" }, { PELMAR_PARTNER_BUILD: true }]) {
  test(`a build with ${Object.keys(settings)} polls for no reminders`, async ({
    page,
    phone,
    server,
  }) => {
    addReminder(server.world);
    await phone.startApp({ settings });
    await expect(page.getByRole("button").first()).toBeVisible();
    await phone.leave();
    await phone.comeBack();
    // That nothing was asked can be checked only once the network is quiet.
    await page.waitForLoadState("networkidle");
    expect(await phone.calls("Notifications", "createChannel")).toEqual([]);
    expect(server.requests.filter(({ path }) => path.includes("reminders"))).toEqual([]);
  });
}
