// The phone keeps React Native's own `fetch`. Expo's takes an answer that broke off on the way, was
// cancelled or ran out of time for a whole one, so that a call without its answer looks like a
// success.
process.env.EXPO_PUBLIC_USE_RN_FETCH = "1";

module.exports = (api) => {
  api.cache(true);
  return { presets: ["babel-preset-expo"] };
};
