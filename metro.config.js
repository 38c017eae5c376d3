const { getDefaultConfig } = require("expo/metro-config");

const config = getDefaultConfig(__dirname);
// A phone build has its settings written into its code, so it can't use what another one has cached.
config.cacheVersion += process.env.EXPO_PUBLIC_BUILD_SETTINGS ?? "";

config.transformer.babelTransformerPath = require.resolve("./scripts/libraryAsText.cjs");

module.exports = config;
