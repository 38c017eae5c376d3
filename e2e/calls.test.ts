/*
 * Exercises the recent-calls screen end to end: dialling, touch handling, repeat-call warnings,
 * the missed tab, paging and malformed answers. The `beforeEach` starts the app and waits for one
 * known row, so every test begins with a loaded list. Tests shape the server in two ways:
 * `addCall` puts a record into its world, and `server.fault` replaces the answer for a path.
 * Outcomes are read from the page, from the native calls that `phone.calls` returns, and from
 * `server.requests`.
 */
import { addCall, CALL } from "../server/world/calls";
import { expect, test } from "./fixtures";
import { pressedOnce } from "./locators";

const PHONE = "WP2026A0001";
const LIST = "/api/workphone/callRecord/list";

test.beforeEach(async ({ page, phone }) => {
  await phone.startApp();
  await expect(page.getByRole("button", { name: "待办", exact: true })).toBeVisible();
  await phone.openRoute("RecentCallsScreen");
  await expect(page.getByText("15900002000")).toBeVisible();
});

test("a number is dialled with the chosen SIM, and the call appears in the list", async ({
  page,
  phone,
  server,
}) => {
  // `exact` matters here: names otherwise match by substring, and the digit 1 would also find the
  // SIM key "移动 1".
  const key = (name: string) => page.getByRole("button", { name, exact: true });
  await key("拨号键盘").click();
  for (const digit of "15912345678") await key(digit).click();
  await expect(page.getByText("159 1234 5678")).toBeVisible();
  // Held for 1200 ms, the key clears the whole number; a single deletion would leave ten digits.
  await key("删除").click({ delay: 1200 });
  await expect(key("拨打")).toBeDisabled();
  for (const digit of "15912345678") await key(digit).click();

  await key("移动 1").click();
  await page.getByRole("radio", { name: "使用联通 2" }).click();
  await expect(key("联通 2")).toBeVisible();
  // The test adds the record of the call itself. 3605 seconds is 3600 + 5, which must read
  // 1小时0分5秒, with the zero minutes kept.
  addCall(server.world, {
    phoneSn: PHONE,
    phoneNumber: "15912345678",
    callType: CALL.outgoing,
    at: server.world.now(),
    duration: 3605,
    phoneLocation: "江苏常州",
  });
  await key("拨打").click();
  await expect(page.getByText("159 1234 5678")).toBeHidden();
  // The SIM is passed as a zero-based index, so 联通 2 gives 1.
  const [call] = await phone.calls("PhoneCallModule", "makeDirectCallWithSim");
  expect(call?.args.slice(0, 2)).toEqual(["15912345678", 1]);

  await phone.emit("hardwareBackPress");
  await expect(key("收起键盘")).toBeHidden();
  await expect(page.getByRole("button", { name: /15912345678.*时长1小时0分5秒/ })).toBeVisible();
});

test("a touch calls nobody just after a call has pushed the rows down", async ({
  page,
  phone,
  server,
}) => {
  const row = page.getByRole("button", { name: /15900002000/ });
  // Not awaited yet: the watch on the row has to be running before the new call shifts it. Its
  // result is collected at the end of the test.
  const pressed = pressedOnce(row, "15912345678", true);
  addCall(server.world, {
    phoneSn: PHONE,
    phoneNumber: "15912345678",
    callType: CALL.missed,
    at: server.world.now(),
    duration: 0,
    phoneLocation: "江苏常州",
  });
  await phone.emit("callStateChanged", "MISSED_CALL");
  expect(await pressed).toBeUndefined();
});

test("two thumbs that overlap lose no digit", async ({ page }) => {
  await page.getByRole("button", { name: "拨号键盘" }).click();
  const session = await page.context().newCDPSession(page);
  // Sends one raw touch event listing the fingers that are down after it; a finger missing from
  // the list has been lifted. The digit serves as the finger's id, so the browser can follow it
  // from event to event.
  const fingers = async (type: "touchStart" | "touchMove" | "touchEnd", ...keys: string[]) => {
    const boxes = keys.map((name) => page.getByRole("button", { name, exact: true }).boundingBox());
    const touchPoints = (await Promise.all(boxes)).map((box, place) => ({
      x: (box?.x ?? 0) + 30,
      y: (box?.y ?? 0) + 30,
      id: Number(keys[place]),
    }));
    await session.send("Input.dispatchTouchEvent", { type, touchPoints });
  };
  await expect(page.getByRole("button", { name: "移动 1" })).toBeVisible();
  await fingers("touchStart", "1");
  await fingers("touchStart", "1", "3");
  // Finger 1 lifts while 3 stays down, then 8 lands before 3 lifts; the overlapping presses must
  // still enter 138.
  await fingers("touchMove", "3");
  await fingers("touchStart", "3", "8");
  await fingers("touchEnd");
  for (const digit of "5679") await page.getByRole("button", { name: digit, exact: true }).tap();
  await expect(page.getByText("138 5679")).toBeVisible();
});

test("ten presses make one call, and the day's counts outlive a restart", async ({
  page,
  phone,
}) => {
  const row = page.getByRole("button", { name: /15900002000/ });
  // Separate Playwright clicks would give the app time to redraw between them; this loop fires all
  // ten synchronously.
  await row.evaluate((element: HTMLElement) => {
    for (let press = 0; press < 10; press += 1) element.click();
  });
  const calls = () => phone.calls("PhoneCallModule", "makeDirectCall");
  await expect.poll(calls).toHaveLength(1);

  await row.click();
  await expect(page.getByText("您此次拨号与上一次的间隔稍短")).toBeVisible();
  await page.getByRole("button", { name: "取消" }).click();
  for (const total of [2, 3]) {
    await row.click();
    await page.getByRole("button", { name: "继续拨打" }).click();
    await expect.poll(calls).toHaveLength(total);
  }

  // Six seconds on, the daily warning shows instead of the short-interval one. The reload drops
  // the page's memory, so the count of the three earlier calls has to come from storage.
  await page.clock.setFixedTime(Date.now() + 6000);
  await page.reload();
  await expect(page.getByRole("button", { name: "待办", exact: true })).toBeVisible();
  await phone.openRoute("RecentCallsScreen");
  await row.click();
  await expect(page.getByText("当前号码今日已累计拨打次数过多")).toBeVisible();
  await page.getByRole("button", { name: "继续拨打" }).click();
  // The recorded native calls start afresh with the reload, hence 1 for the day's fourth call.
  await expect.poll(calls).toHaveLength(1);
});

test("missed calls have their tab, unknown numbers can be copied, and a failed list can be reloaded", async ({
  page,
  phone,
  server,
}) => {
  await page.getByRole("button", { name: "更多操作" }).first().click();
  await page.getByRole("menuitem", { name: "复制号码" }).click();
  await expect(page.getByText("已复制")).toBeVisible();
  expect((await phone.calls("Clipboard", "setString"))[0]?.args).toEqual(["15900002000"]);

  const outage = server.fault(LIST, { envelope: { code: -1, msg: "服务繁忙" }, lasting: true });
  await page.getByRole("tab", { name: "未接来电" }).click();
  await expect(page.getByText("服务繁忙")).toBeVisible();
  await page.getByRole("button", { name: "确定" }).click();
  outage.end();
  await page.getByRole("button", { name: "点击重新加载" }).click();
  // Waiting for a missed-call icon first keeps the two zero counts below from passing on a list
  // that is still empty.
  await expect(page.getByRole("img", { name: "未接" }).first()).toBeVisible();
  await expect(page.getByRole("img", { name: "呼出" })).toHaveCount(0);
  await expect(page.getByText("时长")).toHaveCount(0);
});

test("a next page refused with a positive code is loaded at the next scroll to the end", async ({
  page,
  server,
}) => {
  const pagesAsked = () => server.requests.filter(({ path }) => path === LIST).length;
  server.fault(LIST, { envelope: { code: 500, msg: "服务繁忙" } });
  await page.mouse.move(200, 500);
  await page.mouse.wheel(0, 9000);
  await expect(page.getByText("服务繁忙")).toBeVisible();
  await page.getByRole("button", { name: "确定" }).click();
  const retry = page.getByRole("button", { name: "点击重新加载" });
  await expect(retry).toBeVisible();
  // One request for the first page and one for the refused page: the app has not retried by
  // itself.
  expect(pagesAsked()).toBe(2);

  await expect(async () => {
    await page.mouse.wheel(0, 300);
    await expect(retry).toHaveCount(0, { timeout: 500 });
  }).toPass();
  await expect.poll(pagesAsked).toBeGreaterThan(2);
});

test("malformed call records and a malformed refusal don't break the list", async ({
  page,
  server,
}) => {
  const customerInfo = { name: 88123, tags: ["老客户", ["女装", null]] };
  // A null row, a numeric phone number and nested tags: the second row must still show, with its
  // tags flattened.
  const rows = [null, { id: 1, phoneNumber: 15900009999, description: {}, customerInfo }];
  server.fault(LIST, { envelope: { code: 0, data: { rows, total: 1 } } });
  await page.getByRole("tab", { name: "未接来电" }).click();
  await expect(page.getByRole("button", { name: /88123.*老客户.*女装/ })).toBeVisible();

  server.fault(LIST, { envelope: { code: -1, msg: { zh: "系统繁忙" } } });
  await page.getByRole("tab", { name: "所有通话" }).click();
  await page.getByRole("button", { name: "确定" }).click();
  await expect(page.getByRole("tab", { name: "所有通话" })).toBeVisible();
});
