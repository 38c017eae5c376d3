import { execFile } from "node:child_process";
import { resolve } from "node:path";
import { promisify } from "node:util";

/** Written into the phone's script where the address of a test's server belongs. */
export const SERVER = "http://phone.test";

const run = promisify(execFile);
const program = (name: string) => resolve("node_modules/.bin", name);

/**
 * Writes the phone's script, with these settings of a build, into a file. Metro finds what it has
 * cached by a file's content and relative path, so all checkouts on a machine share its work.
 */
export async function buildScript(file: string, settings: object = {}): Promise<void> {
  const EXPO_PUBLIC_BUILD_SETTINGS = JSON.stringify({ serverOrigin: SERVER, ...settings });
  const env = { ...process.env, EXPO_OFFLINE: "1", EXPO_PUBLIC_BUILD_SETTINGS };
  const options = ["--platform", "android", "--dev", "true", "--bundle-output", file];
  const entry = ["--entry-file", "e2e/phone/entry.ts"];
  await run(program("expo"), ["export:embed", ...options, ...entry], { env });
}

/**
 * What went wrong on the visit of a route, or of the tabs. It runs in a process of its own, which
 * can be ended even when a screen never comes to rest.
 */
export async function visit(script: string, route?: string): Promise<string[]> {
  const args = ["--import", "tsx", "e2e/phone/visit.ts", script, ...(route ? [route] : [])];
  const { stdout } = await run(process.execPath, args, { timeout: 80_000, killSignal: "SIGKILL" });
  return JSON.parse(stdout);
}
