/*
 * Tests the customer detail and its follow-up history. A test changes the server's world directly
 * or sets a fault, opens the screen through the `open` fixture, and then checks the page, the
 * recorded requests or the native calls. Since the world lives in the test's process, a change
 * made there reaches the page with the next request. The app starts on the first `open`, so
 * anything the start depends on has to be in place before it.
 */
import type { Page } from "@playwright/test";
import { DAY } from "../server/businessTime";
import type { WorkPhoneServer } from "../server/server";
import { starsOf } from "../server/world/crm/customerWork";
import { addFollowUp, factsOf } from "../server/world/crm/facts";
import { addCustomer, customersOf } from "../server/world/customers";
import { deviceOf, PHONES } from "../server/world/sessions";
import type { World } from "../server/world/world";
import { test as base, expect } from "./fixtures";
import { button } from "./locators";
import { first } from "./samples";

const INFO = "tq-brivo-customer-info";
const HISTORY = "/api/workphone/customerServeLog/list";

/** Opens the detail; the first time it starts the app. */
const test = base.extend<{ open: (params?: object) => Promise<void> }>({
  // A page still at about:blank has not started the app. Waiting for the button makes sure that
  // the start is over before the route is opened; later calls open the route in the running app
  // and keep its state.
  open: ({ page, phone }, use) =>
    use(async (params) => {
      if (page.url() === "about:blank") {
        await phone.startApp();
        await button(page, "数据").waitFor();
      }
      await phone.openRoute("FormalDetailScreen", params);
    }),
});

const card = (page: Page, name: string) => page.getByRole("group", { name });
const records = (page: Page) => page.getByTestId("follow-record");
const openHistory = (page: Page) => page.getByRole("tab", { name: "历史记录" }).click();
const sent = ({ requests }: WorkPhoneServer, wanted: string) =>
  requests.filter(({ path }) => path === wanted);

/**
 * The staff member the app is logged in as, because it starts with the first phone. Customers made
 * for this id are the user's own.
 */
const user = (world: World) => deviceOf(world, PHONES.first).staffId;
const newCustomer = (world: World, staffId = user(world)) =>
  addCustomer(world, { staffId, name: "新店", mobile: "13912345678" });

test("the detail shows the customer, copies its number and keeps its star", async ({
  open,
  page,
  phone,
  server,
}) => {
  const { world } = server;
  const { customerId, name, mobile } = first(customersOf(world, user(world)));
  const stars = starsOf(world, user(world));
  // Takes away a star the customer may already have, so that the press below turns it on.
  stars.delete(customerId);
  // The `clientId`, given as text, must win over the `id` beside it: the name expected below is
  // that customer's.
  await open({ clientId: String(customerId), id: 1 });
  // A city at the front of the name is not repeated: 常州 followed by a shop's name is shown as 常州,
  // a dash and the rest.
  await expect(page.getByText(`常州-${name.replace("常州", "")}`)).toBeVisible();
  await expect(card(page, "店铺信息")).toContainText(
    /等级：[A-D]小票活跃：[A-E]店员数：\d+欠货模式：.用/,
  );
  await expect(card(page, "服务信息")).toContainText(/归属人林晓雯成交时间\d\d-01-01客户来源/);
  await button(page, "复制手机号").click();
  await expect(page.getByText("复制成功")).toBeVisible();
  expect(await phone.calls("Clipboard", "setString")).toMatchObject([{ args: [mobile] }]);

  const star = page.getByRole("switch", { name: "星标" });
  // Holding the answer back makes the state in between visible: the star is already on, but takes
  // no further press until the server has replied.
  const held = server.fault("tq-brivo-interaction-collect", { hold: true });
  await star.click();
  await expect(star).toBeChecked();
  await expect(star).toBeDisabled();
  held.release();
  await expect(star).toBeEnabled();
  expect(stars.has(customerId)).toBe(true);
});

test("another department's customer can be called, but its number is neither read nor copied", async ({
  open,
  page,
  server,
}) => {
  // The owner is the staff member of another phone, which makes the customer a stranger's for the
  // logged-in user.
  const { customerId } = newCustomer(server.world, deviceOf(server.world, PHONES.quenda).staffId);
  await open({ id: customerId });
  await button(page, "拨打 139****5678").waitFor();
  await expect(button(page, "复制手机号")).toBeHidden();
  await expect(card(page, "店铺信息")).toBeHidden();
  await button(page, "拨打 139****5678").click();
  // The button shows 139****5678, yet the call has to go out with 13912345678. Searching the calls
  // as one text finds the number wherever it stands among the arguments, and polling allows for
  // the call being made after the press.
  await expect
    .poll(() => page.evaluate(() => JSON.stringify(window.workPhone.calls)))
    .toMatch(/makeDirectCall.*13912345678/);
  await openHistory(page);
  await expect(page.getByText("暂无跟进记录")).toBeInViewport();
});

test("a failed detail says so and can be loaded again; without an id nothing is asked", async ({
  open,
  page,
  server,
}) => {
  await open();
  await expect(page.getByText("页面出错了！")).toBeVisible();
  // This has to come before the openings with an id, as the list holds the requests since the
  // server's start.
  expect([...sent(server, INFO), ...sent(server, HISTORY)]).toEqual([]);

  // The fault is used up by the first load, so the reload button gets the real record.
  server.fault(INFO, { envelope: { code: -1, msg: "系统繁忙" } });
  await open({ id: newCustomer(server.world).customerId });
  await expect(page.getByText("系统繁忙")).toBeVisible();
  await button(page, /点击重新加载/).click();
  await expect(page.getByText("广州-新店")).toBeVisible();
  await expect(button(page, /点击重新加载/)).toBeHidden();
});

test("other parameters reload everything, and leaving calls the opener's callback", async ({
  open,
  page,
  phone,
  server,
}) => {
  const customer = newCustomer(server.world);
  await open({ id: customer.customerId });
  await page.getByText("广州-新店").waitFor();
  // Renames the customer in the server's world. The page can learn the new name only by loading
  // the detail again.
  customer.name = "改名的店";
  // A function can't be passed from the test into the page, so the callback is made there. It
  // leaves a mark on the body, which the test can read after the screen has gone.
  await page.evaluate((id) => {
    const backHandler = () => {
      document.body.dataset.hasLeft = "yes";
    };
    window.workPhone.open("FormalDetailScreen", { id, backHandler });
  }, customer.customerId);
  await expect(page.getByText("广州-改名的店")).toBeVisible();
  // One request for each of the two openings: the history is loaded again along with the detail.
  await expect.poll(() => sent(server, HISTORY).length).toBe(2);
  await phone.emit("hardwareBackPress");
  await expect(page.locator("body")).toHaveAttribute("data-has-left", "yes");
  await expect(page.getByText("客户详情")).toBeHidden();
});

test("the history plays one recording at a time, and shows pictures and whole texts", async ({
  open,
  page,
  server,
}) => {
  const { world } = server;
  const { followUps } = factsOf(world);
  // The recording and the pictures are borrowed from follow-ups already in the world.
  const { recording } = first(followUps.filter((one) => one.recording));
  const { pictureIds } = first(followUps.filter((one) => one.pictureIds.length > 0));
  const { customerId, staffId } = newCustomer(world);
  const lines = (count: number) =>
    Array.from({ length: count }, (_, n) => `第${n + 1}行`).join("\n");
  // Three different records: six lines of text without a recording, five lines with one, and a
  // recording with pictures but no text. The first is one line too long to be shown whole.
  for (const fields of [
    { content: lines(6) },
    { content: lines(5), recording },
    { recording, pictureIds },
  ]) {
    addFollowUp(world, { staffId, customerId, ...fields });
  }
  await open({ id: customerId });
  await expect(records(page)).toHaveCount(3);
  await openHistory(page);

  const play = /^播放录音/;
  // The record with pictures is the one without any numbered line. The other is found by its end:
  // the six-line text also contains 第5行 but doesn't end with it.
  const [withPictures, withText] = [
    records(page).filter({ hasNotText: "第1行" }),
    records(page).filter({ hasText: /第5行$/ }),
  ];
  await withPictures.getByRole("button", { name: play }).click();
  await expect(withPictures.getByRole("button", { name: play })).toBeHidden();
  await withText.getByRole("button", { name: play }).click();
  // The play button is back on the first record, so starting the second recording has stopped it.
  await expect(withPictures.getByRole("button", { name: play })).toBeVisible();

  await button(page, "查看图片 2").click();
  await expect(page.getByRole("dialog", { name: "图片预览" }).getByRole("img")).toBeVisible();
  await button(page, "关闭").click();

  const height = async () => (await page.getByText("第6行").boundingBox())?.height;
  await expect(button(page, "全文")).toHaveCount(1);
  // A line is 18 pixels high: folded, the text takes 5 × 18 = 90, and unfolded 6 × 18 = 108. The
  // five-line text fits, which is why there is just one button to unfold.
  expect(await height()).toBe(90);
  await button(page, "全文").click();
  await expect.poll(height).toBe(108);
  await expect(button(page, "全文")).toBeHidden();
});

test("of 1,000 records a few are in the page, and an unfolded text stays with its record", async ({
  open,
  page,
  server,
}) => {
  const { customerId } = newCustomer(server.world);
  // Three records share a day: n = 0, 1 and 2 are today's, 3 to 5 yesterday's, and so on. The text
  // of 7 × 30 = 210 characters is long enough to be folded.
  const rows = Array.from({ length: 1000 }, (_, n) => ({
    id: n + 1,
    name: `记录${n + 1}。`,
    serveDate: Date.now() - Math.floor(n / 3) * DAY,
    serveContent: "很长的一段话。".repeat(30),
  }));
  server.fault(HISTORY, { envelope: { code: 0, data: { total: rows.length, rows } } });
  await open({ id: customerId });
  await openHistory(page);
  // The full stop belongs to the search: without it, record 1 would also match 10, 100 and 1000.
  const record = (n: number) => records(page).filter({ hasText: `记录${n}。` });
  await record(1).getByRole("button", { name: "全文" }).click();

  async function scrollTo(n: number, step: number) {
    // Rows far away are not in the page yet, so the wheel is turned until the wanted one appears.
    // A negative step goes up.
    await expect(async () => {
      await page.mouse.wheel(0, step);
      await expect(record(n)).toBeInViewport({ timeout: 200 });
    }).toPass({ intervals: [0] });
  }
  await scrollTo(25, 400);
  // Looks for a record other than the first that has no button to unfold it. One would mean that
  // the unfolded state had passed to another record while scrolling.
  await expect(records(page).filter({ hasNotText: /全文|记录1。/ })).toHaveCount(0);
  expect(await records(page).count()).toBeLessThan(40);
  await scrollTo(1, -2000);
  await expect(record(2)).toContainText("全文");
  // The first record had left the view and must still be unfolded when it returns, while its
  // neighbour is folded.
  await expect(record(1)).not.toContainText("全文");
});
