// Installs, builds and starts what the other scripts need. It has to load without any package: on a
// fresh machine none is installed yet.
import { execFileSync, spawn } from "node:child_process";
import { existsSync, readdirSync, readFileSync, statSync } from "node:fs";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";
import { chromium } from "./chromium.cjs";

export const root = join(dirname(fileURLToPath(import.meta.url)), "..");
const at = (path) => join(root, path);

/** Runs a command in the project; fails with everything that it printed. */
export function run(command, args, { env = {}, cwd = root, show = false } = {}) {
  return new Promise((resolve, reject) => {
    const child = spawn(command, args, {
      cwd,
      env: { ...process.env, ...env },
      stdio: show ? "inherit" : ["ignore", "pipe", "pipe"],
    });
    let output = "";
    child.stdout?.on("data", (text) => {
      output += text;
    });
    child.stderr?.on("data", (text) => {
      output += text;
    });
    child.on("error", reject);
    child.on("close", (code) => {
      if (code === 0) resolve(output);
      else reject(new Error(`${command} ${args.join(" ")} ended with ${code}\n\n${output}`));
    });
  });
}

/** Runs a program from an installed package. */
export const tool = (name, args, options) => run(at(`node_modules/.bin/${name}`), args, options);

/** Installs the packages of package-lock.json unless exactly those are there, with their patches. */
export async function installPackages() {
  if (packagesInstalled()) return;
  console.log("Installing packages …");
  await run("npm", ["ci", "--no-audit", "--no-fund"], { show: true });
}

function packagesInstalled() {
  const installed = at("node_modules/.package-lock.json");
  if (!existsSync(installed) || newest(at("patches")) > statSync(installed).mtimeMs) return false;
  const versions = (file) => JSON.parse(readFileSync(file, "utf8")).packages;
  const present = versions(installed);
  return Object.entries(versions(at("package-lock.json"))).every(
    ([path, { version, optional }]) => !path || optional || present[path]?.version === version,
  );
}

function hasChineseFont() {
  try {
    return execFileSync("fc-list", [":lang=zh"], { encoding: "utf8" }).trim() !== "";
  } catch {
    return false;
  }
}

/** Installs a browser and a Chinese font if they are missing, which works only with apt. */
export async function installBrowser() {
  const missing = [];
  if (!chromium()) missing.push("chromium");
  if (process.platform === "linux" && !hasChineseFont()) missing.push("fonts-noto-cjk");
  if (missing.length === 0) return;
  const needed = `The journeys need ${missing.join(" and ")}`;
  if (process.platform !== "linux" || !existsSync("/usr/bin/apt-get")) {
    throw new Error(`${needed}: install it, or name a browser in the setting CHROMIUM.`);
  }
  console.log(`${needed}, installing …`);
  const apt = process.getuid?.() === 0 ? ["apt-get"] : ["sudo", "apt-get"];
  const env = { DEBIAN_FRONTEND: "noninteractive" };
  await run(apt[0], [...apt.slice(1), "update", "-q"], { env, show: true });
  const install = ["install", "-y", "-q", "--no-install-recommends", ...missing];
  await run(apt[0], [...apt.slice(1), ...install], { env, show: true });
}

/** Starts the local work-phone server, which is written in TypeScript as the app is. */
export async function startServer(options) {
  const { tsImport } = await import("tsx/esm/api");
  const server = await tsImport("../server/server.ts", import.meta.url);
  return server.startServer(options);
}

const sources = [
  "src",
  "index.html",
  "package-lock.json",
  "patches",
  "vite.config.mts",
  "app.json",
];

function newest(path) {
  const found = statSync(path);
  if (!found.isDirectory()) return found.mtimeMs;
  return Math.max(found.mtimeMs, ...readdirSync(path).map((name) => newest(join(path, name))));
}

export const buildFolder = (name) => at(`dist/${name}`);

/** Whether the browser form was built after the last change of a source. */
export function isWebBuilt() {
  const built = join(buildFolder("web"), "index.html");
  return existsSync(built) && sources.every((path) => newest(at(path)) < statSync(built).mtimeMs);
}

/** Bundles the browser form with Vite: each screen loads what it needs and no more. */
export const buildWeb = (folder = buildFolder("web"), source = root) =>
  tool("vite", [
    ...["build", source, "--config", at("vite.config.mts")],
    ...["--outDir", folder, "--emptyOutDir"],
  ]);

/** Bundles the phone form with Expo, as Hermes bytecode with its source maps. */
export const buildPhone = (folder = buildFolder("android"), source = root) =>
  tool("expo", ["export", "--platform", "android", "--output-dir", folder, "--source-maps"], {
    cwd: source,
    env: { EXPO_OFFLINE: "1", EXPO_NO_TELEMETRY: "1", CI: "1" },
  });

export function printAddresses(origin) {
  console.log(`\n  Open ${origin}/desk/  (Ctrl+C ends it)\n  The app alone is at ${origin}/\n`);
}
