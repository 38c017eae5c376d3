import { execFile } from "node:child_process";
import { resolve } from "node:path";
import { promisify } from "node:util";

/** Stands in the phone's script for the address of a test's server. */
export const SERVER = "http://phone.test";

const run = promisify(execFile);
const program = (name: string) => resolve("node_modules/.bin", name);

/**
 * Builds the phone's script with these settings into a file. Metro's cache goes by the content and
 * relative path of each source, so all checkouts on a machine share it.
 */
export async function buildScript(file: string, settings: object = {}): Promise<void> {
  const EXPO_PUBLIC_BUILD_SETTINGS = JSON.stringify({ serverOrigin: SERVER, ...settings });
  const env = { ...process.env, EXPO_OFFLINE: "1", EXPO_PUBLIC_BUILD_SETTINGS };
  const options = ["--platform", "android", "--dev", "true", "--bundle-output", file];
  const entry = ["--entry-file", "e2e/phone/entry.ts"];
  await run(program("expo"), ["export:embed", ...options, ...entry], { env });
}

/**
 * Visits a route, or the tabs, and returns what went wrong. The visit runs in a process of its own,
 * which can be killed even if a screen never settles.
 */
export async function visit(script: string, route?: string): Promise<string[]> {
  const args = ["--import", "tsx", "e2e/phone/visit.ts", script, ...(route ? [route] : [])];
  const limits = { timeout: 80_000, killSignal: "SIGKILL" } as const;
  const { stdout } = await run(process.execPath, args, limits).catch((error) => {
    if (!error.killed) throw error;
    throw new Error(
      `${route ?? "The tabs"} didn't come to rest: an endless loop, or a busy machine`,
    );
  });
  return JSON.parse(stdout);
}
