/*
 * Runs the Pelmar features of two builds of the app, which the settings at the start select,
 * against the test server. In the test build a contact is bound to a customer, whose orders and
 * quotes can then be looked up. In the partner build a tester logs in with an account of its own
 * and works with sample friends. The tests compare the screens with the requests the server
 * recorded, to show that nothing is asked too early, too often or from the wrong service.
 */
import type { Page } from "@playwright/test";
import { PARTNER_SERVICE, TEST_SERVICE } from "../server/handlers/pelmar";
import type { WorkPhoneServer } from "../server/server";
import { addContact } from "../server/world/contacts";
import { PELMAR_ACCOUNT, pelmarOf } from "../server/world/pelmar";
import { deviceOf, PHONES } from "../server/world/sessions";
import { expect, test } from "./fixtures";
import { button } from "./locators";
import { first } from "./samples";

const TEST_BUILD = { PELMAR_TEST_BUILD: true };
/**
 * The partner build normally has the test flag as well. One test below leaves it out to see what
 * is then missing.
 */
const PARTNER_BUILD = { ...TEST_BUILD, PELMAR_PARTNER_BUILD: true };
const HINT = "点「绑定系统客户」搜索Pelmar客户，绑定后可查看托运单。";

const heading = (page: Page, name: string) => page.getByRole("heading", { name, exact: true });
const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });
const bindSearch = (page: Page) => page.getByPlaceholder("搜索客户名称、手机号");
/**
 * Gives the bodies in the order the requests came in, so a test can compare whole sequences.
 */
const sent = ({ requests }: WorkPhoneServer, path: string) =>
  requests.filter((one) => one.path === path).map((one) => one.body);

async function bindCustomer(page: Page, keyword: string): Promise<void> {
  await bindSearch(page).fill(keyword);
  // Waits until the search has narrowed the list to one customer. A press before that could bind
  // someone from the earlier list.
  await expect(button(page, "绑定")).toHaveCount(1);
  await button(page, "绑定").click();
  await button(page, "确定").click();
}

async function unbind(page: Page, name: string): Promise<void> {
  await button(page, "解绑").click();
  await expect(page.getByText(`确定解除与「${name}」的绑定？`)).toBeVisible();
  // The button that opened the question has the same label as the one that confirms it. The latter
  // comes last in the document.
  await button(page, "解绑").last().click();
}

test.describe("the test build", () => {
  // The contact belongs to the staff of the first phone, which is the one the tests use. Type 2
  // makes a group.
  const newContact = ({ world }: WorkPhoneServer, contactType: 1 | 2 = 1) =>
    addContact(world, {
      staffId: deviceOf(world, PHONES.first).staffId,
      nickname: "看车的",
      contactType,
    });

  test("binds a friend, leads to the customer's orders and unbinds", async ({
    page,
    phone,
    server,
  }) => {
    const { wxContactId } = newContact(server);
    const customer = first(pelmarOf(server.world).customers);
    await phone.startApp({ settings: TEST_BUILD });
    await button(page, "Pelmar").waitFor();
    await phone.openRoute("WxFriendDetailScreen", { wxContactId });
    await expect(page.getByText(HINT)).toBeVisible();
    await expect(page.getByText("绑定后可查看客户画像与服务数据")).toBeHidden();

    await button(page, "绑定系统客户").click();
    await bindCustomer(page, customer.customerPhone);
    await expect(button(page, "修改绑定")).toBeVisible();
    await button(page, "查看托运单").click();
    await expect(button(page, / → /)).toHaveCount(20);
    // Changes the field without a new search. Loading more must go on with the search already
    // shown, so 20 orders become 26 and not a page for another city.
    await field(page, "起点城市（选填）").fill("三亚");
    await button(page, "加载更多托运单").click();
    await expect(button(page, / → /)).toHaveCount(26);
    await button(page, / → /).first().click();
    await expect(heading(page, "托运单详情")).toBeVisible();
    await button(page, "返回").click();
    await expect(heading(page, "客户详情")).toBeVisible();
    await button(page, "返回").click();

    await unbind(page, customer.customerName);
    await expect(page.getByText(HINT)).toBeVisible();
    await expect(button(page, "绑定系统客户")).toBeVisible();
    // A limit and not an exact number: the screens may ask for the binding again, but not in a
    // loop.
    expect(sent(server, `${TEST_SERVICE}/bindings`).length).toBeLessThan(7);
  });

  test("the binding screen loads more pages and copes with failures; a group still gets the normal customers", async ({
    page,
    phone,
    server,
  }) => {
    const { wxContactId } = newContact(server);
    const group = newContact(server, 2);
    await phone.startApp({ settings: TEST_BUILD });
    await button(page, "Pelmar").waitFor();
    await phone.openRoute("BindCustomerScreen", { wxContactId });
    // Refuses one search. Its message must reach the user, and the next search works again.
    server.fault(`${TEST_SERVICE}/customers`, { envelope: { code: -1, msg: "Pelmar繁忙" } });
    await bindSearch(page).fill("汽贸");
    await expect(page.getByText("Pelmar繁忙")).toBeVisible();
    await button(page, "确定").click();

    await bindSearch(page).fill("车行");
    await button(page, "绑定").first().waitFor();
    // The last match is beyond the first page, so finding it on the screen proves that the list
    // loaded more.
    const last = pelmarOf(server.world).customers.findLast((one) => /车行/.test(one.customerName));
    await page.mouse.move(200, 500);
    // Scrolls until the customer is in view. The short timeout and the missing pause keep the
    // wheel turning while new pages arrive.
    await expect(async () => {
      await page.mouse.wheel(0, 800);
      await expect(page.getByText(`${last?.customerName}`)).toBeInViewport({ timeout: 200 });
    }).toPass({ intervals: [0] });
    // The refused search is the first request and is cut off. After it each page was asked for
    // once and in order.
    expect(sent(server, `${TEST_SERVICE}/customers`).slice(1)).toEqual(
      [1, 2].map((pageNum) => ({ customerName: "车行", pageNum })),
    );

    // The code reports success, but the data say that nothing was bound. The app has to look at
    // both.
    server.fault(`${TEST_SERVICE}/bind`, { envelope: { code: 0, data: { bound: false } } });
    await bindCustomer(page, `${last?.customerPhone}`);
    await expect(page.getByText("Pelmar客户绑定未保存")).toBeVisible();
    await button(page, "返回").click();

    // A group must still get the normal customers, even in the test build.
    await phone.openRoute("WxFriendDetailScreen", { wxContactId: group.wxContactId });
    await button(page, "绑定系统客户").click();
    await expect(page.getByText("上次拿货").first()).toBeVisible();
    await expect(page.getByText("Pelmar客户", { exact: true })).toHaveCount(0);
  });

  test("the tab connects at its first visit, finds customers and gets one quote", async ({
    page,
    phone,
    server,
  }) => {
    server.fault(`${TEST_SERVICE}/context`, { envelope: { code: 0, data: { valid: false } } });
    await page.goto(`${server.url}/?PELMAR_TEST_BUILD=true`);
    // The tab is in the document before anyone has opened it. That makes the next line meaningful:
    // the tab exists, but has asked the server for nothing.
    await page.getByText("检查联调连接").waitFor({ state: "attached" });
    expect(sent(server, `${TEST_SERVICE}/context`)).toEqual([]);
    await page.getByTestId("tab-TabPelmar").click();
    await expect(page.getByRole("alert")).toHaveText("Pelmar联调会话无效");
    // The session was refused only once, so checking again by hand connects.
    await button(page, "检查联调连接").click();

    await field(page, "客户名称或手机号").fill("13700001035");
    await expect(button(page, "返回")).toBeHidden();
    await button(page, "搜索客户").click();
    await button(page, /^未命名客户/).click();
    await field(page, "终点城市（选填）").fill("拉萨");
    // While the orders are loading there must be no way back, so the answer is held to look at the
    // button.
    const held = server.fault(`${TEST_SERVICE}/orders`, { hold: true });
    await button(page, "查询托运单").click();
    await expect(button(page, "返回")).toBeDisabled();
    held.release();
    await expect(page.getByText("该客户没有符合条件的托运单")).toBeVisible();
    await phone.emit("hardwareBackPress");

    await button(page, "方案报价").click();
    // One scheme has a single fee and the other is empty. Only the fee that is there may get a
    // row, which is why the whole text is just the number of the quote and the 9.
    server.fault(`${TEST_SERVICE}/quote`, {
      envelope: {
        code: 0,
        data: { quoteId: "Q", schemes: [{ feeDetails: { transport: 9 } }, {}] },
      },
    });
    await button(page, "获取报价").click();
    await expect(page.getByText("干线运输费").locator("../..")).toHaveText("报价编号Q干线运输费9");
    await button(page, "获取报价").click();
    await expect(page.getByText("200000 元")).toHaveCount(2);
    await expect(page.getByText("含税报价").last()).toBeInViewport();
    await expect(page.getByText(/提车服务费|送车服务费/)).toHaveCount(0);
    // A quote belongs to the choices it was asked for. Changing one must remove it.
    await button(page, "板车＋代驾").click();
    await expect(page.getByText("报价编号")).toHaveCount(0);

    // More schemes than fit on the screen: the first price must be in view.
    const schemes = Array.from({ length: 12 }, (_, n) => ({ feeDetails: { quotePrice: n + 1 } }));
    server.fault(`${TEST_SERVICE}/quote`, {
      envelope: { code: 0, data: { quoteId: "Q", schemes } },
    });
    await button(page, "获取报价").click();
    await expect(button(page, "获取报价")).not.toBeInViewport();
    // The prices run from 1 to 12, so the text has to be exact, or 10, 11 and 12 would match as
    // well. The button has left the view, which shows that the screen scrolled to the result.
    await expect(page.getByText("¥1", { exact: true })).toBeInViewport({ ratio: 1 });
  });
});

test.describe("the partner build", () => {
  // Triples the time allowed for the tests of this group.
  test.slow();
  const counts = async (page: Page, bound: number, unbound: number) => {
    await expect(page.getByRole("tab", { name: /^微信好友/ })).toContainText(`${bound}`);
    await expect(page.getByRole("tab", { name: /^未绑定好友/ })).toContainText(`${unbound}`);
  };
  const password = (page: Page) => page.getByPlaceholder("密码");

  async function logIn(page: Page): Promise<void> {
    // The app must drop the blanks around the account. It keeps those of the password, as the test
    // with the wrong one shows.
    await field(page, "测试账号").fill(` ${PELMAR_ACCOUNT.username} `);
    await password(page).fill(PELMAR_ACCOUNT.password);
    await password(page).press("Enter");
    await expect(page.getByText("当前测试账号暂无待办")).toBeVisible();
  }

  test("binds and unbinds a sample friend, and leaves the normal app's login alone", async ({
    page,
    phone,
    server,
  }) => {
    const stored = () => page.evaluate(() => JSON.stringify({ ...localStorage }));
    await phone.startApp();
    await button(page, "更多").waitFor();
    // Another address of the same origin has the same storage, but no app running that could still
    // change it. The copy can therefore be compared at the end.
    await page.goto(`${server.url}/nothing`);
    const before = await stored();
    expect(before).toContain("sessionId");
    const asked: string[] = [];
    // Listens only from here on, so the requests of the normal app aren't counted.
    page.on("request", (one) => one.resourceType() === "fetch" && asked.push(one.url()));

    await phone.startApp({ settings: PARTNER_BUILD });
    await logIn(page);
    await button(page, "数据").click();
    await expect(page.getByText("当前测试账号暂无统计数据")).toBeVisible();
    await button(page, "Pelmar").click();
    await expect(button(page, "搜索客户")).toBeVisible();
    await button(page, "客户").click();
    await counts(page, 3, 25);

    const customer = first(pelmarOf(server.world).customers);
    await button(page, /^Leo 看车/).click();
    await expect(page.getByText(HINT)).toBeVisible();
    await expect(page.getByRole("button")).toHaveCount(2);
    await button(page, "绑定系统客户").click();
    await bindCustomer(page, customer.customerName);
    await expect(button(page, "修改绑定")).toBeVisible();
    await button(page, "返回").click();
    // One friend has changed sides: 3 and 25 have become 4 and 24, and the sum is still 28.
    await counts(page, 4, 24);
    await expect(button(page, /^Leo 看车/)).toBeHidden();

    await page.getByRole("tab", { name: /^微信好友/ }).click();
    await button(page, /^Leo 看车/).click();
    await button(page, "查看托运单").waitFor();
    // Taken before the binding is removed. The same number afterwards shows that the screen was
    // updated without loading the samples again.
    const detailLoads = sent(server, `${PARTNER_SERVICE}/fixtures`).length;
    await unbind(page, customer.customerName);
    await expect(page.getByText(HINT)).toBeVisible();
    expect(sent(server, `${PARTNER_SERVICE}/fixtures`)).toHaveLength(detailLoads);
    await button(page, "返回").click();
    await counts(page, 3, 25);
    await expect(button(page, /^Leo 看车/)).toBeHidden();

    await phone.leave();
    await phone.comeBack();
    expect(JSON.stringify(await phone.calls("LogRecorder", "log"))).not.toMatch(/pelmar(01|2026)/);
    // After a reload the login form is back, as the partner build doesn't keep its login.
    await page.reload();
    await expect(field(page, "测试账号")).toHaveValue("");
    expect(asked.filter((url) => !url.includes(PARTNER_SERVICE))).toEqual([]);
    expect(await stored()).toBe(before);
  });

  test("without the test flag it has no Pelmar card and no customers to bind", async ({
    page,
    phone,
    server,
  }) => {
    // Without the test flag the login and the sample friends remain, but the hint and the list of
    // customers are those for a build without Pelmar.
    await phone.startApp({ settings: { PELMAR_PARTNER_BUILD: true } });
    await logIn(page);
    await button(page, "客户").click();
    await button(page, /^Leo 看车/).click();
    await expect(page.getByText("请绑定业务系统客户")).toBeVisible();
    await button(page, "绑定系统客户").click();
    await expect(page.getByText("暂无可绑定的客户")).toBeVisible();
    expect(server.requests.filter(({ path }) => !path.startsWith(PARTNER_SERVICE))).toEqual([]);
    expect(await page.evaluate(() => localStorage.length)).toBe(0);
  });

  test("refuses a wrong password, and logs out in the middle of a load", async ({
    page,
    phone,
    server,
  }) => {
    await phone.startApp({ settings: PARTNER_BUILD });
    // An account of blanks alone counts as empty, so the button stays disabled in spite of the
    // password.
    await field(page, "测试账号").fill("  ");
    // The blank in front makes the password wrong. An app that trimmed it would get in, and the
    // alert would never come.
    await password(page).fill(` ${PELMAR_ACCOUNT.password}`);
    await expect(button(page, "登录")).toBeDisabled();
    await field(page, "测试账号").fill(PELMAR_ACCOUNT.username);
    const login = server.fault(`${PARTNER_SERVICE}/login`, { hold: true });
    await button(page, "登录").click();
    await expect(button(page, "登录中…")).toBeDisabled();
    await expect(password(page)).not.toBeEditable();
    login.release();
    await expect(page.getByRole("alert")).toHaveText("测试账号或密码错误");
    await logIn(page);

    // Logs out while the samples are still on their way. Their late answer must not disturb the
    // next login.
    const held = server.fault(`${PARTNER_SERVICE}/fixtures`, { hold: true });
    await button(page, "客户").click();
    await expect.poll(() => held.hits).toBe(1);
    await button(page, "退出登录").click();
    await expect(field(page, "测试账号")).toHaveValue("");
    await expect(password(page)).toHaveValue("");
    // Set up before the answer is released, since it could otherwise finish unnoticed. Only when
    // it has arrived does the next login begin.
    const answered = page.waitForEvent("requestfinished", (one) => one.url().endsWith("/fixtures"));
    held.release();
    await answered;
    const nextLogin = page.waitForRequest(`**${PARTNER_SERVICE}/login`);
    await logIn(page);
    // The new login must not carry the session of the old one.
    expect((await nextLogin).headers()).not.toHaveProperty("x-pelmar-test-session");
    await expect(page.getByText("请重新进入测试页面")).toHaveCount(0);

    // The server forgets its sessions while the app still believes in one. The next load has to
    // lead to the message about logging in again.
    pelmarOf(server.world).sessions.clear();
    await button(page, "客户").click();
    await expect(page.getByText("测试会话已失效，请重新登录")).toBeVisible();
  });
});
