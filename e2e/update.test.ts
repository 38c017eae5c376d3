/*
 * Publishes a newer app version on the simulated server and follows the update prompt to its
 * possible ends: the browser, an installation, or a manual download after a failure. `publish` has
 * to run before the app starts, and `canInstall` goes in with the start, so that the package
 * checks have their answers in time.
 */
import { storeDocument } from "../server/world/documents";
import type { World } from "../server/world/world";
import type { SimulatedPhone } from "../src/core/platform/workPhone.web";
import { expect, test } from "./fixtures";

const VERSION = "/api/workphone/versionInfo";

/**
 * Returns the download address so that a test can compare it with what was opened, or set a fault
 * on its path. With `forceUpgrade` 1 the prompt has no button to postpone the update.
 */
function publish(world: World, forceUpgrade = 0): string {
  const data = Buffer.alloc(3_000_000, 1);
  const id = storeDocument(world, { name: "app.apk", type: "application/octet-stream", data });
  const downloadUrl = `${world.origin}/doc/stream/${id}`;
  Object.assign(world.version, { versionName: "1.0.10", downloadUrl, forceUpgrade });
  return downloadUrl;
}

/**
 * Both identifications give the same name and signer, so the downloaded package matches the
 * installed app.
 */
const canInstall = (phone: SimulatedPhone) => {
  phone.answer("PackageInstaller", "identifyApp", { name: "app", signer: "us" });
  phone.answer("PackageInstaller", "identify", { name: "app", signer: "us" });
  phone.answer("PackageInstaller", "install", true);
};

test("a plain http address is left to the browser where the phone can't check packages", async ({
  page,
  phone,
  server,
}) => {
  const address = publish(server.world);
  await phone.startApp();
  await page.getByRole("button", { name: "暂不更新" }).click();
  // Postponing lasts only until the app returns to the foreground, when the prompt is offered
  // again.
  await phone.leave();
  await phone.comeBack();
  await page.getByRole("button", { name: "立即更新" }).click();
  await expect
    .poll(async () => (await phone.calls("System", "openUrl")).map(({ args }) => args))
    .toEqual([[address]]);
});

test("a package is downloaded once, whatever happens meanwhile, and then installed", async ({
  page,
  phone,
  server,
}) => {
  const address = publish(server.world, 1);
  // Faults are set by path, so the origin is cut off. The hold keeps progress at 0% during the
  // interruptions.
  const slow = server.fault(new URL(address).pathname, { hold: true });
  await phone.startApp({ phone: canInstall });
  await expect(page.getByRole("button", { name: "暂不更新" })).toHaveCount(0);
  await page.getByRole("button", { name: "立即更新" }).click();
  const progress = page.getByRole("progressbar", { name: "正在下载最新安装包" });
  await expect(progress).toHaveText("正在下载最新安装包... 0%");

  await phone.leave();
  await phone.comeBack();
  await page.getByRole("button", { name: "数据" }).click();
  await expect(page.getByRole("alertdialog")).toHaveCount(0);
  slow.release();
  await expect.poll(() => phone.calls("PackageInstaller", "install")).toHaveLength(1);
  await expect(progress).toHaveCount(0);
  // Leaving, returning and changing tabs led to no second download and no second version request.
  expect([slow.hits, server.requests.filter(({ path }) => path === VERSION).length]).toEqual([
    1, 1,
  ]);
});

test("a download that breaks off can be fetched by hand", async ({ page, phone, server }) => {
  const address = publish(server.world);
  // Lasting, so that another attempt by the app would fail as well.
  server.fault(new URL(address).pathname, { cut: "before", lasting: true });
  await phone.startApp({ phone: canInstall });
  await page.getByRole("button", { name: "立即更新" }).click();
  await expect(page.getByText("请手动下载并安装最新包")).toBeVisible();
  await page.getByRole("button", { name: "前往下载" }).click();
  await expect.poll(() => phone.calls("System", "openUrl")).toHaveLength(1);
  expect(await phone.calls("PackageInstaller", "install")).toEqual([]);
});
