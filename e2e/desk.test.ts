/*
 * Checks the desk, a page that runs the app in an iframe and puts controls for the phone around
 * it. `tab` looks for buttons inside the frame and `control` for those outside, so a test presses
 * a control and then watches the app. Before each test the desk is opened and the app's first tab
 * awaited, which means that the app is already running and logged in. Logins are observed through
 * the server's list of requests.
 */
import type { Page } from "@playwright/test";
import type { WorkPhoneServer } from "../server/server";
import { PHONES } from "../server/world/sessions";
import { expect, test } from "./fixtures";
import { first } from "./samples";

test.use({ viewport: { width: 1440, height: 900 } });

const app = (page: Page) => page.frameLocator("iframe");
const tab = (page: Page, name: string) => app(page).getByRole("button", { name, exact: true });
const control = (page: Page, name: string) => page.getByRole("button", { name });
/**
 * Gives the phone number of each session check in order of arrival: the length shows that another
 * check came, the last entry whose phone it was for.
 */
const logins = ({ requests }: WorkPhoneServer) =>
  requests.filter(({ path }) => path.endsWith("/validateSession")).map((one) => one.query.phoneSn);

test.beforeEach(async ({ page, server }) => {
  await page.goto(`${server.url}/desk/`);
  await expect(tab(page, "待办")).toBeVisible();
});

test("the desk shows the app at a phone's size and opens the screens without a menu", async ({
  page,
  server,
}) => {
  expect(await page.locator("iframe").boundingBox()).toMatchObject({ width: 390, height: 844 });
  await expect(page.locator("iframe")).toBeInViewport({ ratio: 0.99 });
  for (const [name, shows] of [
    ["Workbench", "资产盘点"],
    ["Assistant", "AI 智能跟进"],
    ["Moments 朋友圈", "视频"],
    ["Recent calls", first(server.world.calls).phoneNumber],
  ] as const) {
    await control(page, name).click();
    await expect(app(page).getByText(shows).filter({ visible: true }).first()).toBeVisible();
  }
  // Back closes the calls alone. The screens opened before them still cover the tabs, so it takes
  // a restart to see these again.
  await control(page, "Back key").click();
  await expect(app(page).getByText(first(server.world.calls).phoneNumber).first()).toBeHidden();
  await expect(tab(page, "待办")).toBeHidden();
  await control(page, "Restart the app").click();
  await expect(tab(page, "待办")).toBeVisible();
  // The window is now lower than the phone's 844 pixels, so the desk has to fit the phone to it
  // for the tab to be wholly in view.
  await page.setViewportSize({ width: 1280, height: 640 });
  await expect(tab(page, "待办")).toBeInViewport({ ratio: 1 });
});

test("the app is left and entered again, by hand and by a push", async ({ page, server }) => {
  await control(page, "Leave the app").click();
  await expect(control(page, "Workbench")).toBeDisabled();
  // Counted after leaving and before the return, so that a higher number can only come from a
  // check made since.
  const before = logins(server).length;
  await control(page, "Come back").click();
  await expect.poll(() => logins(server).length).toBeGreaterThan(before);

  await page.getByLabel("Whose phone").selectOption(PHONES.seller);
  await expect.poll(() => logins(server).at(-1)).toBe(PHONES.seller);
  await expect(tab(page, "待办")).toBeVisible();
  await control(page, "Leave the app").click();
  // The push is pressed while the app is away and must bring it back by itself, then open the
  // post.
  await control(page, "Press a Moments push").click();
  await expect(page.getByText("in the background")).toBeHidden();
  await expect(app(page).getByText("东门档口返单到货")).toBeVisible();
});

test("each edition starts, and the choice outlives a reload", async ({ page }) => {
  const edition = page.getByLabel("Edition");
  await edition.selectOption("Demo");
  await expect(tab(page, "切换演示账号")).toBeVisible();
  await expect(page.getByLabel("Whose phone")).toBeDisabled();

  await edition.selectOption("Partner");
  // This edition waits at its login screen, and the controls that open screens stay disabled
  // there.
  await expect(tab(page, "登录")).toBeVisible();
  await expect(control(page, "Workbench")).toBeDisabled();

  await edition.selectOption("Partner test");
  await expect(tab(page, "Pelmar")).toBeVisible();
  await page.reload();
  await expect(tab(page, "Pelmar")).toBeVisible();
});
