import { readdirSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { expect, test } from "vitest";

/** The folders of `src` from the bottom up. A file imports nothing from a layer above its own. */
const LAYERS = [
  /^resource\//,
  /^core\//,
  /^component\/(?!(select|filter|form)\/)/,
  /^session\//,
  /^component\/(select|filter|form)\//,
  /^module\//,
  /^(partner|gallery)\//,
  /^app\//,
];

/** What the modules offer to each other and to the partner's edition. */
const DOORS = [
  "module/calls/callManager",
  "module/crm/performance/RecordsPanel",
  "module/crm/performance/StaffRecordsStore",
  "module/crm/statistics/cards/BusinessStatCard",
  "module/crm/statistics/cards/PerformanceBoard",
  "module/crm/statistics/cards/RingChartPanel",
  "module/crm/statistics/cards/cardData",
  "module/crm/statistics/coreIndex/performanceColumns",
  "module/crm/statistics/dashboard/DailyView",
  "module/moments/push/MessageSvc",
  "module/tags/CrmTagsSection",
  "module/tags/LabelCard",
  "module/tags/preferenceTags",
  "module/task/visit/history/PurchaseHistorySheet",
];

/** Every import between files of `src`, including type imports and `import()`. */
const imports = readdirSync("src", { recursive: true, encoding: "utf8" })
  .filter((file) => /\.tsx?$/.test(file))
  .flatMap((file) => {
    const code = readFileSync(join("src", file), "utf8").replace(/\/\*[\s\S]*?\*\//g, "");
    const paths = code.matchAll(/(?:from |import |import\(\s*)"((?:\.{1,2}|@)\/[^"]+)"/g);
    return [...paths].map(([, path = ""]) => ({
      name: `${file}: ${path}`,
      file,
      byName: path.startsWith("@/"),
      target: path.startsWith("@/") ? path.slice(2) : join(dirname(file), path),
    }));
  });

/** Tests may import from anywhere. */
const inApp = imports.filter(({ file }) => !/^testing\/|\.test\.tsx?$/.test(file));

const names = (wrong: typeof imports) => wrong.map(({ name }) => name);

/** A top folder of `src`, or one module. */
const homeOf = (path: string) => path.match(/^(module\/)?[^/]+/)?.[0];

test("an import that leaves its top folder or its module is written with @/, and no other is", () => {
  const wrong = imports.filter(
    // Tests may run against the local server, which lies outside.
    ({ file, byName, target }) =>
      !target.startsWith("..") && byName === (homeOf(target) === homeOf(file)),
  );
  expect(names(wrong)).toEqual([]);
});

test("no file imports from a layer above its own", () => {
  const layerOf = (path: string) => LAYERS.findIndex((layer) => layer.test(path));
  const wrong = inApp.filter(({ file, target }) => layerOf(target) > layerOf(file));
  expect(names(wrong)).toEqual([]);
});

test("modules and the partner's edition import from another module only its doors", () => {
  const wrong = inApp.filter(
    ({ file, target }) =>
      /^(module|partner)\//.test(file) &&
      target.startsWith("module/") &&
      homeOf(target) !== homeOf(file) &&
      !DOORS.includes(target),
  );
  expect(names(wrong)).toEqual([]);
});

test("neither modules nor the folders in one depend on each other in a circle", () => {
  // A folder depends on its sibling if any file in it, however deep, imports one of the sibling's.
  const arrows = inApp.flatMap(({ name, file, target }) => {
    const [from, to] = [file.split("/"), target.split("/")];
    const depth = from.findIndex((part, index) => part !== to[index]) + 1;
    const areFolders = from.length > depth && to.length > depth;
    if (!file.startsWith("module/") || !areFolders) return [];
    return { name, from: from.slice(0, depth).join("/"), to: to.slice(0, depth).join("/") };
  });
  const reachable = (folder: string, found = new Set<string>()) => {
    for (const { from, to } of arrows) {
      if (from === folder && !found.has(to)) reachable(to, found.add(to));
    }
    return found;
  };
  const circular = arrows.filter(({ from, to }) => reachable(to).has(from));
  const examples = circular.map(({ from, to, name }) => [`${from} > ${to}`, name]);
  expect(Object.fromEntries(examples)).toEqual({});
});
