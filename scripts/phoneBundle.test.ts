/*
 * Tries the check of phone builds on made-up ones: a temporary folder laid out like Expo's export,
 * with a single source map whose list of sources is all that the check reads.
 */
import { mkdirSync, mkdtempSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { checkPhoneBundle } from "./phoneBundle.mjs";

function buildOf(...sources: string[]): string {
  const folder = mkdtempSync(join(tmpdir(), "phone-build-"));
  const scripts = join(folder, "_expo/static/js/android");
  mkdirSync(scripts, { recursive: true });
  writeFileSync(join(scripts, "index.hbc.map"), JSON.stringify({ sources }));
  return folder;
}

test.each([
  "/server/server.ts",
  "/src/core/platform/workPhone.web.ts",
  "/src/gallery/Gallery.tsx",
  "/node_modules/@sentry-internal/replay/index.js",
])("a phone build with %s is refused", (source) => {
  // The index file gets the build past the check for app sources. The package path contains
  // /server/ and .web.ts but is allowed under node_modules, so the error must name the listed
  // source.
  const build = buildOf("/src/app/index.ts", "/node_modules/x/server/index.web.ts", source);
  expect(() => checkPhoneBundle(build)).toThrow(source);
});

test("a phone build of the app's own sources passes; one that can't be read doesn't", () => {
  checkPhoneBundle(buildOf("/src/app/index.ts", "/src/core/platform/storage.ts"));
  expect(() => checkPhoneBundle(buildOf())).toThrow();
});
