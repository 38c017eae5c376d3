const { CodeGenerator, withMainActivity } = require("expo/config-plugins");

/**
 * If the user leaves the app while it starts, Android 12 and 13 never call the listener that ends
 * the launch picture, which would stay over the app. Without a listener they remove it themselves.
 */
const END_OF_LAUNCH_PICTURE = `\
    if (Build.VERSION.SDK_INT in Build.VERSION_CODES.S..Build.VERSION_CODES.TIRAMISU) {
      splashScreen.clearOnExitAnimationListener()
    }`;

/** Which of the app's roots the package opens, and how its launch picture ends. */
module.exports = (config) =>
  withMainActivity(config, (build) => {
    const { modResults } = build;
    // `src/app/index.ts` registers "Fenvor", where Expo's package looks for "main".
    const root = /(?<=getMainComponentName\(\): String = )"\w+"/;
    if (!root.test(modResults.contents)) throw new Error("MainActivity names no root");
    modResults.contents = CodeGenerator.mergeContents({
      src: modResults.contents.replace(root, '"Fenvor"'),
      anchor: /super\.onCreate\(null\)/,
      offset: 1,
      newSrc: END_OF_LAUNCH_PICTURE,
      tag: "launch-picture",
      comment: "    //",
    }).contents;
    return build;
  });
