/*
 * Runs the demo edition in a browser against a server that belongs to the test, and checks how its
 * user logs in and changes account. The tests start the app with the shared `demo` settings, act
 * on the page, and compare what it shows with the staff in the server's world. Failures come from
 * `server.fault`, set just before the action that meets them. Without `lasting` such a fault
 * answers one request, so pressing the same button again reaches the real handler.
 */
import { CAPTCHA, PASSWORD } from "../server/handlers/logins";
import { expect, test } from "./fixtures";

const demo = { settings: { PRODUCT_ENVIRONMENT: "demo" } };

test("the demo logs in by itself and changes its account from the hidden button", async ({
  page,
  phone,
  server,
}) => {
  // The expected accounts are the first two staff members who own a device, in the order of the
  // world's list. The automatic login must take the first of them.
  const [first, second] = server.world.staff.filter(({ staffId }) =>
    server.world.devices.some((device) => device.staffId === staffId),
  );
  // Reads the storage anew on each call, so it tells who is logged in at that moment. With nothing
  // stored it gives an empty object, which fails the match instead of throwing.
  const user = () => page.evaluate(() => JSON.parse(localStorage.getItem("lastloginuser") ?? "{}"));
  await phone.startApp(demo);
  await expect(page.getByRole("button", { name: "待办", exact: true })).toBeVisible();
  expect(await user()).toMatchObject({ staffName: first?.name });

  // The hidden button takes no press from a screen's own buttons.
  await phone.openRoute("FormalListScreen");
  await page.getByRole("button", { name: "搜索", exact: true }).click();
  await expect(page.getByText("搜索历史")).toBeVisible();

  const hotspot = page.getByRole("button", { name: "切换演示账号" });
  await hotspot.click();
  await expect(page.getByRole("dialog")).toBeHidden();
  await page.setViewportSize({ width: 844, height: 390 });
  // The left edge has to settle at 782 in the 844 wide window. The check polls because the button
  // moves after the resize, and the long press below needs it at rest.
  await expect.poll(async () => (await hotspot.boundingBox())?.x).toBe(844 - 48 - 14);
  // Holding for 700 ms opens the accounts, where the plain click above had to open no dialog.
  await hotspot.click({ delay: 700 });
  const account = page.getByRole("button", { name: second?.name });

  server.fault("/api/workphone/demoLogin", { envelope: { code: -1, msg: "演示账号已停用" } });
  await account.click();
  await expect(page.getByText("演示账号已停用")).toBeVisible();
  // A refused switch must leave the stored user as it was.
  expect(await user()).toMatchObject({ staffName: first?.name });

  await account.click();
  await expect(page.getByText(`已切换到 ${second?.name}`)).toBeVisible();
  await expect(account).toBeHidden();
  expect(await user()).toMatchObject({ staffName: second?.name });
});

test("the demo's login screen takes an SMS code, or a staff code with a password", async ({
  page,
  phone,
  server,
}) => {
  const staff = server.world.staff[1];
  const login = page.getByRole("button", { name: "登录", exact: true });
  const tabs = page.getByRole("button", { name: "待办", exact: true });
  await phone.startApp(demo);
  await expect(tabs).toBeVisible();

  await phone.openRoute("LoginScreen");
  await page.getByPlaceholder("请输入手机号").fill(staff?.mobile ?? "");
  // The delay keeps the first request unanswered while the second press of the double click
  // arrives, so one hit proves that a waiting button sends nothing more.
  const captchas = server.fault("/api/workphone/sendCaptcha", { delay: 300, lasting: true });
  await page.getByRole("button", { name: "获取验证码" }).dblclick();
  const code = page.getByPlaceholder("请输入验证码");
  await expect(code).toBeFocused();
  expect(captchas.hits).toBe(1);
  await code.fill("000000");
  await login.click();
  await expect(page.getByRole("alert")).toHaveText("验证码错误");
  await code.fill(CAPTCHA);
  await login.click();
  await expect(tabs).toBeVisible();

  await phone.openRoute("LoginScreen");
  await page.getByRole("tab", { name: "账号密码登录" }).click();
  await page.getByPlaceholder("请输入工号").fill(staff?.staffCode ?? "");
  await page.getByPlaceholder("请输入密码").fill(PASSWORD);
  // A refusal without a message gets the screen's own text. A success that carries a session id
  // and nothing else must count as a failure too, not as a login.
  for (const [envelope, message] of [
    [{ code: -1 }, "工号或密码错误"],
    [{ code: 0, data: { sessionId: "s-1" } }, "操作失败，请重试"],
  ] as const) {
    server.fault("/api/workphone/staffLogin", { envelope });
    await login.click();
    await expect(page.getByRole("alert")).toHaveText(message);
  }
  await login.click();
  await expect(tabs).toBeVisible();

  await phone.openRoute("LoginScreen");
  // No tab is pressed this time: the screen must come back with the staff code field, filled from
  // the last login.
  await expect(page.getByPlaceholder("请输入工号")).toHaveValue(staff?.staffCode ?? "");
});

test("a demo without its configuration says so", async ({ page, phone, server }) => {
  server.fault("tq-oa-workphone-demoConfig", { status: 500, lasting: true });
  await phone.startApp(demo);
  await expect(page.getByText("演示配置获取失败")).toBeVisible();
  await page.getByRole("button", { name: "确定" }).click();
  // Closing the message leaves the app on its loading screen, since it has no configuration to go
  // on with.
  await expect(page.getByText("加载中...")).toBeVisible();
});
