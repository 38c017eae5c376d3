// npm test: everything that has to hold, from a fresh machine to the journeys in a real browser.
import { mkdtempSync, readFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { checkPhoneBundle } from "./phoneBundle.mjs";
import {
  buildFolder,
  buildPhone,
  buildWeb,
  installBrowser,
  installPackages,
  isWebBuilt,
  tool,
} from "./setup.mjs";

const reports = mkdtempSync(join(tmpdir(), "workphone-test-"));
const total = { passed: 0, failed: 0 };

/** Runs a step, and counts it as one test or as those in its report. */
async function step(name, work, countTests) {
  const started = Date.now();
  const error = await work().then(
    () => undefined,
    (failure) => failure,
  );
  const counted = tests(countTests) ?? { passed: error ? 0 : 1, failed: 0 };
  if (error) counted.failed ||= 1;
  total.passed += counted.passed;
  total.failed += counted.failed;
  const seconds = Math.round((Date.now() - started) / 1000);
  const count = countTests ? `${counted.passed} passed, ` : "";
  console.log(`${error ? "✗" : "✓"} ${name} (${count}${seconds} s)`);
  if (error) console.log(`\n${error.message}\n`);
}

/** A step that broke off early has no report. */
function tests(count) {
  try {
    return count?.();
  } catch {
    return undefined;
  }
}

function finish() {
  console.log(`${total.passed} passed, ${total.failed} failed`);
  process.exit(total.failed === 0 ? 0 : 1);
}

/** Runs independent steps side by side. If one fails, the run ends after all of them. */
async function together(...steps) {
  await Promise.all(steps);
  if (total.failed > 0) finish();
}

const unitReport = join(reports, "unit.json");
const journeysReport = join(reports, "journeys.json");
const read = (file) => JSON.parse(readFileSync(file, "utf8"));

async function types() {
  for (const part of ["", ".web", ".node"]) await tool("tsc", ["-p", `tsconfig${part}.json`]);
}

async function phoneBuild() {
  await buildPhone();
  checkPhoneBundle(buildFolder("android"));
}

const reporters = ["--reporter=dot", "--reporter=json", `--outputFile.json=${unitReport}`];
const unit = () => tool("vitest", ["run", ...reporters]);

function unitTests() {
  const { numPassedTests, numFailedTests } = read(unitReport);
  return { passed: numPassedTests, failed: numFailedTests };
}

const journeys = () =>
  tool("playwright", ["test", "--reporter=line,json"], {
    env: { PLAYWRIGHT_JSON_OUTPUT_NAME: journeysReport },
  });

function journeyTests() {
  const { expected, flaky, unexpected } = read(journeysReport).stats;
  return { passed: expected + flaky, failed: unexpected };
}

await installPackages();
await installBrowser();
await together(
  step("types", types),
  step("lint", () => tool("biome", ["check", "."])),
  step("browser build", async () => isWebBuilt() || buildWeb()),
  step("phone build", phoneBuild),
);
await together(step("unit tests", unit, unitTests));
await together(step("journeys", journeys, journeyTests));
finish();
