/*
 * Tests the update from the comparison of versions to the installer. `service` builds the service
 * with fake steps, and the tests press its dialogs' buttons and end its downloads themselves. The
 * later tests put the real `packageInstaller` to work against a simulated phone, first without the
 * phone's own module and then with it.
 */
import { beforeEach, describe, expect, it, onTestFinished, vi } from "vitest";
import { deviceInfo } from "@/core/platform/device";
import { workPhone } from "@/core/platform/workPhone.web";
import { AppUpdateSvc } from "./AppUpdateSvc";
import { isNewerVersion } from "./isNewerVersion";
import { packageInstaller } from "./packageInstaller";

// Parts are compared as numbers: 9 is less than 10, though as text "9" would come later.
// Unreadable parts count as 0, so "x.9" loses to "1" at its first part.
it.each([
  ["2.9.9", "2.10.0", false],
  ["2.9.1", "2.9", true],
  ["1.2.0", "1.2", false],
  ["1.2.3beta", "1.2.2", true],
  ["", "1.0.0", false],
  ["x.9", "1", false],
])("%s is newer than %s: %s", (offered, installed, isNewer) => {
  expect(isNewerVersion(offered, installed)).toBe(isNewer);
});

type Button = { text?: string; onPress?: () => unknown };

/**
 * `change` overrides fields of the server's answer, which by default offers 1.0.1 on the right
 * channel.
 */
function service(change: object = {}) {
  const newest = { upgradeChannel: "app", versionName: "1.0.1", downloadUrl: "https://a/x.apk" };
  const data = { ...newest, ...change };
  const asked: { title: string; buttons: Button[]; close?: () => void }[] = [];
  // A fake download stays open until the test calls `end`, so the state in between can be
  // examined.
  const downloads: { end(status: number): void; report(received: number, total: number): void }[] =
    [];
  const steps = {
    checkUpdate: vi.fn(async () => ({ code: 0, msg: "", data })),
    download: vi.fn(
      ({ onProgress }: { onProgress?: (received: number, total: number) => void }) =>
        new Promise((resolve) => {
          const report = (received: number, total: number) => onProgress?.(received, total);
          downloads.push({ end: (status) => resolve({ status, headers: {} }), report });
        }),
    ),
    install: vi.fn(async () => {}),
    packageInstaller: (): unknown => steps.install,
    openUrl: vi.fn(async () => {}),
    // Records the dialog and answers nothing; the test does that through `press` or `close`.
    ask: (title: string, _message?: string, buttons: Button[] = [], options?: object) =>
      void asked.push({
        title,
        buttons,
        close: (options as { onDismiss?: () => void })?.onDismiss,
      }),
  };
  const popup = { show: vi.fn(), dismiss: vi.fn() };
  const onProgress = vi.fn();
  const svc = new AppUpdateSvc(popup, onProgress, steps as never);
  const check = () => svc.checkIfNeedUpdateAppInfo();
  // Presses a button of the latest dialog and returns what its handler returns, so a test can
  // await the whole update.
  const press = (text: string) =>
    asked
      .at(-1)
      ?.buttons.find((one) => one.text === text)
      ?.onPress?.();
  return { svc, steps, popup, onProgress, asked, downloads, check, press };
}

describe("a check", () => {
  it("offers a newer package, and nothing else while the offer or its download runs", async () => {
    const { svc, steps, asked, downloads, check, press } = service();
    // Both checks ask the server before either has an offer. The first to resume makes one, and
    // the second then finds the service busy.
    expect(await Promise.all([check(), check()])).toEqual([true, false]);
    expect(asked[0]?.buttons.map(({ text }) => text)).toEqual(["暂不更新", "立即更新"]);
    expect(await check()).toBe(false);
    press("暂不更新");
    expect(await check()).toBe(true);
    const running = press("立即更新");
    // Ignored, because a download is running: the count below stays at 1.
    await svc.updateApp("https://a/other.apk");
    expect([await check(), steps.download.mock.calls.length]).toEqual([false, 1]);
    downloads[0]?.end(200);
    await running;
    // The flag is free again after the install, and the fake server still offers 1.0.1.
    expect([steps.install.mock.calls.length, await check()]).toEqual([1, true]);
    // Closing the dialog without pressing a button also frees the service.
    asked.at(-1)?.close?.();
    expect(await check()).toBe(true);
  });

  it.each([
    ["of another channel", { upgradeChannel: "store" }],
    ["without an address", { downloadUrl: "" }],
    ["of the installed version", { versionName: "1.0.0" }],
    ["whose version can't be read", { versionName: { major: 2 } }],
  ])("offers no package %s", async (_what, change) => {
    expect(await service(change).check()).toBe(false);
  });

  it("can force the update, and copes with a server that fails", async () => {
    const { steps, asked, check } = service({ forceUpgrade: 1 });
    // Fails the first request only, so the second check shows that a failure blocks nothing.
    steps.checkUpdate.mockRejectedValueOnce(new Error("网络未连接"));
    expect([await check(), await check()]).toEqual([false, true]);
    expect(asked[0]?.buttons.map(({ text }) => text)).toEqual(["立即更新"]);
  });
});

describe("an update", () => {
  it("reports whole percents; an error page isn't installed as a package", async () => {
    const { svc, steps, popup, onProgress, asked, downloads, press } = service();
    // Not awaited, as it ends only with the download. Everything up to the download's start runs
    // synchronously, so `downloads[0]` exists on the next line.
    const running = svc.updateApp("https://a/x.apk");
    // A total of 0 must report nothing; only the 66 of the next report arrives.
    downloads[0]?.report(5, 0);
    downloads[0]?.report(2, 3);
    expect([popup.show.mock.calls.length, onProgress.mock.calls]).toEqual([1, [[66]]]);
    downloads[0]?.end(404);
    await running;
    expect([popup.dismiss.mock.calls.length, steps.install.mock.calls.length]).toEqual([1, 0]);
    expect(asked[0]?.title).toBe("下载失败");
    press("前往下载");
    expect(steps.openUrl).toHaveBeenCalledWith("https://a/x.apk");
  });

  it("is left to the system where the app can't install packages", async () => {
    const { svc, steps } = service();
    // Works after the service was built, since it looks the function up on this same object at
    // each run.
    steps.packageInstaller = () => undefined;
    await svc.updateApp("https://a/x.apk");
    expect([steps.openUrl.mock.calls, steps.download.mock.calls]).toEqual([
      [["https://a/x.apk"]],
      [],
    ]);
  });
});

// Only Android with an address that begins with https downloads by itself. The second row has
// https merely in its query, which the pattern, anchored to the start, doesn't accept.
it.each([
  ["android", "https://a/x.apk", true],
  ["android", "http://a/x.apk?from=https://a", false],
  ["android", "market://details?id=a", false],
  ["ios", "https://a/x.apk", false],
])("without the phone's module, %s downloads %s itself: %s", async (os, url, downloads) => {
  const device = deviceInfo();
  workPhone.answer("Device", "info", { ...device, os });
  // Puts the device back, as the simulated phone is shared by all the tests here.
  onTestFinished(() => workPhone.answer("Device", "info", device));
  // Drops the calls recorded so far, so that only this row's installs are counted.
  workPhone.calls.length = 0;
  const { svc, steps, popup } = service();
  // Replaces the fake with the real choice of installer, which is what this test is about.
  Object.assign(steps, { packageInstaller });
  steps.download.mockResolvedValue({ status: 200, headers: {} });
  await svc.updateApp(url);
  const installed = workPhone.calls.filter(({ method }) => method === "installPackage");
  expect(installed.map(({ args }) => args)).toEqual(downloads ? [["/cache/update.apk"]] : []);
  expect(popup.show).toHaveBeenCalledTimes(downloads ? 1 : 0);
  expect(steps.openUrl.mock.calls).toEqual(downloads ? [] : [[url]]);
});

describe("the installer", () => {
  const own = { name: "com.app", signer: "S" };
  // Read anew at each `identify` call, so assigning to it changes which package the phone sees.
  let offered = own;
  const install = vi.fn();
  beforeEach(() => {
    workPhone.answer("PackageInstaller", "identifyApp", own);
    workPhone.answer("PackageInstaller", "identify", () => offered);
    workPhone.answer("PackageInstaller", "install", install);
    // Vitest runs a function returned from `beforeEach` after the test, which takes the module
    // away again.
    return () => workPhone.remove("PackageInstaller");
  });

  it("gets only packages of this app with its signer", async () => {
    // The loop assigns to the outer `offered`: first another name, then another signer. Either
    // difference alone must be refused.
    for (offered of [
      { ...own, name: "com.other" },
      { ...own, signer: "T" },
    ]) {
      // Plain http is enough here, because the phone's own module checks the package itself.
      await expect(packageInstaller("http://a/x.apk")?.("/a.apk")).rejects.toThrow("another app");
    }
    expect(install).not.toHaveBeenCalled();
    offered = own;
    await packageInstaller("http://a/x.apk")?.("/a.apk");
    expect(install).toHaveBeenCalledWith("/a.apk");
    const asked = workPhone.calls.filter(({ method }) => method === "identify");
    // Two refused packages and one accepted make three; each was identified by its path before any
    // install.
    expect(asked.map(({ args }) => args)).toEqual(Array(3).fill(["/a.apk"]));
  });
});
