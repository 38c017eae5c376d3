// Expo's transformer, except for one file: the chart library runs in a web view, so the app needs
// it only as a string to put into that page.
const { getDefaultConfig } = require("expo/metro-config");

const expo = require(getDefaultConfig(`${__dirname}/..`).transformer.babelTransformerPath);

const LIBRARY = /echarts[\\/]dist[\\/]echarts\.common\.min\.js$/;

/** One character beyond ASCII would make Hermes use two bytes for every character of the string. */
const inAscii = (script) =>
  script.replace(
    /[\u0080-\uffff]/g,
    (letter) => `\\u${letter.charCodeAt(0).toString(16).padStart(4, "0")}`,
  );

module.exports = {
  ...expo,
  transform: (file) =>
    expo.transform(
      LIBRARY.test(file.filename)
        ? { ...file, src: `export default ${JSON.stringify(inAscii(file.src))};` }
        : file,
    ),
};
