const FEATURE = /^src\/(module|partner|app\/(partner|web)|component\/(select|filter|form))\//;

/** Libraries that a single feature needs, or that start later. */
const LARGE_LIBRARY =
  /node_modules\/(@sentry|echarts|gcoord|markdown-it|node-forge|pinyin-pro|tyme4ts|react-native-webview)\//;

/** The only feature code that may run before the tabs show. */
const NEEDED = [
  // The route table: names, and how to load each screen.
  /\/(routes|routeNames)\.ts$/,
  // If a press on a reminder or a push has started the app, it is handled before any screen.
  /^src\/module\/(task\/reminder|moments\/push)\//,
  // Reminders are asked for through the plan's requests.
  /^src\/module\/task\/plan\/protocol\//,
];

/** Complaints about files that ran before the tabs showed, although they could have waited. */
export function evaluatedTooEarly(files: string[]): string[] {
  if (!files.includes("src/app/index.ts")) return ["The evaluated files couldn't be read"];
  return files
    .filter((file) => FEATURE.test(file) || LARGE_LIBRARY.test(file))
    .filter((file) => !NEEDED.some((needed) => needed.test(file)))
    .map((file) => `${file} is evaluated before the tabs show`);
}
