import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "@playwright/test";
import { buildScript, visit } from "./phone/script";
import { allSamples } from "./samples";

// What breaks only on the phone would break unseen: the browser form has other platform files and
// another React Native.

// One after another, so that each script is built once.
test.describe.configure({ mode: "default", timeout: 90_000 });

let folder: string;
const scripts = new Map<string, string>();

/** The script of an edition, built when it is first needed. */
async function script(settings: object = {}): Promise<string> {
  const edition = JSON.stringify(settings);
  const file = scripts.get(edition) ?? join(folder, `phone-${scripts.size}.js`);
  if (!scripts.has(edition)) {
    test.setTimeout(330_000);
    await buildScript(file, settings);
    scripts.set(edition, file);
  }
  return file;
}

test.beforeAll(() => {
  folder = mkdtempSync(join(tmpdir(), "phone-script-"));
});

test.afterAll(() => rmSync(folder, { recursive: true, force: true }));

test("the phone form starts, shows each tab, and every screen loads and has a sample", async () => {
  expect(await visit(await script())).toEqual([]);
});

test("the partner build starts to its login", { tag: "@pelmar" }, async () => {
  const settings = { PELMAR_TEST_BUILD: true, PELMAR_PARTNER_BUILD: true };
  expect(await visit(await script(settings), "PartnerLogin")).toEqual([]);
});

for (const { feature, route, settings } of allSamples()) {
  test(`${route} draws its data on the phone`, { tag: `@${feature}` }, async () => {
    expect(await visit(await script(settings), route)).toEqual([]);
  });
}
