const { withAndroidManifest } = require("expo/config-plugins");

/** WeChat and the work phone's management app. */
const NEIGHBOURS = ["com.tencent.mm", "com.tqcustomermanage"];

const DIALLING = {
  action: [{ $: { "android:name": "android.intent.action.VIEW" } }],
  data: [{ $: { "android:scheme": "tel" } }],
};
const isDialling = (intent) => intent.data?.[0].$["android:scheme"] === "tel";

/** What the package asks of Android beyond its permissions. */
module.exports = (config) =>
  withAndroidManifest(config, (build) => {
    const { manifest } = build.modResults;
    // Android shows an app only those other apps that its manifest names. Without this the app
    // would find no dialler for "tel:" links, no WeChat and no management app.
    manifest.queries ??= [{}];
    // With --no-clean, the last prebuild's entry is still there.
    const others = manifest.queries[0].intent?.filter((intent) => !isDialling(intent)) ?? [];
    manifest.queries[0].intent = [...others, DIALLING];
    manifest.queries[0].package = NEIGHBOURS.map((name) => ({ $: { "android:name": name } }));
    // Company pages hold pictures from plain http addresses, and the Pelmar service on the phone
    // itself speaks nothing else.
    manifest.application[0].$["android:usesCleartextTraffic"] = "true";
    return build;
  });
