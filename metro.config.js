const { getDefaultConfig } = require("expo/metro-config");

const noFeedback = require.resolve("./src/core/platform/noWebFeedback.ts");

const config = getDefaultConfig(__dirname);
// A build's settings are written into its code, so each set of settings needs its own cache.
config.cacheVersion += process.env.EXPO_PUBLIC_BUILD_SETTINGS ?? "";

config.transformer.babelTransformerPath = require.resolve("./scripts/libraryAsText.cjs");

// Sentry brings along its recorder and its feedback form for web pages, which a phone never runs.
config.resolver.resolveRequest = (context, name, platform) => {
  if (/^@sentry-internal\/replay/.test(name)) return { type: "empty" };
  const target = name === "@sentry-internal/feedback" ? noFeedback : name;
  return context.resolveRequest(context, target, platform);
};

module.exports = config;
