import { execFileSync } from "node:child_process";
import { cpSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { AndroidConfig } from "expo/config-plugins";
import { afterAll, beforeAll, expect, test } from "vitest";

const project = mkdtempSync(join(tmpdir(), "workphone-package-"));
const main = join(project, "android/app/src/main");
const read = (file: string) => readFileSync(join(main, file), "utf8");

/** The Android project as Expo makes it from its template, the app's settings and its plug-ins. */
beforeAll(() => {
  for (const path of ["app.json", "package.json", "scripts/android", "src/resource/app"]) {
    cpSync(path, join(project, path), { recursive: true });
  }
  symlinkSync(resolve("node_modules"), join(project, "node_modules"));
  const command = ["node_modules/expo/bin/cli", "prebuild", "--platform=android", "--no-install"];
  const env = { ...process.env, CI: "1", EXPO_OFFLINE: "1", EXPO_NO_TELEMETRY: "1" };
  execFileSync(process.execPath, command, { cwd: project, env });
});

afterAll(() => rmSync(project, { recursive: true }));

type Entry = { $: Record<string, string> };

const names = (entries: Entry[] = []) =>
  entries.filter(({ $ }) => $["tools:node"] !== "remove").map(({ $ }) => $["android:name"]);

test("the app's data stay on the phone, no outside link opens it, and it sees its neighbour apps and may install updates", async () => {
  const file = join(main, "AndroidManifest.xml");
  const { manifest } = await AndroidConfig.Manifest.readAndroidManifestAsync(file);
  const [application] = manifest.application ?? [];
  expect(application?.$).toMatchObject({
    "android:allowBackup": "false",
    // From Android 12 on, only these rules limit a transfer from phone to phone.
    "android:dataExtractionRules": "@xml/secure_store_data_extraction_rules",
  });
  expect(application?.activity?.[0]?.["intent-filter"]).toHaveLength(1);
  expect(names(manifest.queries?.[0]?.package as Entry[])).toEqual([
    "com.tencent.mm",
    "com.tqcustomermanage",
  ]);
  const permissions = names(manifest["uses-permission"] as Entry[]);
  expect(permissions).toContain("android.permission.REQUEST_INSTALL_PACKAGES");
  expect(permissions).not.toContain("android.permission.SYSTEM_ALERT_WINDOW");
});

test("the package opens the app's root component, and has the fixes for React Native's faults on phones", () => {
  const application = read("java/com/workphone/fenvor/MainApplication.kt");
  expect(application).toMatch(/loadReactNative\(this\)[^}]*\.ReactNativeSwitches\.set\(\)/);
  expect(application).toContain("setOkHttpClientFactory(com.workphone.HttpClients)");
  for (const name of ["ReactNativeSwitches", "HttpClients"]) {
    expect(read(`java/com/workphone/${name}.kt`)).toContain(`object ${name}`);
  }
  const activity = read("java/com/workphone/fenvor/MainActivity.kt");
  expect(activity).toContain('getMainComponentName(): String = "Fenvor"');
  expect(activity).toMatch(/super\.onCreate\(null\)[^}]*clearOnExitAnimationListener/);
  expect(read("res/values/styles.xml")).toContain('"android:useBoundsForWidth"');
});

test("the launchers of camera and album outlive the activity", () => {
  const folder = "node_modules/expo-modules-core/android/src/main/java/expo/modules/kotlin";
  const launchers = `${folder}/activityresult/AppContextActivityResultRegistry.kt`;
  expect(readFileSync(launchers, "utf8")).not.toContain("ON_DESTROY");
});
