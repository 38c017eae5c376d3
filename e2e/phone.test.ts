import { execFile } from "node:child_process";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { promisify } from "node:util";
import { expect, test } from "./fixtures";

const run = promisify(execFile);
const program = (name: string) => resolve("node_modules/.bin", name);

/** Written into the phone's script where the address of the test's server belongs. */
const SERVER = "http://phone.test";
const folder = mkdtempSync(join(tmpdir(), "phone-script-"));
const script = join(folder, "phone.js");

test.beforeAll(async () => {
  test.setTimeout(120_000);
  const settings = JSON.stringify({ serverOrigin: SERVER });
  const env = { ...process.env, EXPO_OFFLINE: "1", EXPO_PUBLIC_BUILD_SETTINGS: settings };
  const options = ["--platform", "android", "--dev", "true", "--bundle-output", script];
  const entry = ["--entry-file", "e2e/phone/entry.ts"];
  await run(program("expo"), ["export:embed", ...options, ...entry], { env });
});

test.afterAll(() => rmSync(folder, { recursive: true, force: true }));

// What breaks only on the phone would break unseen: the browser form has other platform files and
// another React Native.
test("the phone form starts to its tabs and opens every route", async ({ server }) => {
  test.setTimeout(90_000);
  // In a process of its own, which can be ended even when a screen never comes to rest.
  const { stdout } = await run(
    program("tsx"),
    ["e2e/phone/openRoutes.mts", script, SERVER, server.url],
    { timeout: 60_000, killSignal: "SIGKILL" },
  );
  const { opened, complaints } = JSON.parse(stdout);
  expect(complaints).toEqual([]);
  expect(opened).toBeGreaterThan(50);
});
