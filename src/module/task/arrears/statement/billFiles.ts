import { files } from "@/core/platform/files";

// Statements tell what a customer owes, so none stays on the phone for long.

/** Time for WeChat to read a file after the share sheet has returned. */
const KEPT_AFTER_SHARING_MS = 600_000;
const MAX_AGE_MS = 3_600_000;

/** The same customer and period give the same name: a path's timer is that of its newest file. */
const timers = new Map<string, ReturnType<typeof setTimeout>>();

export function getArrearsBillDirectory(): string {
  const own = files.documentFolder();
  return own && `${own}/files/arrears-bill`;
}

/** The name that the customer sees in WeChat. */
export function billFileName(clientName: string, prodate1: string, prodate2: string): string {
  const name = clientName
    // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are to be removed
    .replace(/[/\\:*?"<>|\u0000-\u001f]/g, "")
    .trim()
    .slice(0, 20)
    // Half an emoji makes a path that the phone can't write.
    .replace(/[\ud800-\udbff]$/, "");
  const days = `${prodate1}至${prodate2}`.replaceAll("-", "");
  return `${["对账单", name, days].filter(Boolean).join("-")}.pdf`;
}

export async function removeArrearsBillFileSilently(path: string): Promise<void> {
  if (!path) return;
  clearTimeout(timers.get(path));
  timers.delete(path);
  await files.remove(path).catch(() => {});
}

/** Returns the file's path afterwards: the old one if it can't be moved. */
export async function renameBillFile(from: string, to: string): Promise<string> {
  await removeArrearsBillFileSilently(to);
  try {
    await files.move(from, to);
    return to;
  } catch {
    return from;
  }
}

export function scheduleArrearsBillFileCleanup(path: string, delay = KEPT_AFTER_SHARING_MS): void {
  if (!path) return;
  clearTimeout(timers.get(path));
  const timer = setTimeout(() => removeArrearsBillFileSilently(path), delay);
  timers.set(path, timer);
}

/** For the files whose timers died with an earlier run. It never fails. */
export async function cleanupExpiredArrearsBillFiles(now = Date.now(), maxAge = MAX_AGE_MS) {
  const sweep = async (path: string) => {
    const info = await files.info(path);
    if (!info || info.isFolder || !(info.modified > 0)) return;
    // Some phones give this time in seconds.
    const modified = info.modified < 1e12 ? info.modified * 1000 : info.modified;
    const age = Math.max(0, now - modified);
    if (age >= maxAge) await removeArrearsBillFileSilently(path);
    else scheduleArrearsBillFileCleanup(path, maxAge - age);
  };
  try {
    const folder = getArrearsBillDirectory();
    if (!folder || !(await files.info(folder))) return;
    await Promise.allSettled((await files.list(folder)).map(sweep));
  } catch {
    // The next start tries again.
  }
}
