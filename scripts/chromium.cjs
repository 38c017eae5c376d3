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
