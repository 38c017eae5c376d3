/*
 * Checks the Android project that Expo's prebuild makes from the app's settings and plug-ins. The
 * project is built once in a temporary folder, and the tests read its manifest, Kotlin sources and
 * Gradle file. They share that folder, and the release test runs prebuild again over it, so the
 * order of the tests matters. The last test reads the source of an installed library instead.
 */
import { execFileSync } from "node:child_process";
import { cpSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { AndroidConfig } from "expo/config-plugins";
import { afterAll, beforeAll, expect, test } from "vitest";

const project = mkdtempSync(join(tmpdir(), "workphone-package-"));
const main = join(project, "android/app/src/main");
/**
 * This path and those copied below are relative, so the tests must run from the repository's root.
 */
const { expo } = JSON.parse(readFileSync("app.json", "utf8"));
const sources = `java/${expo.android.package.replaceAll(".", "/")}`;
const read = (file: string) => readFileSync(join(main, file), "utf8");

/** Makes the Android project from Expo's template, the plug-ins and the app's changed settings. */
function prebuild(changes: object, ...options: string[]) {
  // The merge is shallow: a change to "android" replaces that whole object, so the caller must
  // spread the existing values into it.
  writeFileSync(join(project, "app.json"), JSON.stringify({ expo: { ...expo, ...changes } }));
  const command = ["node_modules/expo/bin/cli", "prebuild", "--platform=android", "--no-install"];
  const env = { ...process.env, CI: "1", EXPO_OFFLINE: "1", EXPO_NO_TELEMETRY: "1" };
  // The command's path is relative to the temporary project and is found through the link to
  // node_modules. A failed prebuild throws and so fails the test.
  execFileSync(process.execPath, [...command, ...options], { cwd: project, env });
}

beforeAll(() => {
  // Prebuild works on copies, so whatever it writes stays out of the repository.
  for (const path of ["package.json", "scripts/android", "src/resource/app"]) {
    cpSync(path, join(project, path), { recursive: true });
  }
  // A relative target would be looked up from the link's own folder, so the path is made absolute.
  symlinkSync(resolve("node_modules"), join(project, "node_modules"));
  prebuild({ name: "工作机" });
});

// Removes the link to node_modules but not the folder it points to.
afterAll(() => rmSync(project, { recursive: true }));

type Entry = { $: Record<string, string> };

/**
 * An entry marked "remove" tells Android's manifest merger to drop that permission, so it doesn't
 * count as one the app asks for. A missing list gives an empty one.
 */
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
  // The single filter is the one that lets the launcher start the app. A second could open it from
  // elsewhere, such as a link.
  expect(application?.activity?.[0]?.["intent-filter"]).toHaveLength(1);
  expect(names(manifest.queries?.[0]?.package as Entry[])).toEqual([
    "com.tencent.mm",
    "com.tqcustomermanage",
  ]);
  const permissions = names(manifest["uses-permission"] as Entry[]);
  expect(permissions).toContain("android.permission.REQUEST_INSTALL_PACKAGES");
  expect(permissions).not.toContain("android.permission.SYSTEM_ALERT_WINDOW");
});

test("whatever the app is called, the package opens its root component, and has the fixes for React Native's faults on phones", () => {
  const application = read(`${sources}/MainApplication.kt`);
  // Since no closing brace may come between the two calls, the switches must be set in the same
  // block, after React Native has loaded.
  expect(application).toMatch(/loadReactNative\(this\)[^}]*\.ReactNativeSwitches\.set\(\)/);
  expect(application).toContain("setOkHttpClientFactory(com.workphone.HttpClients)");
  for (const name of ["ReactNativeSwitches", "HttpClients"]) {
    expect(read(`java/com/workphone/${name}.kt`)).toContain(`object ${name}`);
  }
  const activity = read(`${sources}/MainActivity.kt`);
  expect(activity).toContain('getMainComponentName(): String = "Fenvor"');
  expect(activity).toMatch(/super\.onCreate\(null\)[^}]*clearOnExitAnimationListener/);
  expect(read("res/values/styles.xml")).toContain('"android:useBoundsForWidth"');
});

test("for the next release, --no-clean raises the versions and leaves the rest alone", () => {
  const gradle = join(project, "android/app/build.gradle");
  // The added line stands for work done by hand in the generated project, which the next prebuild
  // must keep.
  const signed = `${readFileSync(gradle, "utf8")}// The company's signature\n`;
  writeFileSync(gradle, signed);
  const manifest = read("AndroidManifest.xml");
  prebuild({ version: "9.8.7", android: { ...expo.android, versionCode: 987 } }, "--no-clean");
  // Only the two versions may differ: "versionCode 12" would become "versionCode 987", and all
  // other text must stay the same to the letter.
  expect(readFileSync(gradle, "utf8")).toBe(
    signed
      .replace(/versionCode \d+/, "versionCode 987")
      .replace(/(?<=versionName )".*"/, '"9.8.7"'),
  );
  expect(read("AndroidManifest.xml")).toBe(manifest);
});

// Reads the library's source, since prebuild's output doesn't show this. The test fails if an
// installed version mentions the destroy event in that file.
test("the launchers of camera and album outlive the activity", () => {
  const folder = "node_modules/expo-modules-core/android/src/main/java/expo/modules/kotlin";
  const launchers = `${folder}/activityresult/AppContextActivityResultRegistry.kt`;
  expect(readFileSync(launchers, "utf8")).not.toContain("ON_DESTROY");
});
