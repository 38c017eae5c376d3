/*
 * Opens single sections of the gallery page and checks tables and cards by their measured places,
 * their row counts and what a chart frame contains. `open` picks the section, `place` measures an
 * element and `wheel` scrolls under the pointer. Places are compared before and after an action,
 * so the first measurement has to come before the scroll or the unfolding.
 */
import type { Locator, Page } from "@playwright/test";
import { expect, test } from "./fixtures";

/**
 * The section names are Chinese, so they are encoded for the query.
 */
const open = (page: Page, url: string, section: string) =>
  page.goto(`${url}/?gallery=${encodeURIComponent(section)}`);

async function place(element: Locator) {
  const box = await element.boundingBox();
  if (!box) throw new Error("It isn't drawn");
  // Rounded, as centring can end on half a pixel: x 145 and width 101 give 195.5, so 196.
  return { ...box, middle: Math.round(box.x + box.width / 2) };
}

async function wheel(page: Page, sideways: number, down: number) {
  // Wheel events go to what is under the pointer, so it has to be over the table first.
  await page.mouse.move(250, 500);
  await page.mouse.wheel(sideways, down);
}

test("a table that fills the screen scrolls under its pinned cells, pages, pulls and sorts", async ({
  page,
  phone,
  server,
}) => {
  await open(page, server.url, "长表格");
  const name = page.getByRole("cell", { name: "员工 1", exact: true });
  const cells = page.getByRole("row").filter({ has: name }).getByRole("cell");
  const lastHeader = page.getByRole("columnheader").last();
  await expect(cells).toHaveCount(11);
  const before = await place(name);
  await expect(lastHeader).not.toBeInViewport();

  await wheel(page, 2000, 0);
  await expect(lastHeader).toBeInViewport({ ratio: 0.99 });
  // The name cell keeps its exact box although the columns moved, which shows that it is pinned.
  expect(await place(name)).toEqual(before);
  expect(await place(cells.last())).toMatchObject({ x: (await place(lastHeader)).x, y: before.y });

  await phone.pullDown();
  const sign = page.getByLabel("正在刷新");
  expect((await place(sign)).middle).toBe(195);
  await expect(sign).toBeHidden();

  const end = page.getByText("已加载全部数据");
  // Further rows load as the end comes near, so one turn of the wheel may not reach it. The short
  // inner timeout makes the block scroll again soon instead of waiting in place.
  await expect(async () => {
    await wheel(page, 0, 3000);
    await expect(end).toBeInViewport({ timeout: 500 });
  }).toPass();
  expect((await place(end)).middle).toBe(195);
  await expect(page.getByText("员工 50")).toBeInViewport();

  await lastHeader.getByRole("button").click();
  await expect(lastHeader).toHaveAttribute("aria-sort", "descending");
  await expect(page.getByRole("cell", { name: "1", exact: true })).toBeInViewport();
});

test("of 2,000 sorted rows few are in the page, and a cell out of view can be reached", async ({
  page,
  server,
}) => {
  await open(page, server.url, "长表格");
  await page.getByRole("button", { name: "2000 行" }).click();
  const sort = page.getByRole("button", { name: /^9月/ });
  await sort.click();
  // The first click sorts descending, the second ascending, which brings the lowest values to the
  // top.
  await sort.click();
  await expect(sort).toHaveAccessibleName("9月 升序");
  await page.getByRole("cell").getByRole("button", { name: "0", exact: true }).click();
  await expect(page.getByText("员工 1 month9")).toBeVisible();
  // Exact, or "员工 10" and the like would match too.
  await expect(page.getByText("员工 1", { exact: true })).toBeInViewport();

  await wheel(page, 0, 50_000);
  // A count of zero means that the row has left the document, not just the view.
  await expect(page.getByText("员工 1", { exact: true })).toHaveCount(0);
  expect(await page.getByRole("row").count()).toBeLessThan(80);
});

test("a table in a page is as tall as its rows, unfolds them and tells failure from empty", async ({
  page,
  server,
}) => {
  await open(page, server.url, "统计表格");
  const table = page.getByRole("table").first();
  await expect(table.getByRole("row")).toHaveCount(6);
  const folded = await place(table);
  await table.getByText("童装组").click();
  await expect(table.getByRole("row")).toHaveCount(8);
  // Unfolding adds two rows of 52 pixels, so the table grows by 104 and doesn't scroll inside
  // itself.
  expect((await place(table)).height).toBe(folded.height + 2 * 52);

  await table
    .getByRole("row", { name: /童装店员甲/ })
    .getByRole("button")
    .first()
    .click();
  await expect(page.getByText("童装店员甲 potentialNum")).toBeVisible();
  await table.getByRole("button", { name: "收起童装组" }).click();
  await expect(table.getByRole("row")).toHaveCount(6);

  // While a table shows its failure, nothing may claim that there is no data; that text may come
  // only after the retry.
  await expect(page.getByText("暂无数据")).toHaveCount(0);
  await page.getByRole("button", { name: "重试" }).click();
  expect((await place(page.getByText("暂无数据"))).middle).toBe(195);
});

test("the ring is drawn from the app's own files and follows a period from the calendar", async ({
  page,
  server,
}) => {
  const elsewhere: string[] = [];
  // Listens before the page opens, so that the first requests are recorded as well.
  page.on("request", (request) => {
    if (!request.url().startsWith(server.url)) elsewhere.push(request.url());
  });
  await open(page, server.url, "统计卡片");
  const part = (color: string) =>
    page.getByTitle("业绩组成图").contentFrame().locator(`path[fill="${color}"]`);
  await expect(part("#FFC760")).toBeVisible();

  await page
    .getByRole("button", { name: /^选择日期/ })
    .last()
    .click();
  const calendar = page.getByRole("dialog", { name: "选择起止日期" });
  await expect(calendar).toBeInViewport({ ratio: 1 });
  // Turned on its side with the calendar open: at a height of 390 the confirm button still has to
  // be wholly in view.
  await page.setViewportSize({ width: 844, height: 390 });
  await expect(calendar.getByRole("button", { name: "确定" })).toBeInViewport({ ratio: 1 });
  await calendar.getByRole("button", { name: "上周" }).click();
  await expect(calendar).toBeHidden();
  // The earlier period's colour has to go first, which shows that the ring was drawn anew.
  await expect(part("#FFC760")).toHaveCount(0);
  await expect(part("#FB4B77")).toBeVisible();
  expect(elsewhere).toEqual([]);
});

test("without the chart library the rest of the card works", async ({ page, server }) => {
  // Set before the page opens, as a route only catches later requests.
  await page.route(/chartPage/, (route) => route.abort());
  await open(page, server.url, "统计卡片");
  await expect(page.getByText("图表加载失败")).toBeVisible();
  await page.getByRole("tab", { name: "本周" }).last().click();
  await expect(page.getByRole("listitem").first()).toHaveText("软件4200100%");
});
