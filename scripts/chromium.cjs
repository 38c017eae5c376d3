const { existsSync } = require("node:fs");
const { delimiter, join } = require("node:path");

/** The browser that drives the journeys: from the setting CHROMIUM, or found on PATH. */
exports.chromium = () => {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const folders = (process.env.PATH ?? "").split(delimiter);
  return ["chromium", "chromium-browser", "google-chrome"]
    .flatMap((name) => folders.map((folder) => join(folder, name)))
    .find(existsSync);
};

/**
 * For every new window Chromium starts a process that draws the address bar's popup, which nobody
 * sees here. This switch replaces Playwright's own, so it repeats what we need of that.
 */
const UNWANTED = [
  ...["WebUIOmniboxPopup", "WebUIOmniboxAimPopup"],
  ...["DestroyProfileOnBrowserClose", "HttpsUpgrades", "PaintHolding", "OptimizationHints"],
  ...["MediaRouter", "NetworkTimeServiceQuerying", "ThirdPartyStoragePartitioning"],
];

/** How the journeys and the bench start the browser. */
exports.launchOptions = (...args) => ({
  executablePath: exports.chromium(),
  args: [`--disable-features=${UNWANTED.join(",")}`, ...args],
});
