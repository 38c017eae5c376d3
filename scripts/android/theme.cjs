const { AndroidConfig, withAndroidStyles } = require("expo/config-plugins");

/** From Android 15 on, text needs more room than React Native measured, and loses its last word. */
module.exports = (config) =>
  withAndroidStyles(config, (build) => {
    build.modResults = AndroidConfig.Styles.assignStylesValue(build.modResults, {
      add: true,
      parent: AndroidConfig.Styles.getAppThemeGroup(),
      name: "android:useBoundsForWidth",
      value: "false",
      targetApi: "35",
    });
    return build;
  });
