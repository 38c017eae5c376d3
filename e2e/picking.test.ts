/*
 * Drives the pickers and the filter panel in a browser, first in the gallery page and then in two
 * screens of the app. The gallery tests need no login or route: they open a form, use it as a
 * person would, and read the outcome from the text that the page prints. The last tests make the
 * server refuse one method, and lift that before they press retry.
 */
import type { Page } from "@playwright/test";
import { expect, test } from "./fixtures";

const open = (page: Page, url: string) =>
  page.goto(`${url}/?gallery=${encodeURIComponent("选择与表单")}`);

test("among 2,000 staff a letter jumps to its section, a search filters, and choices outlive both", async ({
  page,
  server,
}) => {
  await open(page, server.url);
  await page.getByRole("button", { name: "抄送人员" }).click();
  // Exact, because "A" would otherwise match any heading that contains the letter.
  const letter = (name: string) => page.getByRole("heading", { name, exact: true });
  const person = (name: string) => page.getByRole("checkbox", { name, exact: true });
  await expect(letter("A")).toBeInViewport();

  await page.getByRole("button", { name: "W", exact: true }).click();
  await expect(letter("W")).toBeInViewport();
  await page.getByPlaceholder("请输入抄送人员名称").fill("王");
  // Typing alone doesn't filter: this name lacks 王, yet it stays until Enter.
  await expect(person("魏艳伟")).toBeVisible();
  await page.keyboard.press("Enter");
  await expect(person("魏艳伟")).toBeHidden();
  await expect(letter("W")).toBeInViewport();
  await person("王秀伟").click();

  await page.getByRole("button", { name: "清除" }).click();
  // Clearing the search returns the list to its top, not to the section it was in.
  await expect(letter("A")).toBeInViewport();
  await page.getByRole("button", { name: "确定" }).click();
  // The choice was made in the filtered list, and must still count after the search has been
  // cleared.
  await expect(page.getByText("staff：2 人")).toBeVisible();
});

test("the filter panel keeps its scroll position, and a wheel chooses the row that it shows", async ({
  page,
  server,
}) => {
  // A small window, so that the panel has to scroll to reach the later fields.
  await page.setViewportSize({ width: 360, height: 640 });
  await open(page, server.url);
  await page.getByRole("button", { name: "高级筛选" }).click();
  await expect(page.getByRole("button", { name: "重置" })).toBeVisible();
  const name = page.getByRole("textbox", { name: "客户名称" });
  await name.scrollIntoViewIfNeeded();
  await page.getByRole("button", { name: "业务员" }).click();
  await expect(page.getByRole("radio", { name: "0号前台" })).toBeVisible();
  // Closes just the picker: the panel's own button is pressed again right after.
  await page.keyboard.press("Escape");
  await expect(page.getByRole("radio", { name: "0号前台" })).toBeHidden();
  await page.getByRole("button", { name: "业务员" }).click();
  await page.getByRole("radio", { name: "0号前台" }).click();
  await expect(page.getByRole("button", { name: "业务员 0号前台" })).toBeInViewport();
  await expect(name).toBeInViewport();

  await page.getByRole("button", { name: "开始日期" }).click();
  const year = page.getByRole("radiogroup", { name: "年" });
  const shown = await year.getByRole("radio", { checked: true }).textContent();
  await year.hover();
  await page.mouse.wheel(0, -80);
  // A wheel turn of 80 pixels upwards is expected to pass two rows: from 2026年, `parseInt` reads
  // 2026 and the result is 2024年.
  const before = `${Number.parseInt(shown ?? "", 10) - 2}年`;
  await expect(year.getByRole("radio", { name: before })).toBeChecked();
  await page.setViewportSize({ width: 640, height: 360 });
  // The whole heading must fit after the window was turned on its side.
  await expect(page.getByRole("heading", { name: "开始日期" })).toBeInViewport({ ratio: 1 });
  // The first press confirms the date, the second the panel.
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByRole("button", { name: "确定" }).click();
  await expect(page.getByText(`"start":"${Number.parseInt(before, 10)}-`)).toBeVisible();
});

for (const [route, method] of [
  ["DepartmentScreen", "tq-brivo-dep-getDepTree"],
  ["SearchListView", "tq-brivo-staff-getAllStaffList"],
] as const) {
  test(`${route} loads again after a failure`, async ({ page, phone, server }) => {
    await phone.startApp();
    await expect(page.getByRole("button", { name: "待办", exact: true })).toBeVisible();
    const refusal = server.fault(method, {
      envelope: { code: -1, msg: "系统繁忙" },
      lasting: true,
    });
    await page.evaluate((name) => {
      // Built inside the page, since a function can't be passed as an argument of `evaluate`.
      const item = { title: "员工", fromType: 1 };
      window.workPhone.open(name, { item, itemKey: "staff", onPressOneItem() {} });
    }, route);
    await expect(page.getByText("页面出错了！")).toBeVisible();
    // Must precede the retry, as the fault lasts until it is ended.
    refusal.end();
    await page.getByRole("button", { name: "重试" }).click();
    // The pattern covers both screens, and `first` is needed because several buttons may match.
    await expect(page.getByRole("button", { name: /选择本部门|陈志强/ }).first()).toBeVisible();
  });
}
