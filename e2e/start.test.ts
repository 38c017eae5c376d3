/*
 * Starts the app in a browser and sends it to the background and back, while the tests change the
 * server's world or the phone's answers in between. A valid session leads to the tabs, a missing
 * one to the login guide. A change has to be made between `phone.leave` and `phone.comeBack`,
 * because the return is what makes the app notice it.
 */
import { deviceOf, endSession, renewSession } from "../server/world/sessions";
import { expect, test } from "./fixtures";

const PHONE = "WP2026A0001";
const VALIDATE = "/api/workphone/validateSession";

test("the app starts to its tabs", async ({ page, phone, server }) => {
  // Held before the start, so that the loading text stays until `release`; a quick answer could
  // remove it before the check.
  const slow = server.fault(VALIDATE, { hold: true });
  await phone.startApp();
  await expect(page.getByText("加载中...")).toBeVisible();
  slow.release();
  for (const name of ["待办", "数据", "客户"]) {
    const tab = page.getByRole("button", { name, exact: true });
    await tab.click();
    await expect(tab).toHaveCSS("background-color", "rgb(241, 243, 245)");
  }
  await page.getByRole("button", { name: "更多", exact: true }).click();
  await expect(page.getByRole("dialog")).toBeVisible();
});

test("without a session the guide opens, and the tabs after a login in the management app", async ({
  page,
  phone,
  server,
}) => {
  endSession(server.world, PHONE);
  await phone.startApp();
  await expect(page.getByText("请在客户工作机管理端登录")).toBeVisible();
  expect(await phone.calls("ManagementAppLauncher", "open")).toHaveLength(1);

  await phone.leave();
  await phone.comeBack();
  // One call from the start and one from the return. The guide is visible already, so without this
  // wait the next check could pass before the return had any effect.
  await expect.poll(() => server.requests.filter(({ path }) => path === VALIDATE)).toHaveLength(2);
  await expect(page.getByText("请在客户工作机管理端登录")).toBeVisible();

  await phone.leave();
  renewSession(server.world, PHONE);
  await phone.comeBack();
  await expect(page.getByRole("button", { name: "待办", exact: true })).toBeVisible();
  // Still the one launch from the start: neither return opened the management app again.
  expect(await phone.calls("ManagementAppLauncher", "open")).toHaveLength(1);
});

test("a phone that gives its serial number late gets to the tabs on the next return", async ({
  page,
  phone,
}) => {
  await phone.startApp({
    phone: (workPhone) => workPhone.answer("SNModule", "getSN", new Error("not ready")),
  });
  await expect(page.getByText("请在客户工作机管理端登录")).toBeVisible();
  // Changed in the running page without a reload, so only the return can pick up the serial
  // number.
  await page.evaluate((sn) => window.workPhone.answer("SNModule", "getSN", sn), PHONE);
  await phone.leave();
  await phone.comeBack();
  await expect(page.getByRole("button", { name: "待办", exact: true })).toBeVisible();
});

test("changed capabilities keep the open screen, another session restarts the app at the tabs", async ({
  page,
  phone,
  server,
}) => {
  const stored = () => page.evaluate(() => localStorage.getItem("lastloginuser") ?? "");
  await phone.startApp();
  await expect(page.getByRole("button", { name: "待办", exact: true })).toBeVisible();
  await phone.openRoute("MetricDetailScreen", { metricType: "NEW_FRIENDS" });
  const back = page.getByRole("button", { name: "返回" });
  await expect(back).toBeVisible();

  await phone.leave();
  deviceOf(server.world, PHONE).capabilities = ["CUSTOMER"];
  await phone.comeBack();
  // The stored login shows that the return has been processed. The back button is visible before
  // it too, so checking that first would prove nothing.
  await expect.poll(stored).not.toContain("ARREARS");
  await expect(back).toBeVisible();

  await phone.leave();
  const { id } = renewSession(server.world, PHONE);
  await phone.comeBack();
  await expect.poll(stored).toContain(id);
  await expect(back).toBeHidden();
  await expect(page.getByRole("button", { name: "待办", exact: true })).toBeVisible();
});
