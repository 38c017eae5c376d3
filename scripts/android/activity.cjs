const { CodeGenerator, withMainActivity } = require("expo/config-plugins");

/**
 * When the user looks away during the start, Android 12 and 13 never ask the launch picture's exit
 * animation to run: the picture would stay over the running app. Without one they take it away.
 */
const END_OF_LAUNCH_PICTURE = `\
    if (Build.VERSION.SDK_INT in Build.VERSION_CODES.S..Build.VERSION_CODES.TIRAMISU) {
      splashScreen.clearOnExitAnimationListener()
    }`;

/** Which of the app's roots the package opens, and how its launch picture ends. */
module.exports = (config) =>
  withMainActivity(config, (build) => {
    const { modResults } = build;
    // The entry registers the app under its name, where Expo's package looks for "main".
    const root = /(?<=getMainComponentName\(\): String = )"\w+"/;
    if (!root.test(modResults.contents)) throw new Error("MainActivity names no root");
    modResults.contents = CodeGenerator.mergeContents({
      src: modResults.contents.replace(root, `"${build.name}"`),
      anchor: /super\.onCreate\(null\)/,
      offset: 1,
      newSrc: END_OF_LAUNCH_PICTURE,
      tag: "launch-picture",
      comment: "    //",
    }).contents;
    return build;
  });
