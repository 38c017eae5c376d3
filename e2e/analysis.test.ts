/*
 * Drives the statistics screens as a manager and as a salesperson, and checks both what they show
 * and what they ask of the server. `sent` gives the requests that a method has received, in order,
 * and `server.fault` replaces an answer to test failures or chosen figures. The manager's tests
 * share one start of the app, while the salesperson's starts it with a different serial number.
 * Requests arrive some time after a press, so they are mostly polled.
 */
import type { Page } from "@playwright/test";
import { addOpportunity } from "../server/world/crm/facts";
import { expect, test } from "./fixtures";
import { button, tab } from "./locators";
import { BUSY, bodyRows, cell, chart, header, scrollTo, sent, turnBackAYear } from "./reports";

const DAILY = "tq-brivo-daily-";

/**
 * Takes a start that is already under way and waits for the tab 数据, so a test opens its route only
 * once the main screen is there.
 */
async function started(page: Page, start: Promise<void>) {
  await start;
  await expect(button(page, "数据")).toBeVisible();
}

test.describe("a manager", () => {
  test.beforeEach(({ page, phone }) => started(page, phone.startApp()));

  test("filters the product sales, and a pressed amount lists its customers", async ({
    page,
    phone,
    server,
  }) => {
    // Reads the newest request afresh at each poll. Before the first request it gives `undefined`,
    // which fails the match and lets the poll go on.
    const asked = () => sent(server, `${DAILY}findProductLineSaleList`).at(-1);
    await phone.openRoute("ProductSellListScreen", {
      orgData: { staffId: 880202, staffName: "陈志强" },
    });
    await tab(page, "本年").click();
    await tab(page, "产品").click();
    await expect.poll(asked).toMatchObject({ statType: 1, staffId: 880202 });

    await button(page, "部门 请选择").click();
    await button(page, "云禾服饰，选择本部门").click();
    await expect(button(page, "业务员 请选择")).toBeVisible();
    // The poll has to come first: once a request with `depId` is there, the next line can check at
    // once that choosing a department dropped the staff member.
    await expect.poll(asked).toHaveProperty("depId");
    expect(asked()).not.toHaveProperty("staffId");
    await button(page, "业务员 请选择").click();
    // The wait is set up before the press, so a quick answer isn't missed. Without it, the amount
    // below could be read from the rows of the whole department.
    const answered = page.waitForResponse((one) => !!one.request().postData()?.includes(":880201"));
    await page.getByRole("radio", { name: "林晓雯" }).click();
    await answered;

    const amount = bodyRows(page).getByRole("button").first();
    await expect(amount).toBeVisible();
    // Takes the number before the last slash: from `1200/3/5` it would take 3.
    const customers = /(\d+)\s*\/[^/]*$/.exec(await amount.innerText())?.[1];
    await amount.click();
    await expect(page.getByRole("tab", { name: /^全部/ })).toHaveText(`全部${customers}`);
  });

  test("sorts all markets, and the arrow stays with the order", async ({ page, phone, server }) => {
    const stalls = header(page, "档口数量");
    const expectAscending = async () => {
      await expect(stalls).toHaveAttribute("aria-sort", "ascending");
      // The list recycles its rows, so only their positions show the order.
      const rows = await bodyRows(page).evaluateAll((all) =>
        all.map(
          (row) =>
            [
              row.getBoundingClientRect().top,
              Number(row.querySelectorAll("[role=cell]")[1]?.textContent),
            ] as const,
        ),
      );
      // Rows are put in the order seen on the screen. A row without a second cell, such as a
      // header, gives `NaN` and is dropped.
      const counts = rows
        .sort(([one], [other]) => one - other)
        .map(([, count]) => count)
        .filter(Number.isFinite);
      // Sorting a copy leaves `counts` as the screen shows it. Sorted in place, it would be
      // compared with itself.
      expect(counts).toEqual([...counts].sort((one, other) => one - other));
      return counts;
    };
    await turnBackAYear(page);
    await phone.openRoute("MarketStateListScreen");
    await expect(bodyRows(page).nth(5)).toBeVisible();
    await button(page, /^档口数量/).click();
    await button(page, /^档口数量/).click();
    await expectAscending();
    // The day's total is kept to tell when the year's figures have replaced it. Both readings use
    // the inner text, as `textContent` may differ in its white space.
    const today = await header(page, "新增商机").innerText();
    await tab(page, "本年").click();
    await expect(header(page, "新增商机")).not.toHaveText(today, { useInnerText: true });
    await scrollTo(page, page.getByText("已加载全部数据"));
    await expectAscending();

    await button(page, "城市 请选择").click();
    await page.getByRole("dialog").getByText("常州").click();
    await expect(button(page, "城市 常州")).toBeVisible();
    // Only rows that name a market count here, so that other rows without the city don't fail the
    // check.
    await expect(bodyRows(page).filter({ hasText: /市场|服装城/, hasNotText: "常州" })).toHaveCount(
      0,
    );
    await button(page, "城市 常州").click();
    await button(page, "清除").click();
    // The four requests are the opening, the year, the chosen city and the cleared city. Sorting
    // and scrolling to the end therefore sent none of their own.
    await expect
      .poll(() =>
        sent(server, `${DAILY}marketDynamic-list`).map(({ cityId }) => cityId !== undefined),
      )
      .toEqual([false, false, true, false]);
  });

  test("moves the staff analysis to another month", async ({ page, phone, server }) => {
    await phone.openRoute("StaffAnalysisDetailListScreen", {
      statType: "2",
      filterData: { depId: 111, depName: "东门女装组" },
    });
    await expect(page.getByRole("heading", { name: "入职年份统计" })).toBeVisible();
    await expect(cell(page, "女装一队", 1)).toContainText("/");
    await page
      .getByText(/^\d{4}-\d\d$/)
      .first()
      .click();
    // An array must match in length too, so exactly two requests are expected, one per month. The
    // route's `statType` is the text "2" but is sent as a number, and `depId` is sent as
    // `parentDepId`.
    await expect
      .poll(() => sent(server, `${DAILY}findStaffPerfRuleStat`))
      .toMatchObject(Array(2).fill({ parentDepId: 111, statType: 2, perfType: 0 }));
    const [thisMonth, lastMonth] = sent(server, `${DAILY}findStaffPerfRuleStat`);
    // Dates written year first sort as text in the order of time: 2010-04-30 comes before
    // 2010-05-01.
    expect(String(lastMonth?.endDate) < String(thisMonth?.startDate)).toBe(true);
  });

  test("reloads the sellers' opportunities after a failure, and filters them", async ({
    page,
    phone,
    server,
  }) => {
    const METHOD = "tq-brivo-stat-sellerPotentialStat";
    // Set before the route opens, so that the screen's first load is the one that fails. The retry
    // below then gets the server's own answer.
    server.fault(METHOD, BUSY);
    const filterData = { createdDateBegin: "2010-05-01", createdDateEnd: "2010-05-31" };
    // Three opportunities on a day within the filter's month: the total is 3, and 二跟, sent as
    // `followOrder` 2, leaves 2.
    for (const followOrder of [1, 2, 2])
      addOpportunity(server.world, { staffId: 880202, day: "2010-05-09", followOrder });
    await phone.openRoute("PotentialAnalysisListScreen", {
      type: "2",
      pageTitle: "销售商机分析",
      filterData,
    });
    await expect(page.getByText("服务繁忙")).toBeVisible();
    await button(page, "确定").click();
    await button(page, "重试").click();
    await expect(header(page, "总商机")).toHaveText("总商机3");

    await button(page, "筛选").click();
    await page.getByRole("radio", { name: "二跟" }).click();
    await button(page, "确定").click();
    await expect(cell(page, "陈志强", 2)).toHaveText("2");
    // The filter is added to the dates that the route brought, and the list starts again from page
    // 1.
    expect(sent(server, METHOD).at(-1)).toMatchObject({ ...filterData, followOrder: 2, pageNo: 1 });
  });

  test("can retry cities that failed to load, and sees each period's own totals", async ({
    page,
    phone,
    server,
  }) => {
    // The refusal is held back, which shows that the table's header doesn't wait for the cities.
    // `hits` makes sure that the request has arrived before it is released.
    const refusal = server.fault(`${DAILY}findCustomerCityStat`, { ...BUSY, hold: true });
    await phone.openRoute("CustomerCityDistributionScreen");
    await expect(header(page, "城市")).toBeVisible();
    await expect.poll(() => refusal.hits).toBe(1);
    refusal.release();
    // Has to be in place before 重试 is pressed. This time the call succeeds without rows, which
    // must show as no data and not as a failure.
    server.fault(`${DAILY}findCustomerCityStat`, { envelope: { code: 0, data: { rows: [] } } });
    await button(page, "重试").click();
    await expect(page.getByText("暂无数据")).toBeVisible();
    await tab(page, "本日").click();
    await expect(header(page, "收银系统")).toContainText(/\d+\/\d+/);
    // This system occurs only in the answer for the year, so its column proves that the header
    // follows the chosen period. Totals are shortened to units of ten thousand: 20,000 becomes 2w,
    // and 35,801 becomes 3.58w.
    server.fault(`${DAILY}findCustomerCityStat`, {
      envelope: {
        code: 0,
        data: {
          rows: [
            {
              city: "拉萨",
              productCustomerStats: [
                {
                  sysType: 64,
                  sysName: "新系统",
                  newCustomerNum: 20_000,
                  totalCustomerNum: 35_801,
                },
              ],
            },
          ],
        },
      },
    });
    await tab(page, "本年").click();
    await expect(header(page, "新系统")).toHaveText("新系统2w/3.58w");
  });
});

test("a salesperson looks at their opportunities, follow-ups and deals", async ({
  page,
  phone,
  server,
}) => {
  // The name must match from start to end, so 新客 doesn't find 新客总数. A group that still shows a
  // dash has no digits and isn't found, so reading it waits for the number.
  const counter = (title: string) =>
    page.getByRole("group", { name: new RegExp(`^${title} \\d+$`) });
  // Removes everything but digits, title included, so it suits whole numbers without a sign.
  const count = async (title: string) =>
    Number((await counter(title).innerText()).replace(/\D/g, ""));
  await started(
    page,
    phone.startApp({ phone: (one) => one.answer("SNModule", "getSN", "WP2026A0002") }),
  );
  await phone.openRoute("InsightScreen");
  await button(page, /^选择日期/).click();
  await button(page, "上月").click();
  // One request is from the opening and one from 上月. The second being sent doesn't mean that its
  // figures are shown yet.
  await expect
    .poll(() => sent(server, "tq-brivo-potentialUser-potentialContactsStat"))
    .toHaveLength(2);
  // The two counts and the header are read one after another, and new figures may arrive in
  // between. Each retry reads them all again, and the short timeout soon gives up on a sum that is
  // out of date.
  await expect(async () =>
    expect(header(page, "总数")).toHaveText(
      `总数${(await count("未加微信")) + (await count("已加微信"))}`,
      { timeout: 300 },
    ),
  ).toPass();

  // Set before the tab is pressed, so that its first load fails. The total must then show a dash,
  // since a zero would look like a real result.
  server.fault("tq-brivo-stat-staffPotentialChangeStat", BUSY);
  await tab(page, "跟进洞察").click();
  await expect(page.getByText("服务繁忙")).toBeVisible();
  await expect(page.getByRole("group", { name: "跟进总数 —" })).toBeVisible();

  await tab(page, "成交洞察").click();
  await expect(page.getByText(`¥${await count("回款业绩")}`, { exact: true })).toBeVisible();
  expect(await count("新客")).toBe((await count("批发")) + (await count("零售")));
  await expect(page.getByRole("img", { name: /^回款同比率 -?\d/ })).toBeVisible();
  // The chart has loaded below the edge of the screen.
  await page.getByText("新客总数").scrollIntoViewIfNeeded();
  await expect
    .poll(async () => (await chart(page, "新客总数的构成").locator("svg").boundingBox())?.width)
    .toBeGreaterThan(300);
  await button(page, /^选择日期/).click();
  await button(page, "上周").click();
  // Each call is expected twice: once for last month, and once more after the change to 上周. The
  // name passed to `expect.poll` tells which call fell short.
  for (const call of [
    "stat-staffPotentialSimpleChangeStat",
    "performance-stat-staffPerformanceConsistStat",
    "performance-stat-staffPerfDetStat",
    "daily-findProductLineSaleList",
  ]) {
    await expect.poll(() => sent(server, `tq-brivo-${call}`), call).toHaveLength(2);
  }

  await tab(page, "商机洞察").click();
  await tab(page, "行业").click();
  await bodyRows(page).first().click();
  await expect(page.getByRole("heading", { name: "商机分析" })).toBeVisible();
  await expect(tab(page, "本年")).toBeVisible();
  // The dimension chosen before the press, 行业, has to be a column of the screen that the row
  // opens.
  await expect(header(page, "行业")).toBeVisible();
});
