// npm test: everything that has to hold, from a fresh machine to the journeys in a real browser.
import { mkdtempSync, readFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { checkPhoneBundle } from "./phoneBundle.mjs";
import { build, buildFolder, installBrowser, installPackages, isBuilt, tool } from "./setup.mjs";

const reports = mkdtempSync(join(tmpdir(), "workphone-test-"));
const count = { passed: 0, failed: 0 };

/** Runs a step; `counts` reads from its report how many tests passed and failed. */
async function step(name, work, counts = () => ({ passed: 1, failed: 0 })) {
  const started = Date.now();
  const seconds = () => `${((Date.now() - started) / 1000).toFixed(0)} s`;
  const add = ({ passed, failed }) => {
    count.passed += passed;
    count.failed += failed;
    return passed === 1 ? "" : `, ${passed} passed`;
  };
  try {
    await work();
    console.log(`✓ ${name} (${seconds()}${add(counts())})`);
  } catch (error) {
    let failed = { passed: 0, failed: 1 };
    try {
      const counted = counts();
      if (counted.failed > 0) failed = counted;
    } catch {
      // The step ended before it could write a report.
    }
    add(failed);
    console.log(`✗ ${name} (${seconds()})\n\n${error.output ?? error.stack}\n`);
    finish();
  }
}

function finish() {
  console.log(`${count.passed} passed, ${count.failed} failed`);
  process.exit(count.failed === 0 ? 0 : 1);
}

const report = (name) => join(reports, name);
const read = (name) => JSON.parse(readFileSync(report(name), "utf8"));

function unitCounts() {
  const { numPassedTests, numFailedTests, numFailedTestSuites } = read("unit.json");
  return { passed: numPassedTests, failed: numFailedTests || numFailedTestSuites };
}

function journeyCounts() {
  const { stats } = read("journeys.json");
  return { passed: stats.expected + stats.flaky, failed: stats.unexpected };
}

const types = async () => {
  for (const part of ["", ".web", ".node"]) await tool("tsc", ["-p", `tsconfig${part}.json`]);
};

const unit = () =>
  tool(
    "vitest",
    ["run", "--reporter=default", "--reporter=json"].concat(
      `--outputFile.json=${report("unit.json")}`,
    ),
  );

const journeys = () =>
  tool("playwright", ["test", "--reporter=line,json"], {
    env: { PLAYWRIGHT_JSON_OUTPUT_NAME: report("journeys.json") },
  });

const phoneBuild = async () => {
  await build("android", buildFolder("android"), ["--source-maps"]);
  checkPhoneBundle(buildFolder("android"));
};

await installPackages();
await installBrowser();
await Promise.all([
  step("types", types),
  step("lint", () => tool("biome", ["check", "."])),
  step("browser build", async () => isBuilt("web") || (await build("web"))),
  step("phone build", phoneBuild),
]);
await step("unit tests", unit, unitCounts);
await step("journeys", journeys, journeyCounts);
finish();
