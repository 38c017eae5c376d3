const { AndroidConfig, withAndroidStyles } = require("expo/config-plugins");

/** From Android 15 on a text takes more room than React Native has measured, and loses its last word. */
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
