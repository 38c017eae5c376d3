/*
 * Tests the data tab of the app: its dashboard of metric cards, the explanation behind a card and
 * the endless list of inactive friends. The tests change the server's world directly, adding
 * friends, messages or time, and then expect the page to show the change. They also count requests
 * by path, since when the app loads matters here as much as what it shows. Held and refused
 * answers stand for a slow or failing network, and scrollUntil reaches the parts of the list that
 * load on the way.
 */
import type { Page } from "@playwright/test";
import { DAY, dayOf, startOfDay } from "../server/businessTime";
import { inactiveFriends } from "../server/metrics";
import type { WorkPhoneServer } from "../server/server";
import { addContact, addInactiveFriends, type Contact } from "../server/world/contacts";
import { say } from "../server/world/messages";
import { deviceOf } from "../server/world/sessions";
import { expect, test } from "./fixtures";

const DASHBOARD = "/api/workphone/tab/data/dashboard";
const INACTIVE = "/api/workphone/tab/data/inactive-friends";

/**
 * The staff member behind the phone's device. Friends and messages must belong to this person to
 * show up in the app's figures.
 */
const owner = ({ world }: WorkPhoneServer) => deviceOf(world, "WP2026A0001").staffId;
const dashboards = ({ requests }: WorkPhoneServer) =>
  requests.filter(({ path }) => path === DASHBOARD).length;

const press = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).click();
const showService = (page: Page) => page.getByRole("tab", { name: "服务数据" }).click();

async function scrollUntil(page: Page, text: string): Promise<void> {
  // The wheel acts on what lies under the pointer, so the pointer has to be over the list first.
  await page.mouse.move(200, 500);
  // One turn of the wheel may end at rows that are still loading, so scrolling and looking are
  // repeated together until the text is in view.
  await expect(async () => {
    await page.mouse.wheel(0, 1500);
    await expect(page.getByText(text).last()).toBeInViewport({ timeout: 300 });
  }).toPass();
}

for (const firstLoad of ["answered", "refused"]) {
  test(`a metric shows its formula and its card stays up to date, the first load ${firstLoad}`, async ({
    page,
    phone,
    server,
  }) => {
    const { world } = server;
    // Thirty friends who have each written make the list behind the metric long enough to need
    // scrolling, with 新客户30 as a landmark in it.
    for (let n = 1; n <= 30; n += 1) {
      const friend = addContact(world, { staffId: owner(server), nickname: `新客户${n}` });
      say(world, friend, { sent: false, text: "在吗" });
    }
    // The refusal takes one request, so the later pull gets a true answer even in the run that
    // starts with a failure.
    if (firstLoad === "refused") server.fault(DASHBOARD, { envelope: { code: -5, msg: "忙" } });
    await phone.startApp();
    await press(page, "数据");
    if (firstLoad === "refused") {
      await expect(page.getByText("加载失败，下拉重试")).toBeVisible();
      await expect(page.getByRole("button", { name: "累计微信好友 —" })).toBeVisible();
    }

    await showService(page);
    await press(page, /^今日收发消息数/);
    const formula = page.getByText(/^全量发送 \d+ \+ 接收 \d+ = \d+ 条$/);
    await expect(formula).toBeVisible();
    // Picks the three numbers out of the formula: "全量发送 12 + 接收 30 = 42 条" gives 12, 30 and 42.
    const [sent, received, all] = ((await formula.textContent()) ?? "").match(/\d+/g) ?? [];
    expect(Number(sent) + Number(received)).toBe(Number(all));

    const friend = world.contacts.find((one) => one.staffId === owner(server)) as Contact;
    say(world, friend, { sent: true, text: "在的" });
    await phone.pullDown();
    await expect(page.getByText(`= ${Number(all) + 1} 条`)).toBeVisible();

    await scrollUntil(page, "新客户30");
    await scrollUntil(page, "已加载全部数据");
    // Sent after the last pull, so the card can count this second message only if the return
    // itself brings new figures: one from the pull and one from here make + 2.
    say(world, friend, { sent: true, text: "明天到货" });
    await press(page, "返回");
    await expect(
      page.getByRole("button", { name: `今日收发消息数 ${Number(all) + 2}条` }),
    ).toBeVisible();
  });
}

test("a return to the tab loads nothing while the figures are fresh, until the next day begins", async ({
  page,
  phone,
  server,
}) => {
  // The test runs in the last minute before the next midnight of the business day, so one short
  // jump changes the date.
  const midnight = startOfDay(Date.now()) + DAY;
  // The page's clock runs on, and a busy machine takes its time.
  const LEFT = 60_000;
  let now = midnight - LEFT;
  // The server reads a variable that stands still until the test moves it, while the page has its
  // own clock. Both must pass midnight, or the two would disagree about the day.
  server.world.now = () => now;
  await page.clock.install({ time: now });
  await phone.startApp();
  const title = page.getByText("超 1 个月不活跃的好友");
  // The tab exists in the page before it is opened, so the missing request below shows that
  // drawing it loads nothing.
  await expect(title, "the tab is drawn before its first visit").toBeAttached();
  expect(dashboards(server)).toBe(0);
  await press(page, "数据");
  await showService(page);
  await expect(page.getByText(`今日服务数据 · ${dayOf(now)}`)).toBeVisible();
  await press(page, "客户");
  await press(page, "数据");
  // The second visit on the same day is served from what was loaded at the first.
  expect(dashboards(server)).toBe(1);

  await press(page, "客户");
  now = midnight;
  await page.clock.fastForward(LEFT);
  await press(page, "数据");
  await expect(page.getByText(`今日服务数据 · ${dayOf(midnight)}`)).toBeVisible();
  expect(dashboards(server)).toBe(2);

  const uses = () => [...server.world.usage.values()].map(({ featureCode }) => featureCode);
  // Five presses on the bottom bar: data, customers, data, customers, data. The press on 服务数据 is
  // not among them.
  await expect.poll(() => uses().filter((code) => code === "employee.nav")).toHaveLength(5);
  // The tab was visited three times, yet each of these two codes is recorded once. The list also
  // fixes their order.
  expect(uses().filter((code) => /data_tab|inactive_friends/.test(code))).toEqual([
    "employee.inactive_friends",
    "employee.data_tab",
  ]);
});

test("the morning's figures load anew when the employee comes back to the open tab", async ({
  page,
  phone,
  server,
}) => {
  await page.clock.install();
  await phone.startApp();
  await press(page, "数据");
  await expect(page.getByRole("button", { name: /^累计微信好友 \d/ })).toBeVisible();
  await phone.beAway(9);
  await phone.beAway(10);
  // One request is from the first visit and one from the absences; two absences in a row do not
  // make two loads.
  await expect.poll(() => dashboards(server)).toBe(2);
});

test("a failed page loads when the list is scrolled to its end again", async ({
  page,
  phone,
  server,
}) => {
  const refusal = server.fault(INACTIVE, { envelope: { code: -5, msg: "忙" }, lasting: true });
  await phone.startApp();
  await press(page, "数据");
  await scrollUntil(page, "加载失败，上拉重试");
  refusal.end();
  // The list is already at its end, so it is moved up a little first. Reaching the end again is
  // what starts the new try.
  await page.mouse.wheel(0, -40);
  await scrollUntil(page, "已加载全部");
});

test("a late page of an old dashboard never shows", async ({ page, phone, server }) => {
  const { world } = server;
  const late = server.fault(INACTIVE, { hold: true });
  await phone.startApp();
  await press(page, "数据");
  // The loading line shows that the page's request is out and held; only then does the test go
  // back to the top.
  await scrollUntil(page, "加载中…");
  await page.mouse.wheel(0, -5000);
  await press(page, /^累计微信好友/);
  await expect(page.getByText("口径说明")).toBeVisible();
  // Keeps the friends with contact in the last 30 days, so the dashboard loaded on the return has
  // nobody to list, while the held page still names some.
  world.contacts = world.contacts.filter((one) => world.now() - one.lastContactAt < 30 * DAY);
  await press(page, "返回");
  await expect(page.getByText("暂无不活跃好友")).toBeVisible();

  const answer = page.waitForResponse((response) => response.url().includes(INACTIVE));
  late.release();
  // Waits for the whole body of the old page, as its rows could not appear before that.
  await (await answer).finished();
  await expect(page.getByText("暂无不活跃好友")).toBeVisible();
});

test("a friend whom two pages name has one row, and the list loads nothing under an open friend", async ({
  page,
  phone,
  server,
}) => {
  const { world } = server;
  addInactiveFriends(world, owner(server), 60);
  await phone.startApp();
  await press(page, "数据");
  await expect(page.getByText(/^上次联系：/).first()).toBeVisible();
  const lastContactAt = world.now() - 31 * DAY;
  // Added after the first page was loaded. If the newcomer goes in at the front, the friend at
  // index 19 moves to 20, so a second page that begins at 20 names that friend again.
  addContact(world, { staffId: owner(server), nickname: "刚沉默", lastContactAt });
  // Read after the newcomer was added, so the indexes below are those of the new order. A friend
  // without an alias is listed by nickname.
  const names = inactiveFriends(world, owner(server)).map((one) => one.alias || one.nickname);
  const row = page.getByRole("button", { name: names[20] as string });
  const second = server.fault(INACTIVE, { hold: true });
  await scrollUntil(page, "加载中…");
  second.release();
  // The friend after the repeated one can come only from the second page, so the count of rows is
  // taken once both pages are in.
  await expect(page.getByText(names[21] as string)).toBeInViewport();
  await expect(row).toHaveCount(1);

  const pages = () => server.requests.filter(({ path }) => path === INACTIVE).length;
  const before = pages();
  await row.click();
  await expect(page.getByRole("button", { name: "返回" })).toBeVisible();
  await press(page, "返回");
  await expect(row).toBeInViewport();
  // Opening a friend and coming back keeps the place in the list and asks for no further page.
  expect(pages()).toBe(before);
});

test("five thousand inactive friends keep few rows in the page", async ({
  page,
  phone,
  server,
}) => {
  addInactiveFriends(server.world, owner(server), 5000);
  await phone.startApp();
  await press(page, "数据");
  const rows = page.getByText(/^上次联系：/);
  await expect(rows.first()).toBeVisible();
  await page.mouse.move(200, 500);
  const pages = () => server.requests.filter(({ path }) => path === INACTIVE).length;
  const counts: number[] = [];
  await expect(async () => {
    await page.mouse.wheel(0, 1200);
    // The rows are counted after each turn of the wheel, because the limit must hold throughout
    // the scrolling and not just at its end.
    counts.push(await rows.count());
    // Fails and so repeats the scrolling until more than ten pages have been asked for; by then a
    // list that kept its rows would be far above the limit.
    expect(pages()).toBeGreaterThan(10);
  }).toPass({ intervals: [50] });
  expect(Math.max(...counts)).toBeLessThan(40);
});
