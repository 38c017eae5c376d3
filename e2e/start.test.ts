import { expect, test } from "./fixtures";

test("the app starts to the tabs", async ({ page, phone }) => {
  await phone.startApp();
  await expect(page.getByRole("button", { name: "待办" })).toBeVisible();
  await page.screenshot({ path: "/tmp/server/start.png" });
  console.log(await page.locator("body").innerText());
});
