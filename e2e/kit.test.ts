/*
 * Tests of shared interface pieces: lists, overlays, tab bars and date pickers. Most open one
 * section of a gallery page by its name; the navigation bar test starts the app itself. They use
 * real mouse, touch, wheel and keyboard input and measure positions on the screen. Movement and
 * layout take time, so positions are polled or retried, not read once.
 */
import type { Locator, Page } from "@playwright/test";
import { expect, test } from "./fixtures";
import { button } from "./locators";

const open = (page: Page, url: string, section: string) =>
  page.goto(`${url}/?gallery=${encodeURIComponent(section)}`);

test("a list pulls to refresh with mouse and finger, and loads on to its end", async ({
  page,
  server,
}) => {
  await open(page, server.url, "列表");
  const first = page.getByText("客户 1", { exact: true });
  const refreshing = page.getByLabel("正在刷新");
  await expect(first).toBeVisible();
  await expect(refreshing).toBeHidden();

  await page.mouse.move(200, 200);
  await page.mouse.down();
  // Intermediate steps make this a drag of 220 pixels; without them the mouse would jump there in
  // a single move event.
  await page.mouse.move(200, 420, { steps: 10 });
  await page.mouse.up();
  await expect(refreshing).toBeVisible();
  await expect(first).toBeVisible();
  await expect(refreshing).toBeHidden();

  // Touch events are sent through Chromium's DevTools protocol, so a finger can be dragged step by
  // step. `touchEnd` must carry an empty list of points, hence the call without `y`.
  const finger = await page.context().newCDPSession(page);
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", y?: number) =>
    finger.send("Input.dispatchTouchEvent", {
      type,
      touchPoints: y === undefined ? [] : [{ x: 200, y }],
    });
  await touch("touchStart", 200);
  // Fifteen moves, from 210 to exactly 420.
  for (let y = 210; y <= 420; y += 15) await touch("touchMove", y);
  await touch("touchEnd");
  await expect(refreshing).toBeVisible();
  await expect(first).toBeVisible();

  // Each load makes the list longer, so one turn of the wheel doesn't reach the end. The short
  // timeout lets the block fail quickly and scroll again.
  await expect(async () => {
    await page.mouse.wheel(0, 2000);
    await expect(page.getByText("已加载全部数据")).toBeVisible({ timeout: 200 });
  }).toPass();
  await expect(page.getByText("客户 60", { exact: true })).toBeVisible();
});

test("a list of ten thousand rows keeps few of them in the page", async ({ page, server }) => {
  await open(page, server.url, "列表");
  await page.getByRole("tab", { name: "一万行" }).click();
  const rows = page.getByText(/^客户 \d+$/);
  await expect(rows.first()).toBeVisible();
  // Wheel events go to whatever lies under the pointer, so it must rest on the list.
  await page.mouse.move(200, 500);
  const counts: number[] = [];
  for (let at = 0; at < 15; at++) {
    await page.mouse.wheel(0, 2500);
    await page.waitForTimeout(50);
    // Rows are counted after every scroll, because the maximum on the way matters, not just the
    // number at rest.
    counts.push(await rows.count());
  }
  expect(Math.max(...counts)).toBeLessThan(60);
  await expect(page.getByText("客户 1", { exact: true })).toBeHidden();
});

test("what lies under an overlay is out of reach until the overlay has gone", async ({
  page,
  server,
}) => {
  await open(page, server.url, "浮层");
  await page.getByRole("button", { name: "底部面板" }).click();
  await expect(page.getByRole("dialog", { name: "切换账号" })).toBeVisible();
  await page.getByRole("button", { name: "再问一次" }).click();
  await expect(page.getByRole("alertdialog")).toBeVisible();
  // Role queries skip what is hidden from accessibility, so this list proves that the buttons of
  // the sheet and the page are out of reach too.
  await expect(page.getByRole("button")).toHaveText(["确定"]);

  // Escape is the phone's back key: the alert ignores it and needs an answer, the sheet closes.
  await page.keyboard.press("Escape");
  // This click fails if Escape has closed the alert.
  await page.getByRole("button", { name: "确定" }).click();
  await page.keyboard.press("Escape");
  await expect(page.getByRole("dialog")).toBeHidden();
  await expect(page.getByRole("button", { name: "底部面板" })).toBeVisible();
});

test("controls keep clear of the navigation bar, also in landscape", async ({ page, phone }) => {
  const farthest = async (control: Locator, edge: "bottom" | "right") => {
    const { x, y, width, height } = (await control.boundingBox()) as DOMRect;
    return edge === "bottom" ? y + height : x + width;
  };
  await phone.startApp();
  await button(page, "更多").click();
  const option = page.getByRole("dialog").getByRole("button").last();
  // One limit serves both positions: 844 is the height in portrait and the width in landscape, so
  // a control must end at 796 or before, at the bottom or at the right.
  const end = 844 - 48;
  await expect.poll(() => farthest(option, "bottom")).toBeLessThanOrEqual(end);
  await page.setViewportSize({ width: 844, height: 390 });
  await expect.poll(() => farthest(option, "right")).toBeLessThanOrEqual(end);
  // Closes the sheet, so that the button beneath it can be measured in landscape and again in
  // portrait.
  await page.keyboard.press("Escape");
  await expect.poll(() => farthest(button(page, "更多"), "right")).toBeLessThanOrEqual(end);
  await page.setViewportSize({ width: 390, height: 844 });
  await expect.poll(() => farthest(button(page, "更多"), "bottom")).toBeLessThanOrEqual(end);
});

test("the line under a tab stays with it when the phone is turned", async ({ page, server }) => {
  await open(page, server.url, "标签栏");
  const bar = page.getByRole("tablist").nth(1);
  const chosen = bar.getByRole("tab", { name: "审批" });
  const line = bar.locator("+ div");
  const middle = async (of: Locator) => {
    const { x, width } = (await of.boundingBox()) as DOMRect;
    // Rounding absorbs fractions of a pixel between the two centres.
    return Math.round(x + width / 2);
  };
  await chosen.click();
  for (const [width, height] of [
    [390, 844],
    [844, 390],
  ] as const) {
    await page.setViewportSize({ width, height });
    // Both centres are measured anew on each try, since the line may still be moving after the
    // turn.
    await expect(async () => expect(await middle(line)).toBe(await middle(chosen))).toPass();
  }
});

test.describe("on a phone in another time zone", () => {
  // New York's clocks skip from 02:00 to 03:00 on the day that is chosen here.
  test.use({ timezoneId: "America/New_York" });

  test("days and times are chosen in UTC+8, above a sheet that stays", async ({ page, server }) => {
    await open(page, server.url, "表单面板");
    const press = (name: string) => page.getByRole("button", { name }).click();
    // Exact names are needed among the wheel's options, while `press` matches part of a name, so a
    // button that also shows its date is found by its caption.
    const turnTo = (name: string) => page.getByRole("radio", { name, exact: true }).click();
    await press("稍后跟进");

    await press("实际联系时间");
    // 02:30 on this day doesn't exist in New York; calculating with local time would move it to
    // 03:30.
    await turnTo("02时");
    await press("确定");
    await expect(page.getByText("实际联系时间 2026-03-08 02:30")).toBeVisible();

    await press("下次跟进日期");
    // The year is turned and then cancelled, so the button pressed next must still show 2026.
    await turnTo("2027年");
    await press("取消");
    await press("下次跟进日期 2026-01-31");
    // From 31 January, February must give its last day, the 28th in 2026, and not run over into
    // March.
    await turnTo("02月");
    await press("确定");
    await expect(page.getByText("下次跟进日期 2026-02-28")).toBeVisible();
  });
});
