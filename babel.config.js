// The phone keeps React Native's own `fetch`. Expo's treats a response that was cut off, cancelled
// or timed out as complete, so a failed call would look like a success.
process.env.EXPO_PUBLIC_USE_RN_FETCH = "1";

module.exports = (api) => {
  api.cache(true);
  return { presets: ["babel-preset-expo"] };
};
