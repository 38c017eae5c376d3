/*
 * Builds the phone's script and visits it on the fake phone, where a test passes if the visit
 * returns no complaints. Builds are slow, so workers share them through a folder for each set of
 * settings. The tests differ in the settings they build with and in the visit they name.
 */
import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "@playwright/test";
import { buildScript, visit } from "./phone/script";
import { allSamples } from "./samples";

// Finds what breaks only on the phone: the browser form has other platform files and another React
// Native.

const BUILD_TIME = 300_000;
// A test may have to wait for a whole build before its own visit, which gets the remaining 90
// seconds.
test.describe.configure({ timeout: BUILD_TIME + 90_000 });

/** The script of an edition. The first worker that needs it builds it, and the others wait. */
async function script(settings: object = {}): Promise<string> {
  // The name depends on the order of the keys too: the same settings written in another order are
  // built again.
  const edition = createHash("sha256").update(JSON.stringify(settings)).digest("hex").slice(0, 8);
  // Playwright empties this folder before each run.
  const folder = join(test.info().project.outputDir, `phone-${edition}`);
  const [draft, file, failure] = ["draft.js", "phone.js", "failure.txt"].map((name) =>
    join(folder, name),
  ) as [string, string, string];
  // With `recursive`, `mkdirSync` returns a path only if it created something, so of several
  // workers exactly one becomes the builder.
  const isFirst = mkdirSync(folder, { recursive: true }) !== undefined;
  if (isFirst) {
    // The others wait for the final name, so the script is renamed to it only when complete. A
    // failure is written down as well, or they would wait until the time runs out.
    await buildScript(draft, settings).then(
      () => renameSync(draft, file),
      (error) => writeFileSync(failure, String(error)),
    );
  }
  await expect.poll(() => [file, failure].some(existsSync), { timeout: BUILD_TIME }).toBe(true);
  if (!existsSync(file)) throw new Error(readFileSync(failure, "utf8"));
  return file;
}

test("the phone form starts, shows each tab, and every screen loads and has a sample", async () => {
  expect(await visit(await script())).toEqual([]);
});

test("no feature's code runs before the tabs show", async () => {
  expect(await visit(await script(), "StartUp")).toEqual([]);
});

test("the phone's script contains neither the sample bot's address nor its token", async () => {
  // Taking the match rather than the script keeps a failure's message short: it shows the text
  // that was found.
  expect(/\/aibot|["`]sample_/.exec(readFileSync(await script(), "utf8"))?.[0]).toBeUndefined();
});

test("a tapped push starts the app and opens its material", {
  tag: "@moments",
}, async () => {
  expect(await visit(await script(), "PressedPush")).toEqual([]);
});

test("a task can be completed on the phone", { tag: "@tasks" }, async () => {
  expect(await visit(await script(), "CompletedTask")).toEqual([]);
});

test("the demo logs in by itself and shows each tab", { tag: "@demo" }, async () => {
  expect(await visit(await script({ PRODUCT_ENVIRONMENT: "demo" }), "Demo")).toEqual([]);
});

test("the partner build accepts its login and shows each tab", { tag: "@pelmar" }, async () => {
  const settings = { PELMAR_TEST_BUILD: true, PELMAR_PARTNER_BUILD: true };
  expect(await visit(await script(settings), "PartnerLogin")).toEqual([]);
});

// Samples with equal settings share one build, and the tag allows the samples of one feature to be
// run alone.
for (const { feature, route, settings } of allSamples()) {
  test(`${route} draws its data on the phone`, { tag: `@${feature}` }, async () => {
    expect(await visit(await script(settings), route)).toEqual([]);
  });
}
