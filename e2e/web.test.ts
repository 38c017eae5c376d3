/*
 * Checks the app's web screen, which shows a page inside an iframe with the app's own header and
 * dialogs around it. A test opens the screen with a route and a page address, presses buttons
 * inside the iframe, and then looks for the effect in one of three places: the page's own message
 * log, the app's elements outside the iframe, or the calls and requests recorded by the phone and
 * server fixtures. The app must have started before a route is opened, so the shared setup waits
 * for its first screen.
 */
import type { Page } from "@playwright/test";
import { startServer } from "../server/server";
import { addInactiveFriends } from "../server/world/contacts";
import { deviceOf, PHONES } from "../server/world/sessions";
import { expect, test } from "./fixtures";

const PAGE = "/crm-mini/phone/#/";
/**
 * Playwright's frame locators are strict, so this works only while a single iframe is on the page.
 * With a second web screen open, the tests look at the app's own elements instead.
 */
const frame = (page: Page) => page.frameLocator("iframe");
const press = (page: Page, name: string) =>
  frame(page).getByRole("button", { name, exact: true }).click();
const log = (page: Page) => frame(page).getByLabel("消息记录");
/**
 * A search from the page doesn't enter iframes, so this finds the app's back button and no button
 * of the shown page.
 */
const arrow = (page: Page) => page.getByRole("button", { name: "返回", exact: true });

test.beforeEach(async ({ page, phone }) => {
  await phone.startApp();
  await expect(page.getByRole("button", { name: "待办", exact: true })).toBeVisible();
});

// The links make a history of three pages, so two steps back, one by the arrow and one by the
// phone's key, reach the first page again without leaving the screen.
test("back steps through the page first and then leaves it", async ({ page, phone, server }) => {
  await phone.openRoute("WebScreen", { url: server.url + PAGE, title: "客户跟进" });
  const title = page.getByRole("heading", { name: "客户详情" });
  await frame(page).getByRole("link", { name: "客户详情" }).click();
  await expect(title).toBeVisible();
  await frame(page).getByRole("link", { name: "工作台网页" }).click();
  await expect(frame(page).getByRole("heading", { name: "客户跟进" })).toBeVisible();

  await arrow(page).click();
  await expect(frame(page).getByRole("heading", { name: "常州小鹿女装店" })).toBeVisible();
  await phone.emit("hardwareBackPress");
  await expect(frame(page).getByRole("heading", { name: "客户跟进" })).toBeVisible();
  await expect(title).toBeVisible();

  await phone.openRoute("WebScreen", { url: `${server.url}/crm/test/#/`, title: "工作台" });
  await expect(page.getByRole("heading", { name: "工作台" })).toBeVisible();
  // The first web screen is still open below this one, so two arrows may match, and the last
  // belongs to the upper screen. It has no history of its own, so one press closes it.
  await arrow(page).last().click();
  await expect(title).toBeVisible();
  // The lower screen is back on its first page, so this press has no page to return to and closes
  // the screen.
  await arrow(page).click();
  await expect(page.locator("iframe")).toHaveCount(0);
  await expect(page.getByRole("button", { name: "待办", exact: true })).toBeVisible();
});

test("a company page gets its replies", async ({ page, phone, server }) => {
  await phone.openRoute("WebScreen", { url: server.url + PAGE, showCloseBtn: "true" });
  await press(page, "改标题");
  await expect(page.getByRole("heading", { name: "常州小鹿女装店" })).toBeVisible();

  // Each reply is looked for as a part of the log's text. The one for a recording stops after the
  // first digit of the id, so the rest of the id may vary.
  const replies: [button: string, reply: string][] = [
    ["录音权限", '{"type":"requestAudioPermissionSuccess","result":true}'],
    ["选录音", '"pickAudioSuccess","result":{"id":"6'],
    ["发小程序", '{"type":"shareWxMiniProgramSuccess"}'],
    ["发朋友圈", '{"type":"shareWxMomentsSuccess"}'],
    ["发图片", '{"type":"shareLocalImageSuccess"}'],
  ];
  for (const [button, reply] of replies) {
    await press(page, button);
    await expect(log(page)).toContainText(reply);
  }
  // The order matters: the second button reads back what the first has stored.
  await press(page, "记住抄送人");
  await press(page, "上次抄送人");
  await expect(log(page)).toContainText('"getCacheCcUserSuccess","result":[{"staffId":880202');

  await press(page, "选抄送人");
  // The staff list and its confirm button belong to the app, outside the iframe. The page learns
  // of the choice only through the reply.
  await page.getByRole("checkbox", { name: "黄美玲" }).click();
  await page.getByRole("button", { name: "确定" }).click();
  await expect(log(page)).toContainText("selectStaffSuccess");
  await expect(log(page)).toContainText("黄美玲");

  await press(page, "存图片");
  await expect(page.getByText("图片已保存到相册")).toBeVisible();
  await press(page, "看图片");
  // The screen has a close button of its own, so the picture's button is sought within the dialog
  // and pressed first.
  await page.getByRole("dialog").getByRole("button", { name: "关闭" }).click();
  await page.getByRole("button", { name: "关闭", exact: true }).click();
  await expect(page.locator("iframe")).toHaveCount(0);
});

test("the toast of a recording's upload closes with its page", async ({ page, phone, server }) => {
  const uploading = page.getByText("解析上传中...");
  // The held upload keeps its toast on show, so its disappearance below comes from closing the
  // page.
  server.fault("/doc/v3/upload.do", { hold: true });
  await phone.openRoute("WebScreen", { url: server.url + PAGE });
  await press(page, "选录音");
  await expect(uploading).toBeVisible();
  await arrow(page).click();
  await expect(uploading).toBeHidden();
});

test("after a call the page gets the id of its record", async ({ page, phone, server }) => {
  await phone.openRoute("WebScreen", { url: server.url + PAGE });
  await press(page, "打电话");
  // A click returns before the app has handled the page's message, so the test waits for the call
  // to begin before it leaves the app.
  await expect.poll(() => phone.calls("PhoneCallModule", "makeDirectCall")).toHaveLength(1);
  await phone.leave();
  await phone.comeBack();
  await expect(log(page)).toContainText('{"type":"makePhoneSuccess","result":9040001}');
});

test("foreign pages are shown but can't control the app", async ({ page, phone, server }) => {
  // A second server offers the same page from another origin, so only the address differs from the
  // tests above.
  const stranger = await startServer();
  await phone.openRoute("WebScreen", { url: stranger.url + PAGE, title: "广告" });
  await press(page, "打电话");
  await press(page, "选抄送人");
  await press(page, "关闭页面");
  // This entry belongs to the last button pressed. Waiting for it gives the earlier messages time
  // to take effect, without which the checks for no call and no staff request could pass too
  // early.
  await expect
    .poll(async () => JSON.stringify(await phone.calls("LogRecorder", "log")))
    .toContain("未处理 closeApp");
  await expect(page.getByRole("heading", { name: "广告" })).toBeVisible();
  expect(await phone.calls("PhoneCallModule", "makeDirectCall")).toEqual([]);
  expect(server.requests.map(({ path }) => path)).not.toContain("tq-brivo-staff-getAllStaffList");
  await stranger.close();
});

test("a page that can't be reached can be tried again", async ({ page, phone, server }) => {
  await page.route("**/crm-mini/**", (route) => route.abort());
  await phone.openRoute("WebScreen", { url: server.url + PAGE });
  const again = page.getByRole("button", { name: "重试" });
  await expect(again).toBeVisible();
  // The block must go before the retry, or the second load would fail like the first.
  await page.unroute("**/crm-mini/**");
  await again.click();
  await expect(frame(page).getByRole("heading", { name: "客户跟进" })).toBeVisible();
  await expect(again).toBeHidden();
});

test("a sheet under another screen loads no more rows", async ({ page, phone, server }) => {
  const { world } = server;
  addInactiveFriends(world, deviceOf(world, PHONES.first).staffId, 200);
  const asked = () => server.requests.filter(({ path }) => path.endsWith("/unbound-contacts"));
  await phone.openRoute("WebScreen", { url: server.url + PAGE });
  await press(page, "绑定微信");
  const sheet = page.getByRole("dialog", { name: "选择微信" });
  await expect(sheet.getByText(/^老客户/).first()).toBeVisible();
  const before = asked().length;

  await phone.openRoute("MomentsCreateScreen");
  await expect(sheet).toBeHidden();
  // A request that should not come can't be waited for, so the test allows a second for one to
  // appear before it compares the counts.
  await page.waitForTimeout(1000);
  await phone.emit("hardwareBackPress");
  await expect(sheet).toBeVisible();
  expect(asked()).toHaveLength(before);
});
