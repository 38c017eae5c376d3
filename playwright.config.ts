import { defineConfig } from "@playwright/test";
import { launchOptions } from "./scripts/chromium.cjs";

// The journeys and the phone's script run in the browser's time zone, so that all agree on the day.
process.env.TZ = "Asia/Shanghai";

export default defineConfig({
  testDir: "e2e",
  testMatch: "*.test.ts",
  globalSetup: "./e2e/build.mjs",
  fullyParallel: true,
  workers: "50%",
  forbidOnly: Boolean(process.env.CI),
  reporter: "list",
  // The timeout only ends what hangs: a busy machine isn't a failure.
  timeout: 60_000,
  expect: { timeout: 10_000 },
  use: {
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    hasTouch: true,
    locale: "zh-CN",
    timezoneId: process.env.TZ,
    launchOptions: launchOptions(),
    screenshot: "only-on-failure",
    // Recording costs a quarter of a run: `--trace on` when a failure needs it.
    trace: "off",
  },
});
