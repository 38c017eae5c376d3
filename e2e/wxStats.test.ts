/*
 * Checks the statistics screen: its figures, its choice of period and person, and its customer
 * list, which loads page by page. Expected values come from three sources: the app's data tab,
 * messages added to the server's world, and made-up answers that replace the server's own for a
 * while. Figures and cards are found by their accessible names, and the server's request record
 * shows which pages of the list were asked for. Each test starts on the data tab and opens the
 * screen itself.
 */
import type { Page } from "@playwright/test";
import type { Fields } from "../server/call";
import type { WorkPhoneServer } from "../server/server";
import { addContact } from "../server/world/contacts";
import { say } from "../server/world/messages";
import { deviceOf, PHONES } from "../server/world/sessions";
import { expect, test } from "./fixtures";

const STATS = "/api/workphone/stats/";
const BUSY = { envelope: { code: -5, msg: "服务繁忙" } };

const choose = (page: Page, name: string) => page.getByRole("radio", { name, exact: true }).click();
/**
 * The name must match from start to end, so "下单数" doesn't also find "总下单数". The value is a pattern
 * too, and by default any whole number will do.
 */
const cell = (page: Page, label: string, value = "\\d+") =>
  page.getByRole("group", { name: new RegExp(`^${label} ${value}$`) });
/**
 * Reads the number at the start of the cell's text, so "12" followed by a caption gives 12. It
 * reads once and doesn't wait for a later value, so the screen must have settled first.
 */
const figure = async (page: Page, label: string) =>
  Number.parseInt(await cell(page, label).innerText(), 10);
const cards = (page: Page) => page.getByRole("button", { name: /发送消息/ });

/**
 * Keeps the order and any repeats, so a page asked for twice appears twice.
 */
const pagesAsked = ({ requests }: WorkPhoneServer) =>
  requests
    .filter(({ path }) => path === `${STATS}customerList`)
    .map(({ body }) => (body as Fields).pageNo);

/**
 * Adds a customer to the staff member who uses the given phone, with one received message. That
 * raises the member's message total by one and puts the customer in the list.
 */
function hearFrom({ world }: WorkPhoneServer, phoneSn: string, nickname: string) {
  const friend = addContact(world, { staffId: deviceOf(world, phoneSn).staffId, nickname });
  say(world, friend, { sent: false, text: "在吗" });
  return friend;
}

test.beforeEach(async ({ page, phone }) => {
  await phone.startApp();
  await page.getByRole("button", { name: "数据", exact: true }).click();
});

test("today's figures agree with the data tab, and a pull brings a new message", async ({
  page,
  phone,
  server,
}) => {
  await page.getByRole("tab", { name: "服务数据" }).click();
  await expect(page.getByText(/^今日服务数据 · /)).toBeVisible();
  const metric = page.getByRole("button", { name: /^今日收发消息数 \d+/ });
  // A label such as "今日收发消息数 12" gives 12. A missing label gives NaN, which no cell shows, so the
  // next check would fail.
  const messages = Number(/\d+/.exec((await metric.getAttribute("aria-label")) ?? "")?.[0]);

  await phone.openRoute("WxStatsScreen");
  await choose(page, "今日");
  await expect(cell(page, "消息总数", `${messages}`)).toBeVisible();
  // The total was awaited just above, so these two single reads belong to the same period.
  expect((await figure(page, "客户发送")) + (await figure(page, "员工发送"))).toBe(messages);
  await page.getByRole("tab", { name: "订单" }).click();
  expect(await figure(page, "下单数")).toBe(await figure(page, "总下单数"));

  const { wxContactId } = hearFrom(server, PHONES.first, "");
  await expect(cards(page).first()).toBeVisible();
  // The total was read before the new message, so after the pull it must be one higher, such as 13
  // after 12.
  await phone.pullDown();
  await expect(cell(page, "消息总数", `${messages + 1}`)).toBeVisible();
  await page.getByRole("button", { name: /^未知客户/ }).click();
  await expect(page.getByText(`查看客户 ${wxContactId} 详情`)).toBeVisible();
});

test("another period shows its customers from the first one on", async ({
  page,
  phone,
  server,
}) => {
  hearFrom(server, PHONES.first, "今天的客户");
  await phone.openRoute("WxStatsScreen");
  await choose(page, "昨日");
  // The new customer wrote today, so yesterday's list must not begin with them, while the seven
  // days that include today must.
  await expect(cards(page).first()).not.toContainText("今天的客户");
  await choose(page, "近7天");
  await expect(cards(page).first()).toContainText("今天的客户");
  await expect(page.getByRole("radio", { name: "近7天" })).toBeInViewport();
});

test("a manager looks at the team, and every figure has the right caption", async ({
  page,
  phone,
  server,
}) => {
  hearFrom(server, PHONES.secondSeller, "美玲的客户");
  await phone.openRoute("WxStatsScreen");
  // Opening the screen asks for the first page twice. Both requests must be out before the made-up
  // answers are set, or one of them could receive such an answer.
  await expect.poll(() => pagesAsked(server)).toEqual([1, 1]);
  await expect(cell(page, "消息总数")).toBeVisible();
  /** By the tab that shows them; those of the first card show on every tab. */
  const labels = {
    客户: {
      msgCount: "消息总数",
      customerSendCount: "客户发送",
      staffSendCount: "员工发送",
      avgResponseTime: "响应时间",
      customerCount: "客户数",
      productCount: "总款数",
      orderCount: "总下单数",
      afterSaleCount: "总售后单",
      newCustomerCount: "新客数",
      staffInitiatedCount: "我发起",
      customerInitiatedCount: "客户发起",
      productCustomerCount: "查款客户",
      orderCustomerCount: "下单客户",
      afterSaleCustomerCount: "售后客户",
    },
    货品: {
      totalProductCount: "总款数",
      staffRecommendCount: "我推荐",
      customerInquiryCount: "客户咨询",
    },
    订单: { orderCount: "下单数", logisticsCount: "查物流单", returnCount: "退换货单" },
  };
  const ofCustomer = {
    sendCount: "发送消息",
    productCount: "查款",
    orderCount: "查单",
    afterSaleCount: "售后",
    placeOrderCount: "下单",
  };
  const fields = [...Object.values(labels), ofCustomer].flatMap((ofPlace) => Object.keys(ofPlace));
  // Gives each field its own number, so a figure under the wrong caption is noticed. A field
  // listed more than once keeps its last number: msgCount is 10, while orderCount, at places 6, 17
  // and 22, ends as 32 under all its captions.
  const figures = Object.fromEntries(fields.map((field, n) => [field, 10 + n]));
  // One object serves all three requests: its own fields are the totals, and its single row makes
  // one customer card.
  const data = { ...figures, total: 1, rows: [figures] };
  const counted = ["overview", "dimension", "customerList"].map((path) =>
    server.fault(STATS + path, { envelope: { code: 0, data }, lasting: true }),
  );
  await choose(page, "团队");
  await expect(page.getByRole("radio", { name: "陈志强" })).toBeChecked();
  await page.getByRole("button", { name: "关闭", exact: true }).click();
  await expect(page.getByRole("dialog")).toBeHidden();
  const readBesideLabels = async (ofPlace: object) => {
    for (const [field, label] of Object.entries(ofPlace)) {
      // The optional "s" admits a time in seconds, so a response time of 13 may show as "13s".
      await expect(cell(page, label, `${figures[field]}s?`)).toBeVisible();
    }
  };
  for (const [name, ofTab] of Object.entries(labels)) {
    await page.getByRole("tab", { name }).click();
    await readBesideLabels(ofTab);
  }
  await readBesideLabels(ofCustomer);
  for (const one of counted) one.end();
  await expect(cards(page).first()).toBeVisible();

  // Unlike the answers above, these are not lasting, so the reload further down can succeed. The
  // failed totals show a dash, and the failed list offers the reload.
  server.fault(`${STATS}overview`, BUSY);
  server.fault(`${STATS}customerList`, BUSY);
  await page.getByRole("button", { name: "切换员工：陈志强" }).click();
  await choose(page, "黄美玲");
  await expect(page.getByText("服务繁忙")).toBeVisible();
  await expect(cell(page, "消息总数", "—")).toBeVisible();
  await expect(page.getByText("页面出错了！")).toBeVisible();
  await page.getByRole("button", { name: "点击重新加载" }).click();
  await expect(page.getByText("美玲的客户")).toBeVisible();

  // A successful answer without data must read as an empty list, with no end-of-list line below
  // it.
  server.fault(`${STATS}customerList`, { envelope: { code: 0, data: null } });
  await choose(page, "我的");
  await expect(page.getByText("暂无数据")).toBeVisible();
  await expect(page.getByText("没有更多了")).toBeHidden();
});

test("of 5,000 customers only some are drawn, and each page is asked for once", async ({
  page,
  phone,
  server,
}) => {
  for (let n = 1; n <= 5000; n += 1) hearFrom(server, PHONES.first, `客户${n}`);
  await phone.openRoute("WxStatsScreen");
  await expect.poll(() => pagesAsked(server)).toEqual([1, 1]);
  // The wheel scrolls whatever is under the pointer, so the pointer must be over the list first.
  await page.mouse.move(200, 500);
  await expect(async () => {
    await page.mouse.wheel(0, 4000);
    expect(pagesAsked(server).length).toBeGreaterThan(10);
  }).toPass({ intervals: [50] });
  // Drops one of the two opening requests, so 1, 1, 2, 3 becomes 1, 2, 3. A skipped or repeated
  // page would break the sequence.
  const pages = pagesAsked(server).slice(1);
  expect(pages).toEqual(pages.map((_, index) => index + 1));
  expect(await cards(page).count()).toBeLessThan(40);
});
