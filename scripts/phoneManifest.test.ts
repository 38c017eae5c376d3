import { execFileSync } from "node:child_process";
import { expect, test } from "vitest";

type Entry = { $: Record<string, string> };

/** The manifest as Expo makes it from its template, the app's settings and its plug-ins. */
function builtManifest() {
  const command = ["node_modules/expo/bin/cli", "config", "--type", "introspect", "--json"];
  const env = { ...process.env, EXPO_OFFLINE: "1", EXPO_NO_TELEMETRY: "1" };
  const config = JSON.parse(execFileSync(process.execPath, command, { env, encoding: "utf8" }));
  return config._internal.modResults.android.manifest.manifest;
}

const names = (entries: Entry[] = []) =>
  entries.filter(({ $ }) => $["tools:node"] !== "remove").map(({ $ }) => $["android:name"]);

test("the package's data stay on the phone, and it opens for no outside link, sees its neighbours and may install its update", () => {
  const manifest = builtManifest();
  expect(manifest.application[0].$).toMatchObject({
    "android:allowBackup": "false",
    // From Android 12 on, a transfer from phone to phone goes by these alone.
    "android:dataExtractionRules": "@xml/secure_store_data_extraction_rules",
  });
  expect(manifest.application[0].activity[0]["intent-filter"]).toHaveLength(1);
  expect(names(manifest.queries[0].package)).toEqual(["com.tencent.mm", "com.tqcustomermanage"]);
  const permissions = names(manifest["uses-permission"]);
  expect(permissions).toContain("android.permission.REQUEST_INSTALL_PACKAGES");
  expect(permissions).not.toContain("android.permission.SYSTEM_ALERT_WINDOW");
}, 60_000);
