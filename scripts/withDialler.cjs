const { withAndroidManifest } = require("expo/config-plugins");

/**
 * Android shows an app only those other apps that its package names. Without this line no phone
 * would seem to have a dialler that takes "tel:" links.
 */
module.exports = (config) =>
  withAndroidManifest(config, (build) => {
    const { manifest } = build.modResults;
    manifest.queries ??= [{}];
    manifest.queries[0].intent = [
      ...(manifest.queries[0].intent ?? []),
      {
        action: [{ $: { "android:name": "android.intent.action.VIEW" } }],
        data: [{ $: { "android:scheme": "tel" } }],
      },
    ];
    return build;
  });
