const { join } = require("node:path");
const { getDefaultConfig } = require("expo/metro-config");

// The bare app has no packages of its own: it takes those of the project around it.
module.exports = { ...getDefaultConfig(__dirname), watchFolders: [join(__dirname, "../..")] };
