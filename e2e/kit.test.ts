import type { Page } from "@playwright/test";
import { expect, test } from "./fixtures";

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
  await page.mouse.move(200, 420, { steps: 10 });
  await page.mouse.up();
  await expect(refreshing).toBeVisible();
  await expect(first).toBeVisible();
  await expect(refreshing).toBeHidden();

  const finger = await page.context().newCDPSession(page);
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", y?: number) =>
    finger.send("Input.dispatchTouchEvent", {
      type,
      touchPoints: y === undefined ? [] : [{ x: 200, y }],
    });
  await touch("touchStart", 200);
  for (let y = 210; y <= 420; y += 15) await touch("touchMove", y);
  await touch("touchEnd");
  await expect(refreshing).toBeVisible();
  await expect(first).toBeVisible();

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
  await page.mouse.move(200, 500);
  const counts: number[] = [];
  for (let at = 0; at < 15; at++) {
    await page.mouse.wheel(0, 2500);
    await page.waitForTimeout(50);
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
  await expect(page.getByRole("button")).toHaveText(["确定"]);

  // Escape is the phone's back button: the alert wants an answer, the sheet gives way.
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "确定" }).click();
  await page.keyboard.press("Escape");
  await expect(page.getByRole("dialog")).toBeHidden();
  await expect(page.getByRole("button", { name: "底部面板" })).toBeVisible();
});
