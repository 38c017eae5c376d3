/*
 * Starts the app while the server fails, stays silent or has to be replaced, and checks that the
 * home screen still appears. The faults all sit on the session check made at the start, and the
 * recorded requests tell how it was repeated.
 */
import { launchOptions } from "../scripts/chromium.cjs";
import { startServer } from "../server/server";
import { expect, test } from "./fixtures";

const VALIDATE = "/api/workphone/validateSession";

// A phone has no same-origin policy.
test.use({ launchOptions: launchOptions("--disable-web-security") });

for (const [name, fault] of [
  ["errors of the server", { status: 502 }],
  ["cut connections", { cut: "before" }],
  ["answers that never arrive", { cut: "after" }],
] as const) {
  test(`the app starts in spite of ${name}`, async ({ page, phone, server }) => {
    // A fault without lasting is used up by one request. Three of them fail three checks, and the
    // fourth gets through.
    for (let times = 0; times < 3; times += 1) server.fault(VALIDATE, fault);
    await phone.startApp();
    await expect(page.getByRole("button", { name: "待办", exact: true })).toBeVisible();
    expect(server.requests.filter(({ path }) => path === VALIDATE)).toHaveLength(4);
  });
}

test("a silent server is asked again after half a minute", async ({ page, phone, server }) => {
  // The clock must be replaced before the app starts its timers.
  await page.clock.install();
  const silence = server.fault(VALIDATE, { hold: true });
  await phone.startApp();
  // Time may pass only once the request is waiting.
  await expect.poll(() => silence.hits).toBe(1);
  await page.clock.runFor(30_000);
  await expect(page.getByRole("button", { name: "待办", exact: true })).toBeVisible();
});

test("the app goes on with another server when the first fails", async ({
  page,
  phone,
  server,
}) => {
  const second = await startServer();
  server.fault(VALIDATE, { status: 500, lasting: true });
  await phone.startApp({ settings: { fastServerUrls: [`${second.url}/workphone/`] } });
  await expect(page.getByRole("button", { name: "待办", exact: true })).toBeVisible();
  expect(second.requests.map(({ path }) => path)).toContain(VALIDATE);
  await second.close();
});
