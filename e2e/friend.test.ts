/*
 * Tests the detail of a WeChat contact: its layouts, binding to customers, tags, portrait and
 * related groups. A test prepares contacts in the server's world, opens the screen by id or from a
 * row of the app, and compares the page with that world. Faults hold, cut or replace answers,
 * which makes states visible that would otherwise pass too quickly. Counting the requests with
 * `sent` shows whether a screen reloaded more than it had to. The portrait test also drives two
 * clocks, the server's and the page's.
 */
import type { Page } from "@playwright/test";
import type { WorkPhoneServer } from "../server/server";
import { bind, boundCustomers, isBound } from "../server/world/bindings";
import { addContact, CONTACT, type Contact, groupsWith } from "../server/world/contacts";
import { addCrmTag, tagsOfContact } from "../server/world/crmTags";
import { addCustomer } from "../server/world/customers";
import { say } from "../server/world/messages";
import { GENERATION } from "../server/world/portraits";
import { salesOf } from "../server/world/sales";
import { deviceOf, PHONES } from "../server/world/sessions";
import type { World } from "../server/world/world";
import { test as base, expect } from "./fixtures";
import { button } from "./locators";
import { first } from "./samples";

const DETAIL = "/api/workphone/wx-friend/detail";
const PORTRAIT = "/api/workphone/wx-friend/portrait";
const GROUPS = "/api/workphone/wx-friend/related-groups";
const SAVE_TAGS = "/api/workphone/crm-tags/contact/save";

type Opener = (contact: Contact, settings?: Record<string, unknown>) => Promise<void>;

/** Opens the detail by the contact's id alone; the first time it starts the app. */
const test = base.extend<{ open: Opener }>({
  // The settings count on the first call alone, when the app starts. After that a call opens the
  // route in the running app.
  open: ({ page, phone }, use) =>
    use(async ({ wxContactId }, settings = {}) => {
      if (page.url() === "about:blank") {
        await phone.startApp({ settings });
        await button(page, "数据").waitFor();
      }
      await phone.openRoute("WxFriendDetailScreen", { wxContactId });
    }),
});

const heading = (page: Page, name: string) => page.getByRole("heading", { name, exact: true });
/**
 * Leaves out hidden matches, because the same text can also stand in parts of the page that are
 * not in view.
 */
const shown = (page: Page, text: string | RegExp) => page.getByText(text).filter({ visible: true });
const card = (page: Page, name: string) => page.getByRole("group", { name });
const sent = ({ requests }: WorkPhoneServer, wanted: string) =>
  requests.filter(({ path }) => path === wanted);

const owner = (world: World) => deviceOf(world, PHONES.first).staffId;
const contactWho = (world: World, fits: (contact: Contact) => unknown) =>
  first(world.contacts.filter((one) => one.staffId === owner(world) && fits(one)));
const newFriend = (world: World) =>
  addContact(world, { staffId: owner(world), nickname: "新朋友" });

/**
 * The friend is bound first and then writes one message, so the contact has a customer as well as
 * a conversation. Tests that need a second customer or an earlier message add it to the result.
 */
function newCustomer(world: World): Contact {
  const friend = newFriend(world);
  bind(world, friend, addCustomer(world, { staffId: owner(world), name: "新店" }));
  say(world, friend, { sent: false, text: "有新款吗" });
  return friend;
}

test("a customer's detail adds up, and leads to WeChat, a call and the customers", async ({
  page,
  phone,
  server,
  open,
}) => {
  const { world } = server;
  // More than one bound customer is needed here: the amount shown must be the sum over them, which
  // a single one couldn't prove.
  const friend = contactWho(world, (one) => boundCustomers(world, one).length > 1);
  const shops = boundCustomers(world, friend);
  const amount = shops.reduce((sum, shop) => sum + salesOf(world, shop).totalAmount, 0);
  await open(friend);
  await expect(heading(page, "客户详情")).toBeVisible();
  await expect(shown(page, `${amount.toLocaleString("en")} 元`)).toBeVisible();
  await expect(shown(page, "拿货偏好 · 只读")).toBeVisible();

  await button(page, "打开微信").click();
  await expect(shown(page, "微信号已复制")).toBeVisible();
  await button(page, "拨打电话").click();
  // The list must hold exactly these two addresses, in the order of the presses. It is polled
  // because the native calls follow the presses with a delay.
  await expect
    .poll(async () => (await phone.calls("System", "openUrl")).map(({ args }) => args[0]))
    .toEqual(["weixin://", `tel:${friend.mobile}`]);

  await shown(page, `已绑 ${shops.length} 个客户`).click();
  await expect(shown(page, first(shops).name)).toBeVisible();
  await button(page, "返回").click();
  await button(page, "佛山女装交流群").click();
  await expect(shown(page, "暂无可查看的群聊记录")).toBeVisible();
  // The visits to the customers and to the group, and the returns from them, must not load the
  // detail again.
  expect(sent(server, DETAIL)).toHaveLength(1);
});

test("a bind shows even when it ends after the return, and so does an unbind", async ({
  page,
  server,
  open,
}) => {
  addCustomer(server.world, { staffId: owner(server.world), name: "新店" });
  await open(newFriend(server.world));
  await button(page, "绑定系统客户").click();
  // Keeps the bind unanswered until the user is back on the detail. There the title still names a
  // friend, and it has to change once the answer is released.
  const slow = server.fault("/api/workphone/contact-bind/create", { hold: true });
  await page.getByPlaceholder("搜索客户名称、手机号").fill("新店");
  await button(page, "绑定").click();
  await button(page, "确定").click();
  await button(page, "返回").click();
  await expect(heading(page, "好友详情")).toBeVisible();
  slow.release();
  await expect(heading(page, "客户详情")).toBeVisible();

  await button(page, "查看客户单据 ›").click();
  await button(page, /^解绑/).click();
  await button(page, "解绑").click();
  await expect(button(page, "绑定系统客户")).toBeEnabled();
  // One load for the opening, one after the bind and one after the unbind.
  expect(sent(server, DETAIL)).toHaveLength(3);
});

test("until the record has come, the pressed row says that a friend is bound, and nothing moves then", async ({
  page,
  phone,
  server,
}) => {
  const { world } = server;
  const friend = newCustomer(world);
  bind(world, friend, addCustomer(world, { staffId: owner(world), name: "二店" }));
  await phone.startApp();
  await button(page, "客户").click();
  const slow = server.fault(DETAIL, { hold: true });
  // Opens the detail from the list instead of by id. The pressed row already tells that the friend
  // is bound, so the title is right while the record is still held back.
  await button(page, /^新朋友/).click();
  await expect(heading(page, "客户详情")).toBeVisible();
  // Until the record has come these actions are shown but take no press.
  for (const name of ["复制微信号", "查看聊天记录", "修改绑定", "打开微信"]) {
    await expect(button(page, name).last()).toBeDisabled();
  }
  // Gives the name and position of each button that can really be pressed. A button counts if it
  // is the topmost element at a point in the middle of its width, 20 pixels below its upper edge.
  // This drops buttons that are covered by another screen or scrolled out of the window.
  const places = () =>
    page.getByRole("button").evaluateAll((all) =>
      all.flatMap((one) => {
        const { x, y, width } = one.getBoundingClientRect();
        const isOnTop = one.contains(document.elementFromPoint(x + width / 2, y + 20));
        return isOnTop ? `${one.ariaLabel ?? one.textContent} ${x} ${y}` : [];
      }),
    );
  const before = await places();
  slow.release();
  await expect(button(page, "修改绑定")).toBeEnabled();
  // The buttons there before must have kept their exact positions. New ones may have been added.
  expect(await places()).toEqual(expect.arrayContaining(before));
});

test("each kind of contact has its layout", async ({ page, server: { world }, open }) => {
  const isGroup = (one: Contact) => one.contactType === CONTACT.group;
  const [COPY, CHAT] = ["复制微信号", "查看聊天记录"];
  // The last entry lists the footer's buttons from first to last. A group has no WeChat number to
  // copy, and colleagues and suppliers can't be bound, so those buttons are missing.
  const cases: [Contact, title: string, text: string, footer: string[]][] = [
    [newFriend(world), "好友详情", "绑定后可查看客户画像与服务数据", [COPY, CHAT, "绑定系统客户"]],
    [
      contactWho(world, (one) => isGroup(one) && isBound(world, one)),
      "客户详情",
      "平均响应时间",
      [CHAT, "修改绑定"],
    ],
    [
      contactWho(world, (one) => isGroup(one) && !isBound(world, one)),
      "好友详情",
      "绑定后可查看服务数据",
      [CHAT, "绑定系统客户"],
    ],
    [
      contactWho(world, (one) => one.identityKind === "COLLEAGUE"),
      "同事详情",
      "店员风险统计",
      [COPY, CHAT],
    ],
    [
      contactWho(world, (one) => one.identityLabels.length > 1),
      "供应商详情",
      "面料/辅料",
      [COPY, CHAT],
    ],
  ];
  for (const [contact, title, text, footer] of cases) {
    await open(contact);
    await expect(shown(page, text)).toBeVisible();
    await expect(heading(page, title)).toBeVisible();
    // Comparing with a list checks the number and the order of the buttons as well as their texts,
    // so an extra button fails the test.
    await expect(button(page, /复制微信号|聊天记录|绑定/)).toHaveText(footer);
    await expect(card(page, "Lunoa标签")).toHaveCount(isGroup(contact) ? 0 : 1);
  }
});

test("another business system shows preferences instead of tags", async ({
  page,
  server,
  open,
}) => {
  const { world } = server;
  // Set before the app starts, so that the login already reports the other system.
  deviceOf(world, PHONES.first).providerType = "QNDA";
  const friend = newCustomer(world);
  // With the message from `newCustomer` this makes two messages five minutes apart, hence 2
  // conversations and 5 minutes below. The staff member has answered neither, so there is no
  // average and the response time is a dash.
  say(world, friend, { sent: false, text: "在吗", at: world.now() - 5 * 60_000 });
  await open(friend);
  await expect(card(page, "拿货偏好")).toContainText("常拿品类");
  await expect(heading(page, "AI 分析")).toBeVisible();
  const figures = "2 次对话次数5 分钟总耗时— 秒平均响应时间";
  await expect(card(page, "服务数据")).toContainText(figures);
  await expect(card(page, "Lunoa标签")).toHaveCount(0);
});

test("the demo shows even an unbound friend's full detail, and can't edit tags", async ({
  page,
  server,
  open,
}) => {
  await open(newFriend(server.world), { PRODUCT_ENVIRONMENT: "demo" });
  await expect(card(page, "Lunoa标签")).toHaveText("Lunoa标签演示只读暂无Lunoa标签");
  // The portrait is requested although this friend is bound to no customer.
  await expect.poll(() => sent(server, PORTRAIT).length).toBe(1);
  await expect(heading(page, "AI分析")).toBeVisible();
  await expect(card(page, "服务数据")).toContainText("平均响应时间— 秒");
});

test("without a row, nothing shows before the record, and a malformed record doesn't break the screen", async ({
  page,
  server,
  open,
}) => {
  // The answer reports success but has no record in it. While it is held nothing is known about
  // the contact, so no action may be offered; after its release the screen must report a failure
  // instead of showing an empty contact.
  const slow = server.fault(DETAIL, { hold: true, envelope: { code: 0 } });
  await open(newFriend(server.world));
  await expect(heading(page, "好友详情")).toBeVisible();
  await expect(button(page, /绑定|微信|聊天|编辑/)).toHaveCount(0);
  slow.release();
  await expect(heading(page, "好友资料加载失败")).toBeVisible();
  await expect(button(page, "绑定系统客户")).toHaveCount(0);

  // Most fields have the wrong type, such as an object for a name or a number for a list. The
  // order count and the total amount are valid and must still be shown, while the average, an
  // object, becomes a dash.
  const data = {
    bindingStatus: { bound: true },
    wxFriend: { nickname: {}, avatar: 5, mobile: [], lastContactDate: {} },
    salesData: { totalOrderCount: 12, totalAmount: 1234567.5, avgAmount: {} },
    portrait: { tags: [{}], portraitText: 5 },
    serviceData: "none",
    groups: [null, { nickName: {} }],
    boundCustomers: 3,
  };
  server.fault(DETAIL, { envelope: { code: 0, data } });
  await button(page, "重新加载").click();
  for (const figure of ["12 单累计成交", "1,234,567.5 元累计金额", "— 元客单价"]) {
    // The pattern has to match the whole text of an element. The elements around it contain more
    // text and are therefore left out.
    await expect(page.locator("div", { hasText: new RegExp(`^${figure}$`) })).toBeVisible();
  }
  await expect(shown(page, "数据暂不可用")).toBeVisible();
  // The disabled call button doesn't pass its press on to the card under it.
  await button(page, "拨打电话").click({ force: true });
  await button(page, "复制微信号").click();
  await expect(shown(page, "该好友未设置微信号")).toBeVisible();
});

test("the portrait follows the server while its screen is in view and the phone is online", async ({
  page,
  phone,
  server,
  open,
}) => {
  const { world } = server;
  // The server's time now moves only when the test adds to it. The page has a clock of its own,
  // which must be installed before the app starts so that its timers run on it.
  let now = world.now();
  world.now = () => now;
  await page.clock.install();
  await open(newCustomer(world));
  const reads = () => sent(server, PORTRAIT).length;
  /** Lets the phone's time pass until the next read has brought the text. */
  const follows = (text: string) =>
    expect(async () => {
      // Moves the page's clock but not the server's. The page therefore reads again, while the
      // portrait can't go on to its next stage before the test has seen this one.
      await page.clock.fastForward(10_000);
      await expect(shown(page, text)).toBeVisible({ timeout: 500 });
    }).toPass();
  await expect(shown(page, "画像待生成")).toBeVisible();
  now += GENERATION.begins;
  await follows("画像生成中");
  now += GENERATION.ends;
  await follows("更新于 ");
  await expect(card(page, "AI画像标签")).toBeVisible();

  const network = page.context();
  // Three ways to pause the reading: the app in the background, no network, and another screen on
  // top. The last waits until the detail is hidden, because time that passed before then would
  // still count as time in view.
  const pauses: [away: () => Promise<unknown>, back: () => Promise<unknown>][] = [
    [phone.leave, phone.comeBack],
    [() => network.setOffline(true), () => network.setOffline(false)],
    [
      () =>
        phone
          .openRoute("RecentCallsScreen")
          .then(() => heading(page, "客户详情").waitFor({ state: "hidden" })),
      () => button(page, "返回").click(),
    ],
  ];
  // Two minutes go by during each pause. Finding exactly one more read afterwards proves both
  // things at once: none was made while away, and one was made on the return.
  for (const [away, back] of pauses) {
    await away();
    const before = reads();
    await page.clock.fastForward(120_000);
    // The wait starts before the return, as a quick answer could otherwise arrive unnoticed.
    const answered = page.waitForResponse((response) => response.url().includes(PORTRAIT));
    await back();
    await answered;
    expect(reads()).toBe(before + 1);
  }
  expect(sent(server, DETAIL)).toHaveLength(1);

  // This refusal must remove a portrait that is already on the screen, not just leave it without
  // updates.
  server.fault(PORTRAIT, { envelope: { code: -5, msg: "CONSOLE_PHONE_STAFF_INVALID" } });
  await expect(async () => {
    await page.clock.fastForward(30_000);
    await expect(shown(page, "更新于 ")).toHaveCount(0, { timeout: 500 });
  }).toPass();
});

test("a return to the detail asks for no portrait while the phone is offline", async ({
  page,
  server,
  open,
}) => {
  await open(newCustomer(server.world));
  await expect.poll(() => sent(server, PORTRAIT).length).toBe(1);
  await button(page, "修改绑定").click();
  await shown(page, "上次拿货").first().waitFor();

  await page.context().setOffline(true);
  const tried: string[] = [];
  // The page's own events also report requests that fail offline. Those never reach the server, so
  // its list couldn't show them. Listening starts after the network is gone and thus leaves out
  // the earlier reads.
  page.on("request", (request) => tried.push(request.url()));
  await button(page, "返回").click();
  // The return loads the tags too. Once they have failed, a request for the portrait would have
  // been sent as well.
  await expect(card(page, "Lunoa标签")).toContainText("重试", { timeout: 15_000 });
  expect(tried.filter((url) => url.includes(PORTRAIT))).toEqual([]);
});

test("a save whose answer is lost has one effect, also after a switch to WeChat and back", async ({
  page,
  phone,
  server,
  open,
}) => {
  const friend = newFriend(server.world);
  await open(friend);
  await button(page, "编辑").click();
  await page.getByRole("textbox", { name: "搜索标签" }).fill("vip");
  await page.getByRole("checkbox").click();
  await phone.leave();
  // Coming back makes the app check its session. The test waits for that answer before it saves,
  // so the form with its unsaved choice has to survive the check.
  const checked = page.waitForResponse(/validateSession/);
  await phone.comeBack();
  await checked;

  // The server carries out the save, but its answer is lost. Because the fault is lasting,
  // repeated attempts lose theirs too, until the form reports an error.
  const lost = server.fault(SAVE_TAGS, { cut: "after", lasting: true });
  await button(page, "完成").click();
  await expect(page.getByRole("dialog").getByRole("alert")).toBeVisible({ timeout: 15_000 });
  lost.end();
  await button(page, "完成").click();
  await expect(card(page, "Lunoa标签")).toContainText("VIP客户");
  // The save was sent again after the fault had ended, yet the version is 1: the server took the
  // repeats for the same save and counted one change.
  expect(tagsOfContact(server.world, friend).version).toBe(1);
  expect(sent(server, DETAIL)).toHaveLength(1);
});

test("a changed catalogue asks for a new choice, and a save whose form was closed still shows", async ({
  page,
  phone,
  server,
  open,
}) => {
  await open(newFriend(server.world));
  await button(page, "编辑").click();
  await page.getByRole("checkbox", { name: "实体店" }).click();
  // The catalogue changes while the form is open, so the choice was made from an old list. The
  // save is turned down and the form offers to load the tags again.
  addCrmTag(server.world, "春季新客");
  await button(page, "完成").click();
  await button(page, "刷新并重新选择").click();
  await page.getByRole("checkbox", { name: "春季新客" }).click();

  // The answer is first held and then lost, so the form never hears that its save succeeded.
  const lost = server.fault(SAVE_TAGS, { hold: true, cut: "after", lasting: true });
  await button(page, "完成").click();
  // The back key must not close the form while the save is under way, and cancelling is blocked as
  // well. Both would leave the result unknown.
  await phone.emit("hardwareBackPress");
  await expect(button(page, "取消")).toBeDisabled();
  lost.release();
  await button(page, "取消").click();
  // The form was closed by cancelling, yet the saved tag is on the card. 实体店 is absent, because
  // the choice made before the refresh was dropped.
  await expect(card(page, "Lunoa标签")).toHaveText("Lunoa标签编辑春季新客");
});

test("tags saved on a task card show on the detail, and the other way round", async ({
  page,
  phone,
  server,
}) => {
  // Accepts both labels, so that the locator finds the row whether or not its contact has tags.
  const row = button(page, /^(修改|添加)客户标签$/).first();
  const saveOnly = async (name: string) => {
    const ticked = page.getByRole("checkbox", { checked: true });
    // Counting doesn't wait for anything. Without this line the loop could run before the tags are
    // loaded, find none ticked and leave the old ones in place.
    await page.getByRole("checkbox", { name }).waitFor();
    // The locator is evaluated anew each time: a click takes one box out of the ticked ones, so
    // the first is then the next to clear.
    while ((await ticked.count()) > 0) await ticked.first().click();
    await page.getByRole("checkbox", { name }).click();
    await button(page, "完成").click();
  };
  for (const name of ["卡片上选的", "详情里选的"]) addCrmTag(server.world, name);
  await phone.startApp();
  await row.click();
  await saveOnly("卡片上选的");
  await expect(row).toContainText("卡片上选的");

  // The card doesn't tell which contact it belongs to, so the id is taken from the save it has
  // just sent.
  const { wxContactId } = first(sent(server, SAVE_TAGS)).body as { wxContactId: string };
  await phone.openRoute("WxFriendDetailScreen", { wxContactId });
  await expect(card(page, "Lunoa标签")).toContainText("卡片上选的");
  await button(page, "编辑").click();
  await saveOnly("详情里选的");
  await button(page, "返回").click();
  // The card was on screen before the detail was opened, and must show the new tag without a
  // restart.
  await expect(row).toContainText("详情里选的");
});

test("a thousand related groups keep few rows in the page", async ({ page, server, open }) => {
  const { world } = server;
  const friend = newCustomer(world);
  for (let n = 1; n <= 1000; n += 1) {
    // Having the friend among its members is what makes a group related to this contact.
    const group = { contactType: CONTACT.group, members: [friend.wxUserId] };
    addContact(world, { staffId: owner(world), nickname: `第${n}群`, ...group });
  }
  // Gives the first group a message, so that its chat has something to show when it is opened from
  // the detail.
  say(world, first(groupsWith(world, friend)), { sent: false, text: "群里的消息" });
  await open(friend);
  await button(page, "第1群").click();
  await expect(heading(page, "第1群")).toBeVisible();
  await expect(shown(page, "群里的消息")).toBeVisible();
  await open(friend);

  // The first request of the full list fails. Pressing the row that reports it has to load the
  // same list again, now without the fault.
  server.fault(GROUPS, { envelope: { code: -5, msg: "忙" } });
  await button(page, "查看全部（1000）").click();
  await button(page, /加载失败/).click();
  await page.mouse.move(200, 500);
  await expect(async () => {
    await page.mouse.wheel(0, 3000);
    // More than twelve requests mean that the scrolling has gone through many pages of groups, so
    // that the small number of rows below says something.
    expect(sent(server, GROUPS).length).toBeGreaterThan(12);
  }).toPass({ intervals: [100] });
  expect(await button(page, /^第\d+群$/).count()).toBeLessThan(60);
});
