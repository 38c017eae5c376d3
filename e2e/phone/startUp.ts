const FEATURE = /^src\/(module|partner|app\/(partner|web)|component\/(select|filter|form))\//;

/** Libraries that a single feature needs, or that start later. */
const LARGE_LIBRARY =
  /node_modules\/(@sentry|echarts|gcoord|markdown-it|node-forge|pinyin-pro|tyme4ts|react-native-webview)\//;

/** All that may run of the features before the tabs show. */
const NEEDED = [
  // The route table: names, and how to load each screen.
  /\/(routes|routeNames)\.ts$/,
  // The press on a reminder or a push that has started the app comes before any screen.
  /^src\/module\/(task\/reminder|moments\/push)\//,
  // Reminders are asked for through the plan's requests.
  /^src\/module\/task\/plan\/protocol\//,
];

/** Complaints about those of the files evaluated before the tabs showed that could have waited. */
export function evaluatedTooEarly(files: string[]): string[] {
  if (!files.includes("src/app/index.ts")) return ["The evaluated files couldn't be read"];
  return files
    .filter((file) => FEATURE.test(file) || LARGE_LIBRARY.test(file))
    .filter((file) => !NEEDED.some((needed) => needed.test(file)))
    .map((file) => `${file} is evaluated before the tabs show`);
}
