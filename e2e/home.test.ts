/*
 * Browser tests drive the phone app's home screen, and the screens opened from it, against a mock
 * server whose `world` they can edit directly. State is arranged through that world, through
 * faults put on gateway methods, and through the `phone` fixture. Results are read from the page,
 * from the server's request log and from recorded native calls. Whatever has to shape the first
 * load is set before `openHome()` runs. Setting `server.requests.length` to 0 starts a new period
 * of observation, so it comes after the earlier loads have ended.
 */
import type { Page } from "@playwright/test";
import type { WorkPhoneServer } from "../server/server";
import { checkCycleOf, checkRows } from "../server/world/assets/check";
import { LEVEL, staffOf } from "../server/world/people";
import { deviceOf, PHONES, renewSession } from "../server/world/sessions";
import { expect, test } from "./fixtures";
import { button, tab } from "./locators";

/**
 * Playwright ignores `exact` when the name is a RegExp; it only keeps string names from matching
 * as substrings.
 */
const heading = (page: Page, name: string | RegExp) =>
  page.getByRole("heading", { name, exact: true });
const mainTabs = (page: Page) => button(page, "待办");
/**
 * Matches only once a positive number has arrived: "商机 91" passes, while "商机 —" and "商机 0" don't.
 * The caption goes into the pattern unescaped, so it must hold no special characters.
 */
const counter = (page: Page, caption: string) => button(page, new RegExp(`^${caption} [1-9]\\d*$`));
/**
 * Used without `lasting`, this spoils one answer and the next request gets real data. The retry in
 * the market drawer below depends on that.
 */
const BUSY = { envelope: { code: -5, msg: "服务繁忙" } };

/** The gateway methods in the server's log, by the last word of their keys. */
const methodsAsked = ({ requests }: WorkPhoneServer) =>
  requests
    .filter(({ path }) => path.startsWith("tq-brivo-"))
    .map(({ path }) => path.split("-").at(-1))
    .sort();

/**
 * Puts the seller, at the given level, on the phone that the tests operate. Call it before
 * `openHome()`, so that the app starts with this person. The seller's own phone keeps its
 * `staffId`, so both devices then name the same person.
 */
function handPhoneToSeller({ world }: WorkPhoneServer, level: number = LEVEL.staff): void {
  const { staffId } = deviceOf(world, PHONES.seller);
  staffOf(world, staffId).level = level;
  deviceOf(world, PHONES.first).staffId = staffId;
  // The session is renewed last, once the device already points to its new holder.
  renewSession(world, PHONES.first);
}

/**
 * The fixture hands over a function instead of opening the home itself. A test can thus change the
 * world or set faults first and decide when the loading begins.
 */
const home = test.extend<{ openHome: () => Promise<void> }>({
  openHome: ({ page, phone }, use) =>
    use(async () => {
      await phone.startApp();
      await expect(mainTabs(page)).toBeVisible();
      await phone.openRoute("HomePageScreen");
      // Being in the DOM is enough here: it shows that the home has rendered its content, wherever
      // that button happens to lie.
      await expect(button(page, "资产盘点")).toBeAttached();
    }),
});

async function chooseInMenu(page: Page, name: string): Promise<void> {
  await button(page, "用户菜单").click();
  await page.getByRole("menuitem", { name }).click();
}

test("a company page opens the home, and the old route name leads back to the tabs", async ({
  page,
  phone,
  server,
}) => {
  await phone.startApp();
  await expect(mainTabs(page)).toBeVisible();
  await phone.openRoute("WebScreen", { url: `${server.url}/crm/test/#/` });
  // Keys are gateway methods without their prefix. Fixed numbers let the buttons be compared
  // exactly, for example `potentialCount: 91` with "商机 91".
  const figures = {
    "potentialUser-stat": { potentialCount: 91, beFollowedCount: 32, followCount: 13 },
    "customer-stat-getFormalUserCountStat": { formalUserNum: 84, toServerNum: 25, toJoinNum: 6 },
    "stat-staffPotentialSimpleChangeStat": {
      allCount: 57,
      deepFollowCount: 18,
      newCustomerCount: 9,
    },
  };
  for (const [method, data] of Object.entries(figures)) {
    // These answers must be in place before the click on 工作台 makes the home load, and `lasting`
    // keeps them for repeated requests.
    server.fault(`tq-brivo-${method}`, { envelope: { code: 0, data }, lasting: true });
  }
  await page.frameLocator("iframe").getByRole("button", { name: "工作台" }).click();
  for (const name of ["商机 91", "未跟进 32", "已跟进 13", "客户 84", "待服务 25", "待交接 6"]) {
    await expect(button(page, name)).toBeVisible();
  }
  // The button's three figures and captions run together without spaces: 57, 18 and 9 from the
  // last entry of `figures`.
  await expect(button(page, /总商机/)).toHaveText("57总商机18深度跟进9新客");

  await phone.openRoute("HomeScreen");
  await expect(mainTabs(page)).toBeVisible();
  // No iframe left in the DOM means that the web screen was closed, not merely covered by the
  // tabs.
  await expect(page.locator("iframe")).toHaveCount(0);
});

test("the old route name closes nothing that was opened while it loaded", async ({
  page,
  phone,
}) => {
  await phone.startApp();
  await expect(mainTabs(page)).toBeVisible();
  // Holds back the request for the redirect screen's code. The promise resolves with a function
  // that lets the request continue, so the test picks the moment of delivery. A promise settles
  // once, so only the first matching request can be released this way.
  const asked = new Promise<() => Promise<void>>((resolve) =>
    page.route(/LegacyHomeRedirectScreen/, (route) => resolve(() => route.continue())),
  );
  await phone.openRoute("HomeScreen");
  // Waiting here ensures that the redirect is already loading when the next screen is opened on
  // top of it.
  const deliver = await asked;
  await phone.openRoute("ShopInspectionManageScreen");
  await expect(heading(page, "巡店任务设置")).toBeVisible();
  // The listener is registered before `deliver()` runs; in the opposite order the request could
  // finish unnoticed and the wait would time out.
  await Promise.all([
    page.waitForEvent("requestfinished", (one) => /LegacyHome/.test(one.url())),
    deliver(),
  ]);
  // Opening and closing the editor after the delivery shows that the late redirect has left this
  // screen usable.
  await button(page, "编辑").first().click();
  await page.getByRole("dialog").getByRole("button", { name: "返回" }).click();
  await expect(page.getByRole("dialog")).toHaveCount(0);

  await button(page, "返回").click();
  await expect(mainTabs(page)).toBeVisible();
});

home(
  "a tab change and a pull load only their own data",
  async ({ page, phone, server, openHome }) => {
    await openHome();
    const asked = () => methodsAsked(server);
    // The pages' first loads end with the third load of the review card.
    await expect
      .poll(() => asked().filter((name) => name === "getStaffShowReview"))
      .toHaveLength(3);
    await expect
      .poll(asked)
      .toEqual(expect.arrayContaining(["getIPPositionAddress", "potentialUserGroupStat"]));
    // Emptied only after the first loads have been seen; a late one would otherwise count towards
    // the tab change and break the exact comparison below.
    server.requests.length = 0;

    await tab(page, "管理").click();
    await expect(heading(page, "离职继承")).toBeInViewport();
    await tab(page, "日报").click();
    await tab(page, "首页").click();
    // A ratio of 1 waits until the counter is completely in view, so the page has finished sliding
    // in.
    await expect(counter(page, "商机")).toBeInViewport({ ratio: 1 });
    await expect
      .poll(asked)
      .toEqual(["getFormalUserCountStat", "staffPotentialSimpleChangeStat", "stat"]);

    // The pull gets its own period: it asks for the same three figures as the tab change, and for
    // `currentCheck` and `marketEntryPermission` too. `methodsAsked` sorts, so expected lists must
    // be alphabetical and repeat a name for each repeated request.
    server.requests.length = 0;
    await phone.pullDown();
    await expect
      .poll(asked)
      .toEqual([
        "currentCheck",
        "getFormalUserCountStat",
        "marketEntryPermission",
        "staffPotentialSimpleChangeStat",
        "stat",
      ]);

    // The Tab key never reaches a page that isn't in view.
    await page.getByRole("button", { name: /总商机/ }).focus();
    await page.keyboard.press("Tab");
    // Looks for a focused element inside any hidden subtree, so it holds wherever else the focus
    // went.
    await expect(page.locator("[aria-hidden=true] :focus")).toHaveCount(0);
  },
);

home(
  "a rule's line opens its card in 任务进度, and one failed load leaves the rest",
  async ({ page, server, openHome }) => {
    // Each fault hits a different part of the home, and all are set before it opens, so that they
    // meet the first load. The failed counter then shows a dash while the customers' counter still
    // gets its number.
    for (const method of [
      "potentialUser-stat",
      "staff-getStaffListByDepId",
      "position-getIPPositionAddress",
    ]) {
      server.fault(`tq-brivo-${method}`, BUSY);
    }
    await openHome();
    await expect(button(page, "商机 —")).toBeVisible();
    await expect(counter(page, "客户")).toBeVisible();

    await tab(page, "管理").click();
    const line = page.getByRole("button", { name: /\(\d+%\)/ }).nth(1);
    // Name and fraction come from the world's data, so they're read from the line before the
    // click. A text such as "回访 (50%)" followed by "3/6" gives the name "回访" and the fraction
    // "3/6".
    const [, name = "", fraction = ""] =
      /^(.+) \(\d+%\)\s*(\d+\/\d+)$/.exec(await line.innerText()) ?? [];
    await line.click();
    // `selected: true` demands that the matching card is the chosen one, not just present among
    // the others.
    const card = page.getByRole("tab", { name, selected: true });
    await expect(card).toContainText(fraction);
  },
);

home(
  "a salesperson writes the review that the home asks for",
  async ({ page, server, openHome }) => {
    handPhoneToSeller(server);
    await openHome();
    await tab(page, "个人").click();
    await expect(page.getByText(/本月部门排名第/)).toBeInViewport();
    await expect(heading(page, "业绩明细")).toBeAttached();

    // The reminder's full wording is kept now, because the check after saving needs the exact text
    // that should have gone.
    const owed = await page.getByText(/^请完成/).innerText();
    await button(page, "去填写").click();
    await page.getByRole("textbox").first().fill("明天先回访三位老客户");
    await button(page, "确定").click();
    await expect(heading(page, "复盘")).toBeInViewport();
    await expect(page.getByText(owed)).toHaveCount(0);
    const boards = () => methodsAsked(server).filter((name) => name === "staffCardPerfStat");
    // The log isn't emptied in this test, so the two requests are counted from the app's start.
    await expect.poll(boards).toHaveLength(2);
  },
);

home(
  "last month's opportunities don't stay under 个人 if this month's can't be loaded",
  async ({ page, phone, server, openHome }) => {
    handPhoneToSeller(server);
    await openHome();
    await tab(page, "个人").click();
    // This month's figures must have loaded successfully before the fault is set; otherwise there
    // would be nothing old that could wrongly stay.
    await expect(button(page, /未建联/)).toBeVisible();
    // It stands at the page's right edge: the page has slid in, and the pull can't move another.
    await expect(page.getByText(/本月部门排名第/)).toBeInViewport({ ratio: 1 });
    const overview = "tq-brivo-stat-sellerPotentialOverview";
    // `lasting` matters because the passing of time and the pull may each cause a request, and
    // none of them may succeed.
    server.fault(overview, { envelope: { code: -5, msg: "服务繁忙" }, lasting: true });
    // 31 days, written in minutes. No month is longer, so the clock lands in a later month
    // whatever day the test runs on.
    await phone.letPass(31 * 24 * 60);
    await phone.pullDown();
    await expect(button(page, /未建联/)).toHaveCount(0);
    await expect(page.getByText("本月未成交商机 (—)")).toBeVisible();
  },
);

home(
  "an operators' manager has the team's tables under 个人",
  async ({ page, server, openHome }) => {
    handPhoneToSeller(server, LEVEL.operatorManager);
    await openHome();
    await tab(page, "个人").click();
    await expect(page.getByRole("cell", { name: "女装一队" })).toBeVisible();
    // Who is among the month's best changes from day to day.
    await expect(
      page.getByRole("cell", { name: /郑雅琴|陈志强|邓家乐|冯子豪/ }).first(),
    ).toBeAttached();
    await expect(heading(page, "复盘")).toHaveCount(0);
    await button(page, "查看更多").first().click();
    // Cleared while the other screen is still open, so the requests found below were made after
    // going back or just before it, not by the first load.
    server.requests.length = 0;
    await button(page, "返回").click();
    await expect
      .poll(() => methodsAsked(server))
      .toEqual(expect.arrayContaining(["staffPerformanceSimpleStat", "staffHomePagePerfStat"]));
  },
);

home("资产盘点 opens the check in its current state", async ({ page, server, openHome }) => {
  const { world } = server;
  const { staffId } = deviceOf(world, PHONES.first);
  await openHome();
  await button(page, "资产盘点").click();
  await expect(button(page, "确定")).toBeVisible();
  await button(page, "返回").click();

  // The check is marked as submitted directly in the server's world while the app stays open. The
  // second visit must therefore show the new state, without the 确定 button, and not what the first
  // visit saw.
  checkCycleOf(world).submitted.set(staffId, checkRows(world, staffId));
  await button(page, "资产盘点").click();
  await expect(page.getByRole("group").first()).toBeVisible();
  await expect(button(page, "确定")).toHaveCount(0);
});

home("a page of the knowledge base is shared", async ({ page, phone, server, openHome }) => {
  await openHome();
  await chooseInMenu(page, "知识库");
  await expect(page.frameLocator('iframe[title="网页"]').getByText("接待新客")).toBeVisible();
  await button(page, "分享").click();
  await expect(page.getByText("分享成功")).toBeVisible();
  const [shared] = await phone.calls("JxShareByUmengManager", "shareUrlLinkByUmeng");
  // The document's address is nested in another address's query, so its own "/", "?" and "=" must
  // be encoded: "?view=" becomes "%3Fview%3D".
  const docUrl = encodeURIComponent(`${server.url}/knowledge/?view=doc_embed`);
  // Only the first five arguments are compared. If no share was recorded, `shared` is undefined
  // and the comparison fails.
  expect(shared?.args.slice(0, 5)).toEqual([
    1,
    expect.stringContaining(`/#/doc?docUrl=${docUrl}&title=${encodeURIComponent("销售手册")}`),
    `${server.url}/knowledge/thumb.png`,
    "销售手册",
    "接待、跟进与巡店的常用做法",
  ]);
});

home(
  "after a long absence each page of the open home loads anew",
  async ({ phone, server, openHome }) => {
    await openHome();
    const last = ["potentialUserGroupStat", "stat", "toJoinStaffNum"];
    // The same names are awaited twice. Without this first wait, leftovers of the opening load
    // could arrive after the clearing and pass for a reload.
    await expect.poll(() => methodsAsked(server)).toEqual(expect.arrayContaining(last));
    server.requests.length = 0;
    await phone.beAway(10);
    await expect.poll(() => methodsAsked(server)).toEqual(expect.arrayContaining(last));
  },
);

home(
  "back closes a menu, leaves a screen above, and quits only when pressed twice",
  async ({ page, phone, openHome }) => {
    const hint = page.getByText("再按一次退出应用");
    await openHome();
    await button(page, "用户菜单").click();
    await expect(page.getByRole("menuitem")).toHaveText(["知识库", "v1.0.0", "退出登录"]);
    await phone.emit("hardwareBackPress");
    await expect(page.getByRole("menu")).toHaveCount(0);
    await button(page, "微信统计").click();
    // The home's menu button disappearing shows that the other screen is on top, so the next back
    // press is meant for that screen.
    await expect(button(page, "用户菜单")).toHaveCount(0);
    await phone.emit("hardwareBackPress");
    await expect(button(page, "用户菜单")).toBeVisible();
    await expect(hint).toHaveCount(0);

    // Time is pinned in the page, so the gap between presses is exact however slowly the test
    // runs. The second press comes 2000 ms after the first and still only shows the hint, so the
    // first has expired by then.
    const now = Date.now();
    for (const later of [0, 2000]) {
      await page.clock.setFixedTime(now + later);
      await phone.emit("hardwareBackPress");
      await expect(hint).toBeVisible();
    }
    // After another screen in between, the next press counts as a first one.
    await button(page, "微信统计").click();
    await expect(button(page, "用户菜单")).toHaveCount(0);
    // The first press leaves the other screen, the second lands on the home. The clock still
    // stands at `now + 2000`, so the second would quit if the press made before the detour still
    // counted.
    for (let presses = 0; presses < 2; presses += 1) {
      await phone.emit("hardwareBackPress");
      await expect(button(page, "用户菜单")).toBeVisible();
    }
    expect(await phone.calls("System", "quit")).toHaveLength(0);
    // 1500 ms after the last press at `now + 2000`, which is soon enough to quit.
    await page.clock.setFixedTime(now + 3500);
    await phone.emit("hardwareBackPress");
    expect(await phone.calls("System", "quit")).toHaveLength(1);
  },
);

home(
  "a logout that the keyboard refuses changes nothing; the next one leads to the guide",
  async ({ page, server, openHome }) => {
    // Reduces the log to push registrations in order of arrival: a path ending in "unregister" or
    // "register" gives that word, and other paths are dropped.
    const pushCalls = () =>
      server.requests.map(({ path }) => /(un)?register$/.exec(path)?.[0]).filter(Boolean);
    // Sets what the native keyboard module answers in the page. The value is passed as an argument
    // because a function given to `evaluate` can't see the test's variables.
    const keyboardAgrees = (agrees: boolean) =>
      page.evaluate(
        (value) => window.workPhone.answer("QuillonKeyboard", "replaceAccount", value),
        agrees,
      );
    await openHome();
    await expect.poll(pushCalls).toContain("register");
    await keyboardAgrees(false);
    await chooseInMenu(page, "退出登录");
    await expect(page.getByText("账号状态更新失败，请重试")).toBeVisible();
    // The refused logout has already unregistered the phone, so it must register again: the log
    // reads "register,unregister,register".
    await expect.poll(() => pushCalls().join()).toMatch(/unregister,register/);

    await keyboardAgrees(true);
    await chooseInMenu(page, "退出登录");
    await expect(page.getByText("请在客户工作机管理端登录")).toBeVisible();
  },
);

home(
  "a manager sets a salesperson's target and markets on a bad network",
  async ({ page, server, openHome }) => {
    const row = page.getByRole("row", { name: /陈志强/ });
    const drawer = page.getByRole("dialog");
    const market = (name: string) => drawer.getByRole("checkbox", { name });
    const target = drawer.getByLabel("每周指标");
    await openHome();
    await button(page, "任务设置").click();
    await button(page, "巡店任务").click();
    await expect(page.getByRole("row", { name: /黄美玲/ })).toBeVisible();
    // One remaining row makes the plain 编辑 locator unambiguous; Playwright refuses to click when
    // several elements match.
    await page.getByRole("textbox", { name: "搜索" }).fill("志");
    await expect(button(page, "编辑")).toHaveCount(1);

    // Only the first load of the markets fails. Until the retry succeeds, 确定 stays disabled, so no
    // target can be saved without the markets.
    server.fault("tq-brivo-market-permission-getPermissionMarketWithPatrol", BUSY);
    await button(page, "编辑").click();
    await expect(drawer.getByRole("button", { name: "重试" })).toBeVisible();
    await expect(button(page, "确定")).toBeDisabled();
    await drawer.getByRole("button", { name: "重试" }).click();
    await expect(market("东门服装城")).toHaveAccessibleName(/已分配其他业务员/);
    await expect(market("西城批发市场")).toHaveAccessibleName("西城批发市场");

    // This market belongs to another salesperson, so the click must not tick it; that is checked
    // after the filter below.
    await market("东门服装城").click();
    await market("北站鞋服城").click();
    // The filter stays on while saving. Both markets expected in the row are hidden by it, which
    // shows that a filter doesn't drop chosen markets.
    await drawer.getByRole("textbox", { name: "请输入" }).fill("东门");
    await expect(drawer.getByRole("checkbox")).toHaveCount(1);
    await expect(market("东门服装城")).not.toBeChecked();
    await target.fill("1.5");
    await button(page, "确定").click();
    await expect(drawer.getByText("请输入正整数")).toBeVisible();

    // Leading zeros are accepted and the value is saved as a number: "015" appears as 15 in the
    // row and in the reopened drawer.
    await target.fill("015");
    // One save fails. The drawer must stay open with its input, since the second press of 确定 saves
    // without anything being typed again.
    server.fault("tq-brivo-patrol-config-save", { envelope: { code: -5, msg: "暂时不能保存" } });
    await button(page, "确定").click();
    await expect(page.getByText("暂时不能保存")).toBeVisible();
    await button(page, "确定").click();
    await expect(drawer).toHaveCount(0);
    await expect(row).toHaveText(/15\s*西城批发市场\s*北站鞋服城\s*编辑/);

    await button(page, "编辑").click();
    await expect(target).toHaveValue("15");
    await expect(drawer.getByRole("checkbox", { checked: true })).toHaveText([/西城/, /北站/]);

    await drawer.getByRole("button", { name: "返回" }).click();
    await page.getByRole("textbox", { name: "搜索" }).fill("");
    await button(page.getByRole("row", { name: /黄美玲/ }), "编辑").click();
    // Another person's drawer opens with that person's own target, not the 15 entered before.
    await expect(target).toHaveValue("8");
  },
);
