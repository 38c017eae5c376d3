/*
 * Drives the contact list and the binding of friends to customers in a browser, with a test server
 * whose world the tests fill and read. The usual path is to add a friend, open the tab of unbound
 * friends, go from the friend's row to the customer search and bind there. Tab counters, rows and
 * the world's bindings must then agree. Counting requests shows whether a change was made on the
 * phone alone or loaded again. There is no shared setup: a test starts the app itself, so it can
 * prepare the world, a fault or the phone's settings beforehand.
 */
import type { Locator, Page } from "@playwright/test";
import { opportunityOfContact } from "../server/handlers/binding";
import type { WorkPhoneServer } from "../server/server";
import { bind, bindingsOf, boundCustomers } from "../server/world/bindings";
import { addContact, addInactiveFriends, type NewContact } from "../server/world/contacts";
import { addCustomer } from "../server/world/customers";
import { deviceOf, PHONES } from "../server/world/sessions";
import { expect, test } from "./fixtures";
import { button } from "./locators";

const LIST = "/api/workphone/tab/customers/list";
const SALES = "/api/workphone/customer/sale-list";
const CREATE = "/api/workphone/contact-bind/create";
/**
 * An answer that does arrive but carries a failing code. The app shows msg to the user. Used as a
 * fault it refuses one request, and the next one is answered normally.
 */
const REFUSAL = { envelope: { code: -5, msg: "系统繁忙" } };

/**
 * Friends and customers have to be added for the employee whose phone runs the app, which is the
 * first phone unless a test names another.
 */
const owner = ({ world }: WorkPhoneServer, phoneSn: string = PHONES.first) =>
  deviceOf(world, phoneSn).staffId;
/**
 * Tests take this number before and after an action to see whether the action asked the server
 * again.
 */
const calls = ({ requests }: WorkPhoneServer, path: string) =>
  requests.filter((one) => one.path === path).length;

/** Adds a friend, by default at the top of the list. */
const newFriend = (server: WorkPhoneServer, nickname: string, more: Partial<NewContact> = {}) =>
  addContact(server.world, {
    staffId: owner(server),
    nickname,
    lastContactAt: server.world.now() + 3_600_000,
    ...more,
  });

/**
 * A row is the parent of the button whose name starts with the contact's name, so the row's other
 * buttons can be found inside it. The space after the name keeps 老客3 from matching 老客30. The name
 * goes into the pattern as it is, so it must not contain characters that have a meaning in regular
 * expressions.
 */
const rowOf = (page: Page, name: string) => button(page, new RegExp(`^${name} `)).locator("..");
const unboundTab = (page: Page) => page.getByRole("tab", { name: /^未绑定好友/ });
const contactRows = (page: Page) => button(page, /上次联系/);

/**
 * Waits for rows before it changes tabs, and for a 绑定 button afterwards, so the caller can use the
 * rows at once. The app must be running and have at least one unbound friend, or the last wait
 * times out.
 */
async function openUnbound(page: Page): Promise<void> {
  await button(page, "客户").click();
  await contactRows(page).first().waitFor();
  await unboundTab(page).click();
  await button(page, "绑定").first().waitFor();
}

/**
 * Wheels down until a part of the target shows, with 200 ms for rows to appear after a step. The
 * pointer must be over the list, as the wheel acts on what lies beneath it.
 */
async function scrollUntil(page: Page, target: Locator, step = 600): Promise<void> {
  await page.mouse.move(200, 500);
  await expect(async () => {
    await page.mouse.wheel(0, step);
    await expect(target).toBeInViewport({ timeout: 200 });
  }).toPass({ intervals: [0] });
}

/**
 * Drags the row 220 px to the left. Hovering comes first because it scrolls the row into view, and
 * the box read afterwards then gives a height the mouse can reach. The drag runs 30 px below the
 * row's top edge.
 */
async function swipe(page: Page, row: Locator): Promise<void> {
  await row.hover();
  const y = ((await row.boundingBox())?.y ?? 0) + 30;
  await page.mouse.move(230, y);
  await page.mouse.down();
  await page.mouse.move(10, y, { steps: 8 });
  await page.mouse.up();
}

/**
 * Expects the customer search to be open. It waits until one customer is left, since 绑定 would
 * otherwise match several buttons. It stops after the confirmation and leaves the outcome to the
 * caller, because a test may be holding the answer.
 */
async function bindShop(page: Page, name: string): Promise<void> {
  await page.getByPlaceholder("搜索客户名称、手机号").fill(name);
  await expect(page.getByText("上次拿货")).toHaveCount(1);
  await button(page, "绑定").click();
  await expect(page.getByText(`确定绑定客户「${name}」？`)).toBeVisible();
  await button(page, "确定").click();
}

for (const edition of ["product", "demo"]) {
  test(`a friend bound from its row changes tabs without a list request, ${edition}`, async ({
    page,
    phone,
    server,
  }) => {
    const friend = newFriend(server, "新来的阿珍");
    addCustomer(server.world, { staffId: owner(server), name: "阿珍的店" });
    await phone.startApp({ settings: edition === "demo" ? { PRODUCT_ENVIRONMENT: "demo" } : {} });
    await openUnbound(page);
    // The tab reads 未绑定好友 and a number. Its first digits are the count to compare with.
    const unbound = Number((await unboundTab(page).textContent())?.match(/\d+/));
    await button(rowOf(page, "新来的阿珍"), "绑定").click();
    await expect(page.getByText("上次拿货").first()).toBeVisible();
    // Counted with the customer search already open, so the requests that filled the contact list
    // are behind it.
    const asked = calls(server, LIST);

    await bindShop(page, "阿珍的店");
    await expect(unboundTab(page)).toHaveText(`未绑定好友 ${unbound - 1}`);
    await expect(rowOf(page, "新来的阿珍")).toBeHidden();
    expect(calls(server, LIST)).toBe(asked);
    // In the demo edition the world gets no binding, although the screen changes in the same way.
    expect(bindingsOf(server.world, friend)).toHaveLength(edition === "demo" ? 0 : 1);

    // Sorting does load the lists again. In the demo edition the server still has the friend as
    // unbound, so the lower count can hold only if the app applies its own binding to the new
    // answer.
    await button(page, "联系时间从近→远").click();
    await expect.poll(() => calls(server, LIST)).toBeGreaterThan(asked + 3);
    await expect(unboundTab(page)).toHaveText(`未绑定好友 ${unbound - 1}`);

    const search = page.getByPlaceholder("搜索备注名 / 昵称 / 微信号");
    await page.getByRole("tab", { name: /^微信好友/ }).click();
    await search.fill("阿珍");
    await search.press("Enter");
    await expect(rowOf(page, "新来的阿珍")).toBeVisible();
  });
}

test("a slow bind disables every button, and still updates the tab after the user has left", async ({
  page,
  phone,
  server,
}) => {
  newFriend(server, "新来的阿珍");
  addCustomer(server.world, { staffId: owner(server), name: "阿珍的店" });
  // Holds the answer to the bind request, so the disabled button can be seen and the user can
  // leave before the bind is done.
  const answer = server.fault(CREATE, { hold: true });
  await phone.startApp();
  await openUnbound(page);
  await button(rowOf(page, "新来的阿珍"), "绑定").click();
  await bindShop(page, "阿珍的店");
  await expect(button(page, "绑定")).toBeDisabled();

  await button(page, "返回").click();
  // No answer has come yet, so the friend must still be in the unbound list. The release below is
  // what removes the row.
  await expect(rowOf(page, "新来的阿珍")).toBeVisible();
  answer.release();
  await expect(rowOf(page, "新来的阿珍")).toBeHidden();
  // A row is also hidden when its whole screen is gone. This makes sure the list is still there.
  await expect(unboundTab(page)).toBeVisible();
});

test("customers load to the last page, also after sorting, and a failure is shown", async ({
  page,
  phone,
  server,
}) => {
  const end = page.getByText("已加载全部数据");
  await phone.startApp();
  await expect(button(page, "客户")).toBeVisible();
  await phone.openRoute("BindCustomerScreen", { wxContactId: "7300001" });
  await scrollUntil(page, end, 2000);
  // The number of requests it takes to reach the end. More than two proves that the list really
  // comes in pages.
  const pages = calls(server, SALES);
  expect(pages).toBeGreaterThan(2);

  // Set once the first run is complete, so it refuses the first page in the new order.
  server.fault(SALES, REFUSAL);
  await button(page, "拿货时间从近→远").click();
  await expect(page.getByText("系统繁忙")).toBeVisible();
  // A failed load must not look like an empty list.
  await expect(page.getByText("暂无可绑定的客户")).toBeHidden();
  await button(page, "确定").click();
  await button(page, "点击重新加载").click();
  await scrollUntil(page, end, 2000);
  // Both runs take the same number of pages, plus the refused request: with 3 pages that makes 7.
  expect(calls(server, SALES)).toBe(2 * pages + 1);
});

test("a Pelmar employee finds a customer by the whole number", async ({ page, phone, server }) => {
  const staffId = owner(server, PHONES.pelmar);
  const friend = newFriend(server, "新来的阿珍", { staffId });
  const shop = addCustomer(server.world, { staffId, name: "阿珍的店" });
  // The serial number tells the app which phone it runs on, so it has to fit the phone whose
  // employee owns the friend and the customer above.
  await phone.startApp({ phone: (one) => one.answer("SNModule", "getSN", "WP2026A0008") });
  await openUnbound(page);
  await button(rowOf(page, "新来的阿珍"), "绑定").click();
  const field = page.getByPlaceholder("输入完整手机号");
  await field.fill(shop.mobile);
  // Filling in the number doesn't start a search by itself: the hint stays until Enter is pressed.
  await expect(page.getByText("输入完整手机号后搜索")).toBeVisible();

  // Refuses the first search. The retry must use the number already entered, as the test doesn't
  // type it again.
  server.fault("/api/workphone/customer/pelmar/list", REFUSAL);
  await field.press("Enter");
  await button(page, "确定").click();
  await button(page, "点击重新加载").click();
  await expect(page.getByText("意向线路")).toBeVisible();
  await button(page, "绑定").click();
  await button(page, "确定").click();
  await expect(page.getByText("绑定成功")).toBeVisible();
  expect(boundCustomers(server.world, friend)).toEqual([shop]);
});

test("unbinding in the detail sends the friend to the other tab", async ({
  page,
  phone,
  server,
}) => {
  const { world } = server;
  const friend = newFriend(server, "两家店的阿珍");
  for (const name of ["一店", "二店"]) {
    bind(world, friend, addCustomer(world, { staffId: owner(server), name }));
  }
  await phone.startApp();
  await button(page, "客户").click();
  await button(page, /^两家店的阿珍/).click();
  await page.getByText("查看各客户单据").click();
  // Two rounds, with two customers bound and then one. The count in the heading shows that the
  // previous round has been taken in.
  for (const left of [2, 1]) {
    await expect(page.getByText(`已绑客户 (${left})`)).toBeVisible();
    await expect(page.getByText("解绑确认")).toBeHidden();
    // While the answer is held, the 解绑 buttons of both customers must be disabled, not just the
    // one pressed. That is why the count below equals left.
    const answer = server.fault("/api/workphone/contact-bind/unbind", { hold: true });
    await button(page, "解绑").first().click();
    // Looked up inside the dialog, because the customers' own buttons have the same name.
    await button(page.getByRole("alertdialog"), "解绑").click();
    await expect(page.getByRole("button", { name: "解绑", disabled: true })).toHaveCount(left);
    answer.release();
  }
  await expect(button(page, "绑定系统客户")).toBeVisible();
  await button(page, "返回").click();
  // Waits for rows first, since a list still loading would also pass the check that the friend is
  // hidden.
  await contactRows(page).first().waitFor();
  await expect(rowOf(page, "两家店的阿珍")).toBeHidden();
  await unboundTab(page).click();
  await expect(button(rowOf(page, "两家店的阿珍"), "绑定")).toBeVisible();
});

test("a swipe marks a friend as a colleague, and takes the mark back", async ({
  page,
  phone,
  server,
}) => {
  const [first, second] = [newFriend(server, "店员小周"), newFriend(server, "店员小吴")];
  // The action lies outside the row itself, two levels up. The pattern fits the end of the label,
  // so it finds the action both for marking and for taking the mark back.
  const action = (name: string) => rowOf(page, name).locator("../..").getByText(/同事$/);
  await phone.startApp();
  await openUnbound(page);
  await swipe(page, rowOf(page, first.nickname));
  await expect(action(first.nickname)).toBeInViewport();
  await swipe(page, rowOf(page, second.nickname));
  await expect(action(second.nickname)).toBeInViewport();
  // A press on the open row closes it again without doing anything else.
  await rowOf(page, second.nickname).locator("../..").click();
  await expect(action(second.nickname)).not.toBeInViewport();
  await swipe(page, rowOf(page, second.nickname));
  // Opening one row closes the other, so the press that follows can reach just one friend.
  await expect(action(first.nickname)).not.toBeInViewport();

  await action(second.nickname).click();
  await button(page, "确定").click();
  await expect(page.getByText("已标记为同事")).toBeVisible();
  // Reads both friends, so a mark on the wrong row would show.
  expect([first.identityKind, second.identityKind]).toEqual([undefined, "COLLEAGUE"]);

  await button(page, /^单聊/).click();
  await swipe(page, rowOf(page, second.nickname));
  await action(second.nickname).click();
  await button(page, "确定").click();
  await expect(page.getByText("已取消同事标记")).toBeVisible();
  expect(second.identityKind).toBeUndefined();
});

// With 0 the answer comes at once. With 600 the list has to stand for a while without its new
// rows. The top must be in view either way.
for (const delay of [0, 600]) {
  test(`a new sort order starts at the top, the answer ${delay} ms late`, async ({
    page,
    phone,
    server,
  }) => {
    // A last contact at 0 is older than the others, so the reversed order puts this friend first.
    newFriend(server, "多年没联系的", { lastContactAt: 0 });
    await phone.startApp();
    await openUnbound(page);
    // Leaves the top of the list, without which the check after sorting would prove nothing.
    await scrollUntil(page, button(page, /^同行（/));
    server.fault(LIST, { delay });
    await button(page, "联系时间从近→远").click();
    await expect(rowOf(page, "多年没联系的")).toBeInViewport();
    // One request for the peer section from opening the tab and one from the new order. Object
    // turns a request without a body into an empty object, so reading its filter doesn't throw.
    await expect
      .poll(() => server.requests.filter(({ body }) => Object(body).filter === "peer").length)
      .toBe(2);
    await expect(button(page, /^群聊/)).toBeInViewport();
  });
}

test("a row's buttons open WeChat and the dialler", async ({ page, phone, server }) => {
  const { wxAccount } = newFriend(server, "新来的阿珍", { mobile: "13912345678" });
  // Joins the arguments of the calls into one list, so the order of the two links is compared too.
  const opened = async () => (await phone.calls("System", "openUrl")).flatMap(({ args }) => args);
  await phone.startApp();
  await openUnbound(page);
  await button(rowOf(page, "新来的阿珍"), "打开微信").click();
  await expect(page.getByText("微信号已复制")).toBeVisible();
  await button(rowOf(page, "新来的阿珍"), "拨打电话").click();
  await expect.poll(opened).toEqual(["weixin://", "tel:13912345678"]);
  // The WeChat link carries no account, so the account goes to the clipboard.
  expect(await phone.calls("Clipboard", "setString")).toMatchObject([{ args: [wxAccount] }]);
});

test("if the server ignores filters, no section fills with ordinary friends", async ({
  page,
  phone,
  server,
}) => {
  await phone.startApp();
  await button(page, "客户").click();
  await contactRows(page).first().waitFor();
  const data = { total: 1, list: [{ wxContactId: 1, name: "普通好友" }] };
  // Set after the first tab has loaded, and lasting because the sections send requests of their
  // own. Whatever filter they send, they get the same ordinary friend back.
  const oldServer = server.fault(LIST, { envelope: { code: 0, msg: "", data }, lasting: true });
  await unboundTab(page).click();
  await expect(button(page, "同事加载失败，点击重试")).toBeVisible();
  // The friend may appear once, in the section for ordinary friends. The other sections must
  // report a failure instead of listing him.
  await expect(page.getByText("普通好友")).toHaveCount(1);

  oldServer.end();
  await button(page, "同事加载失败，点击重试").click();
  // The first digit must be 1 to 9, so a section that loads but shows a count of 0 doesn't pass.
  await expect(button(page, /^同事（[1-9]/)).toBeVisible();
  await button(page, "重试").click();
  await expect(button(page, /^群聊（[1-9]/)).toHaveAttribute("aria-expanded", "false");
});

test("after a minute away the contact who was in view still is", async ({
  page,
  phone,
  server,
}) => {
  const { world } = server;
  // Adds friends one second apart, so 老客0 comes first and 老客30 far down. Each gets a customer,
  // which puts them in the tab of bound friends.
  const addCustomers = (name: string, from: number, count: number) => {
    for (let n = 0; n < count; n += 1) {
      const lastContactAt = world.now() + from - n * 1000;
      const friend = newFriend(server, `${name}${n}`, { lastContactAt });
      bind(world, friend, addCustomer(world, { staffId: owner(server), name }));
    }
  };
  addCustomers("老客", 3_600_000, 50);
  // Must come before the app starts, so that the app's timers and dates run on the clock the test
  // controls.
  await page.clock.install();
  await phone.startApp();
  await button(page, "客户").click();
  await contactRows(page).first().waitFor();
  await scrollUntil(page, rowOf(page, "老客30"));
  const bound = page.getByRole("tab", { name: /^微信好友/ });
  const count = Number((await bound.textContent())?.match(/\d+/));

  await button(page, "待办").click();
  // Two hours ahead, where the old ones are at most one, so the new friend goes to the top and
  // pushes 老客30 down by a row.
  addCustomers("新客", 7_200_000, 1);
  // Just over a minute passes for the app, without the test waiting for it.
  await page.clock.fastForward(61_000);
  await button(page, "客户").click();
  await expect(bound).toHaveText(`微信好友 ${count + 1}`);
  await expect(rowOf(page, "老客30")).toBeInViewport();
});

test("of 10,000 contacts only those in view are asked for and drawn", async ({
  page,
  phone,
  server,
}) => {
  addInactiveFriends(server.world, owner(server), 10_000);
  const { nickname } = newFriend(server, "新来的阿珍");
  await phone.startApp();
  await button(page, "客户").click();
  await contactRows(page).first().waitFor();
  // With 10,000 friends in the world, opening the list takes two requests.
  expect(calls(server, LIST)).toBe(2);
  await scrollUntil(page, page.getByText("已加载全部数据"));

  await unboundTab(page).click();
  await expect(button(page, /^群聊/)).toBeInViewport();
  await swipe(page, rowOf(page, nickname));
  // Counts the swipe actions that are open, taking the box of each label in the browser. An
  // element that isn't displayed reports x as 0 and is left out.
  const openActions = () =>
    page
      .getByText("标记同事")
      .evaluateAll((all) => all.filter((one) => one.getBoundingClientRect().x > 0).length);
  await expect.poll(openActions).toBe(1);
  // Scrolls without a drag, which would close the swiped row before the list recycles it.
  const pages = () => server.requests.filter(({ body }) => Object(body).pageIndex === 6).length;
  await expect(async () => {
    // Climbs from the first row to the nearest ancestor that scrolls, and moves that by 700 px. If
    // there are no rows at the moment, nothing is scrolled.
    await contactRows(page).evaluateAll((rows) => {
      let view = rows[0]?.parentElement;
      while (view && getComputedStyle(view).overflowY !== "auto") view = view.parentElement;
      view?.scrollBy(0, 700);
    });
    // The event goes straight to the button, without moving the pointer or scrolling. In a round
    // where the button isn't drawn, the short timeout runs out and the error is dropped, as the
    // next round tries again.
    await button(page, "加载更多单聊")
      .dispatchEvent("click", {}, { timeout: 100 })
      .catch(() => {});
    expect(pages()).toBeGreaterThan(0);
  }).toPass({ intervals: [0] });
  expect(await contactRows(page).count()).toBeLessThan(60);
  // A row element used again for another friend must not bring the open state along.
  expect(await openActions()).toBe(0);
});

test("a company page binds a formal customer and an opportunity", async ({
  page,
  phone,
  server,
}) => {
  // One friend for each kind of binding, so a mix-up between the two would show in the checks at
  // the end.
  const [buyer, lead] = [newFriend(server, "新来的阿珍"), newFriend(server, "问价的阿强")];
  const sheet = page.getByRole("dialog", { name: "选择微信" });
  await phone.startApp();
  await expect(button(page, "客户")).toBeVisible();
  await phone.openRoute("WebScreen", { url: `${server.url}/crm-mini/phone/` });

  for (const [request, { nickname }] of [
    ["绑定微信", buyer],
    ["商机绑微信", lead],
  ] as const) {
    await page.frameLocator("iframe").getByRole("button", { name: request }).click();
    // The sheet is opened twice, and the second time it must not keep the name searched for in the
    // first.
    await expect(sheet.getByRole("textbox")).toHaveValue("");
    await sheet.getByRole("textbox").fill(nickname);
    await expect(sheet.getByText(/上次跟进/)).toHaveCount(1);
    await sheet.getByText(nickname).click();
    await expect(page.getByText(`是否绑定[${nickname}]`)).toBeVisible();
    await button(page, "确定").click();
    await expect(page.getByText("绑定成功")).toBeVisible();
    // The page has reloaded.
    await expect(page.frameLocator("iframe").getByLabel("消息记录")).toBeEmpty();
  }
  expect(bindingsOf(server.world, buyer)).toHaveLength(1);
  // The keys must be exactly this one friend: the buyer was bound as a customer and must not have
  // an opportunity as well.
  expect([...opportunityOfContact(server.world).keys()]).toEqual([lead.wxContactId]);
});
