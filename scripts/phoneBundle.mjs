import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";

/** Code for development or the browser, which doesn't belong on a phone. */
const foreign =
  /\/(server|e2e|bench|scripts|src\/gallery|src\/testing)\/|\.web\.tsx?$|\.test\.tsx?$/;

/** Sentry's parts for web pages, which `metro.config.js` leaves out. */
const foreignLibrary = /\/@sentry-internal\/(replay|feedback)/;

const isForeign = (source) =>
  (source.includes("/node_modules/") ? foreignLibrary : foreign).test(source);

/** The source files that went into a phone build, as its source maps name them. */
function sourcesOf(folder) {
  const scripts = join(folder, "_expo/static/js/android");
  return readdirSync(scripts)
    .filter((name) => name.endsWith(".map"))
    .flatMap((name) => JSON.parse(readFileSync(join(scripts, name), "utf8")).sources);
}

/** Fails when the phone build holds something that only development or a browser needs. */
export function checkPhoneBundle(folder) {
  const sources = sourcesOf(folder);
  if (!sources.some((source) => source.endsWith("/src/app/index.ts"))) {
    throw new Error(`No sources of the app in the source maps of ${folder}`);
  }
  const found = sources.filter(isForeign);
  if (found.length > 0) throw new Error(`Not for a phone:\n${found.join("\n")}`);
}
