/*
 * Tests the screen where an employee asks about sales figures, opens files and reads saved
 * reports. A test usually sets up the employee's desk or its faults, starts the app, enters
 * through openQuery, and then asks a question or opens a report. Questions go to ask, and an
 * answer that got lost is looked up through status, so faults on these two paths stage most of the
 * failures. The scrolling tests measure positions in pixels and therefore let the view come to
 * rest before they move it.
 */
import type { Page } from "@playwright/test";
import type { WorkPhoneServer } from "../server/server";
import { type Block, bundleOf, column } from "../server/world/query/bundle";
import { queryDeskOf, saveReport } from "../server/world/query/desk";
import { deviceOf, PHONES } from "../server/world/sessions";
import { expect, test } from "./fixtures";
import { button } from "./locators";
import { misreadFigures } from "./sweep/largeCompany";

const PATH = "/api/workphone/quillon-query";

// Gives the tests in this file three times the usual time limit.
test.slow();

/**
 * The desk belongs to the employee, not the phone, so it is found through the staffId the device
 * has at the time of the call.
 */
const deskOf = ({ world }: WorkPhoneServer) =>
  queryDeskOf(world, deviceOf(world, PHONES.first).staffId);
const press = (page: Page, name: string | RegExp) => button(page, name).click();
const input = (page: Page) => page.getByRole("textbox", { name: "查数问题" });
const numbers = (length: number) => Array.from({ length }, (_, index) => index + 1);

async function openQuery(page: Page): Promise<void> {
  await page.getByLabel("更多", { exact: true }).click();
  await press(page, "Quillon查数");
  // The account line shows that the screen is ready. Without this wait a caller could type into it
  // too early.
  await expect(page.getByText("批发主账套 · 林晓雯")).toBeVisible();
}

async function ask(page: Page, question: string): Promise<void> {
  await input(page).fill(question);
  await press(page, "发送");
}

async function openSaved(page: Page, title: string): Promise<void> {
  await press(page, "我的报告");
  // The title becomes part of a pattern, so it must not contain characters with a special meaning
  // there, such as brackets or a plus sign. The pattern ties down just the start, as the button's
  // name may go on after the title.
  await press(page, new RegExp(`^${title}`));
}

function save(server: WorkPhoneServer, title: string, blocks: Block[]): void {
  const content = { bundle: bundleOf(title, blocks), rows: [] };
  saveReport(server.world, deskOf(server), title, () => content);
}

test("a question is sent once though its answer is lost, and is still there after a restart", async ({
  page,
  phone,
  server,
}) => {
  await phone.startApp();
  await openQuery(page);
  // The server takes the question but its answer is lost, and the first status check fails as
  // well. That second fault isn't lasting, so the check pressed by hand succeeds.
  const send = server.fault(`${PATH}/ask`, { hold: true, cut: "after" });
  server.fault(`${PATH}/status`, { status: 502 });
  await ask(page, "查询本月销售情况");
  await expect(button(page, "核实原请求")).toBeDisabled();
  // The field stays locked while the outcome is unknown, so no second question can be sent.
  await expect(input(page)).not.toBeEditable();
  send.release();
  await expect(page.getByRole("alert")).toHaveText("暂时无法核实，请稍后查询原请求");
  await expect(page.getByText("查询本月销售情况")).toBeVisible();
  await press(page, "核实原请求");
  await expect(page.getByText("客户排行")).toBeVisible({ timeout: 15_000 });

  await page.reload();
  await openQuery(page);
  await expect(page.getByText("已回复")).toBeVisible();
  await press(page, "查看报告");
  // The report now stands on the page twice, within the answer and opened below it. The second one
  // has to come into view.
  await expect(page.getByTestId("sealed-report").nth(1)).toBeInViewport();
  // Neither the check nor the restart may send the question again.
  expect(server.requests.filter(({ path }) => path === `${PATH}/ask`)).toHaveLength(1);
});

test("files open from a link and an album, and what was typed outlives a switch to WeChat", async ({
  page,
  phone,
  server,
}) => {
  deskOf(server).takes = 0;
  await phone.startApp();
  await openQuery(page);
  await ask(page, "今天天气如何");
  await expect(page.getByRole("listitem").filter({ hasText: "哪些客户买得最多" })).toBeVisible();
  await ask(page, "哪些客户买得最多");
  await expect(page.getByRole("columnheader", { name: "累计金额" })).toBeVisible();
  await page.getByText("完整排行").click();
  await expect(page.getByText("已打开文件")).toBeVisible();

  await input(page).fill("还没写完");
  await phone.leave();
  // In the background the answers leave the page, while the unfinished text must be kept for the
  // return.
  await expect(page.getByText("已回复")).toHaveCount(0);
  await phone.comeBack();
  await expect(page.getByText("已回复")).toHaveCount(2);
  await expect(input(page)).toHaveValue("还没写完");

  // After the return, the session check restarts the screen once more.
  await expect(async () => {
    await press(page, "我的相册");
    // Short limits make a try fail quickly when the restart closes the album between two presses.
    // The whole path then begins again from the first button.
    await button(page, "本季新款图片").click({ timeout: 2000 });
    await button(page, "打开 纯棉衬衫.png").click({ timeout: 2000 });
  }).toPass();
  // Polled because the calls to the native module may come after the click. Exactly two files may
  // have been opened, the spreadsheet first and the picture second.
  await expect
    .poll(async () => (await phone.calls("FileShareModule", "openFile")).map(({ args }) => args[0]))
    .toEqual([expect.stringMatching(/\.xlsx$/), expect.stringMatching(/\.png$/)]);
});

test("a very deeply nested answer freezes neither the app nor its next start", async ({
  page,
  phone,
  server,
}) => {
  // Every star or angle bracket can open another level of Markdown, so a parser or a drawing step
  // that calls itself for each level could run out of stack.
  const stars = "*".repeat(3000);
  const quotes = ">".repeat(3000);
  const text = `${stars}要点${stars}\n\n${quotes}引文\n\n![款式图](/picture.png)共 12 单`;
  const envelope = { code: 0, data: { state: "succeeded", text } };
  // Both paths give the same text, so it makes no difference which of them delivers it, on the
  // first start or after the reload.
  for (const call of ["ask", "status"]) {
    server.fault(`${PATH}/${call}`, { envelope, lasting: true });
  }
  const pictures: string[] = [];
  // Listens before the app starts, so no request is missed. The picture named in the answer must
  // never be fetched, while the words after it are still shown.
  page.on("request", (one) => one.url().endsWith("/picture.png") && pictures.push(one.url()));
  await phone.startApp();
  for (const isFirstStart of [true, false]) {
    if (!isFirstStart) await page.reload();
    await openQuery(page);
    // Asked on the first start only. After the reload the answer has to come back by itself and
    // must again leave the back button working.
    if (isFirstStart) await ask(page, "本月要点");
    await expect(page.getByText("要点", { exact: true })).toBeVisible();
    await expect(page.getByText("共 12 单")).toBeVisible();
    await press(page, "返回");
    await expect(input(page)).toBeHidden();
  }
  expect(pictures).toEqual([]);
});

test("a failure and an answer scroll into view if the employee has only moved the list a little", async ({
  page,
  phone,
  server,
}) => {
  deskOf(server).takes = 0;
  await phone.startApp();
  await openQuery(page);
  await ask(page, "查询近半年销售趋势");
  await expect(page.getByTestId("sealed-report")).toBeInViewport();
  // A saved report stands below the messages, so the list can be moved both ways.
  await openSaved(page, "各地区销售对比");
  // Waits until the view has come to rest there.
  await page.getByRole("heading", { name: "各地区销售对比" }).hover();
  const question = page.getByText("查询本月销售情况");
  const CUT_OFF = 75;
  const top = async () => (await question.boundingBox())?.y ?? 0;
  // Up by a finger's breadth, then down until the edge cuts off the card's own top.
  const moveALittle = async () => {
    // The mouse must be over the list for the wheel to move it. If the question rests at 300, the
    // first turn takes it to 350, and the second, by 275, to 75.
    await question.hover();
    const rest = await top();
    await page.mouse.wheel(0, -50);
    await expect.poll(top).toBe(rest + 50);
    await page.mouse.wheel(0, rest + 50 - CUT_OFF);
    await expect.poll(top).toBe(CUT_OFF);
  };

  const send = server.fault(`${PATH}/ask`, { hold: true, cut: "after" });
  server.fault(`${PATH}/status`, { status: 502 });
  await ask(page, "查询本月销售情况");
  await expect(button(page, "核实原请求")).toBeInViewport({ ratio: 1 });
  // Moves the list while the request is held, so the failure arrives when the view is no longer at
  // its end.
  await moveALittle();
  send.release();
  await expect(page.getByRole("alert")).toBeInViewport();

  const check = server.fault(`${PATH}/status`, { hold: true });
  await press(page, "核实原请求");
  await moveALittle();
  check.release();
  await expect(page.getByText("客户排行")).toBeInViewport();
});

for (const isFar of [false, true]) {
  const done = isFar ? "leaves the view to who reads an old one" : "is shown after a small drag";
  test(`a late answer ${done}`, async ({ page, phone, server }) => {
    deskOf(server).takes = 0;
    await phone.startApp();
    await openQuery(page);
    await ask(page, "查询近半年销售趋势");
    await expect(page.getByTestId("sealed-report")).toBeInViewport();
    const late = server.fault(`${PATH}/ask`, { hold: true });
    await ask(page, "查询本月销售情况");
    const question = page.getByText("查询本月销售情况");
    // The view scrolls to the waiting card, and comes to rest at its own end.
    const isAtEnd = (area: Element | null): boolean => {
      // Climbs to the nearest ancestor whose content doesn't fit, which is the one that scrolls.
      // The limit of 1 allows for fractions in scrollTop.
      while (area && area.scrollHeight === area.clientHeight) area = area.parentElement;
      return !!area && area.scrollHeight - area.clientHeight - area.scrollTop < 1;
    };
    await expect.poll(() => question.evaluate(isAtEnd)).toBe(true);
    await question.hover();
    const top = async () => (await question.boundingBox())?.y ?? 0;
    const end = (await input(page).boundingBox())?.y ?? 0;
    // Near means 20 pixels lower, far means 40 pixels above the input field. With the question at
    // 300 and the input at 700, the places are 320 and 660, and the wheel turns by -20 or -360.
    const place = isFar ? end - 40 : (await top()) + 20;
    await page.mouse.wheel(0, (await top()) - place);
    await expect.poll(top).toBe(place);
    late.release();
    await expect(page.getByText("已回复")).toHaveCount(2);
    // Time for the view to move.
    await page.waitForTimeout(1000);
    // The far case expects that nothing happens, which can't be polled for, hence the fixed wait.
    // The near case expects the view to have left this place.
    expect((await top()) === place).toBe(isFar);
  });
}

test("a saved report is updated, and its old version exported", async ({ page, phone, server }) => {
  deskOf(server).takes = 0;
  await phone.startApp();
  await openQuery(page);
  await openSaved(page, "各地区销售对比");
  await expect(page.getByRole("img", { name: "主要地区销售额" }).locator("rect")).toHaveCount(8);
  await press(page, "更新此报告");
  await expect(page.getByText("报告已更新", { exact: true })).toBeInViewport();
  await press(page, "历史版本");
  const versions = button(page, /^版本/);
  await expect(versions.first()).toBeInViewport();
  // The array demands two versions with the newest first. The date is checked for its form, not
  // its value.
  await expect(versions).toHaveText([/^版本 2 · \d{4}-\d\d-\d\d$/, /^版本 1 · /]);
  await press(page, /^版本 1/);
  await press(page, "导出 PDF");
  await expect(page.getByText("文件已生成")).toBeInViewport();
  await press(page, "打开 各地区销售对比.pdf");
  await expect(page.getByText("已打开文件")).toBeVisible();
});

test("a broken report shows a notice, and losing the permission clears the screen", async ({
  page,
  phone,
  server,
}) => {
  // A metric without a value is what makes this report impossible to show.
  save(server, "坏报告", [{ type: "metric" }]);
  await phone.startApp();
  await openQuery(page);
  await openSaved(page, "坏报告");
  await expect(page.getByRole("alert")).toHaveText("报告内容暂不可展示，请重新打开原报告");

  const envelope = { code: -1, data: { errorCode: "NO_PERMISSION" } };
  // Fails one operation, the reading of the versions. The refusal must also remove the report
  // already on the screen, and a new check of the session then unlocks the input.
  server.fault(`${PATH}/operation`, { envelope });
  await press(page, "历史版本");
  await expect(page.getByRole("alert")).toHaveText("当前账号暂不能查询此范围");
  await expect(page.getByText("坏报告")).toHaveCount(0);
  await press(page, "重新核对会话");
  await expect(input(page)).toBeEditable();
});

test("the figures of a report in four columns can be read in full on a narrow phone", async ({
  page,
  phone,
  server,
}) => {
  await page.setViewportSize({ width: 360, height: 780 });
  // Long in different ways: separators, a slash, many decimals and a large amount. Each is used as
  // value and as comparison, which doubles what a narrow column has to hold.
  const figures = ["¥134,108", "13500/108000", "72.33333333333333 秒", "¥9,134,108,000.5"];
  const blocks = figures.map((value) => ({ type: "metric", value, trend: "up", compare: value }));
  save(server, "四列", [{ type: "grid", across: 4, blocks }]);
  await phone.startApp();
  await openQuery(page);
  await openSaved(page, "四列");
  await expect(page.getByText(/^¥9,134,108,000/)).toBeVisible();
  // The function runs inside the page and lists the figures that can't be read in full. It is
  // polled because the layout may still be settling.
  await expect.poll(() => page.evaluate(misreadFigures)).toEqual([]);
});

test("of the largest report allowed only what is near the view is drawn", async ({
  page,
  phone,
  server,
}) => {
  // Makes 20 series of 200 weeks, which is 4,000 values, and a table of 2,000 rows by 100 columns,
  // which is 200,000 cells. A cell's text is its row and column, so 2000-100 is the last corner.
  const weeks = numbers(200);
  save(server, "大报告", [
    {
      type: "chart",
      chart_type: "bar",
      x_labels: weeks.map((week) => `第${week}周`),
      series: numbers(20).map((n) => ({
        name: `系列${n}`,
        values: weeks,
        labels: weeks.map((week) => `${n}×${week}`),
      })),
    },
    {
      type: "table",
      columns: numbers(100).map((n) => column(`列${n}`)),
      rows: numbers(2000).map((row) => numbers(100).map((n) => `${row}-${n}`)),
    },
  ]);
  await phone.startApp();
  await openQuery(page);
  await openSaved(page, "大报告");
  const report = page.getByTestId("sealed-report");
  const scrollUntil = (text: string, x: number, y: number) =>
    expect(async () => {
      // Repeated because parts that come near the view are drawn only after the scroll. Each
      // successful try also limits the elements in the report, so drawing everything would fail.
      await page.mouse.wheel(x, y);
      await expect(report.getByText(text, { exact: true })).toBeInViewport({ timeout: 500 });
      expect(await report.locator("*").count()).toBeLessThan(2500);
    }).toPass();

  const chart = page.getByRole("img", { name: "图表" });
  await expect(chart.getByText("第1周")).toBeVisible({ timeout: 20_000 });
  await chart.hover();
  await scrollUntil("第200周", 100_000, 0);
  // No single drawing may be 400 pixels wide or more, so the 200 weeks have to be split into
  // pieces.
  const widths = await chart.locator("svg").evaluateAll((all) => all.map((one) => one.clientWidth));
  expect(Math.max(...widths)).toBeLessThan(400);
  await scrollUntil("2000-1", 0, 200_000);
  // Once the table's end is reached, the chart far above must have given up its drawings.
  await expect(chart.locator("svg")).toHaveCount(0);
  await scrollUntil("2000-100", 20_000, 0);
});

test("the keyboard's settings open from the menu, or an alert says that they can't", async ({
  page,
  phone,
}) => {
  await phone.startApp();
  const openSettings = async () => {
    await page.getByLabel("更多", { exact: true }).click();
    await press(page, "输入法设置");
    // The other menu entry disappears when the menu closes, so the next opening starts from a
    // closed menu.
    await expect(button(page, "Quillon查数")).toHaveCount(0);
  };
  await openSettings();
  expect(await phone.calls("QuillonKeyboard", "openSettings")).toHaveLength(1);
  await page.evaluate(() =>
    window.workPhone.answer("QuillonKeyboard", "openSettings", new Error()),
  );
  await openSettings();
  await expect(page.getByText("暂时无法打开输入法设置，请返回Lunoa后重试")).toBeVisible();
});
