/*
 * Checks the names of statement files and the timers that delete them. Fake time stands in for the
 * minutes of waiting, and the files are empty ones in the statement folder.
 */
import { afterEach, expect, test, vi } from "vitest";
import { files } from "@/core/platform/files";
import {
  billFileName,
  cleanupExpiredArrearsBillFiles,
  getArrearsBillDirectory,
  renameBillFile,
  scheduleArrearsBillFileCleanup,
} from "./billFiles";

const MINUTE = 60_000;

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function write(name: string): string {
  const path = `${getArrearsBillDirectory()}/${name}`;
  files.openWriter(path).close();
  return path;
}

/**
 * Moves the clock on before looking. Waits within one test add up.
 */
const existsAfter = async (minutes: number, path: string) => {
  await vi.advanceTimersByTimeAsync(minutes * MINUTE);
  return (await files.info(path)) !== undefined;
};

// An emoji takes two UTF-16 units, so after 19 characters the cut at 20 splits it and the
// remaining half is dropped. A name with nothing left also loses its hyphen.
test.each([
  [" 张三/李四*\n", "-张三李四"],
  ["衣".repeat(25), `-${"衣".repeat(20)}`],
  [`${"衣".repeat(19)}🌸`, `-${"衣".repeat(19)}`],
  ['\\:?"<>|', ""],
])("the statement of %j is named with %j", (name, part) => {
  expect(billFileName(name, "2024-04-01", "2024-04-30")).toBe(
    `对账单${part}-20240401至20240430.pdf`,
  );
});

test("an earlier statement's timer leaves a later one of the same name alone", async () => {
  vi.useFakeTimers();
  const path = write("same.pdf");
  scheduleArrearsBillFileCleanup(path);
  expect(await existsAfter(9, path)).toBe(true);

  await renameBillFile(write("bill_2.pdf"), path);
  // Eleven minutes in: the first timer, due after ten, would have deleted the new file.
  expect(await existsAfter(2, path)).toBe(true);
  scheduleArrearsBillFileCleanup(path, MINUTE);
  // Replaces the one-minute timer, so the file lasts ten minutes.
  scheduleArrearsBillFileCleanup(path);
  expect([await existsAfter(9, path), await existsAfter(1, path)]).toEqual([true, false]);
});

test("files of an earlier run are deleted after an hour, even with times in seconds", async () => {
  vi.useFakeTimers();
  await files.makeFolder(getArrearsBillDirectory());
  const old = write("old.pdf");
  vi.advanceTimersByTime(10 * MINUTE);
  const young = write("young.pdf");
  vi.advanceTimersByTime(50 * MINUTE);
  // Kept from before the spy, which calls it for the real answer.
  const { info } = files;
  vi.spyOn(files, "info").mockImplementation(async (path) => {
    const found = await info(path);
    return found && path === young ? { ...found, modified: found.modified / 1000 } : found;
  });

  // Here `old` is 60 minutes old and goes at once; `young` is 50 and has ten left.
  await cleanupExpiredArrearsBillFiles();
  expect(await existsAfter(0, old)).toBe(false);
  expect([await existsAfter(9, young), await existsAfter(1.1, young)]).toEqual([true, false]);
});
