import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "@playwright/test";
import { buildScript, visit } from "./phone/script";
import { allSamples } from "./samples";

// What breaks only on the phone would break unseen: the browser form has other platform files and
// another React Native.

// One after another, so that the script is built once.
test.describe.configure({ mode: "default", timeout: 90_000 });

let folder: string;
const script = () => join(folder, "phone.js");

test.beforeAll(async () => {
  test.setTimeout(240_000);
  folder = mkdtempSync(join(tmpdir(), "phone-script-"));
  await buildScript(script());
});

test.afterAll(() => rmSync(folder, { recursive: true, force: true }));

test("the phone form starts, shows each tab, and every screen loads and has a sample", async () => {
  expect(await visit(script())).toEqual([]);
});

for (const { feature, route } of allSamples()) {
  test(`${route} draws its data on the phone`, { tag: `@${feature}` }, async () => {
    expect(await visit(script(), route)).toEqual([]);
  });
}
