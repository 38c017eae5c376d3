import { refused } from "@/core/log/failure";
import { isFilledText } from "@/core/reading/answer";
import { AI_TASK_CATEGORIES } from "@/session/api/taskContract";
import type { AiTask, AiTaskCategory } from "../aiTask";
import { type AiTaskSnapshotMeta, isTaskCategory } from "./snapshotMeta";

export type SnapshotVersions = Partial<Record<AiTaskCategory, string>>;

/** The versions in a page: its filter's, and those of its rows, which take precedence. */
export function versionsOfPage(
  { snapshotVersion }: AiTaskSnapshotMeta,
  filtered: AiTaskCategory | undefined,
  rows: AiTask[],
): SnapshotVersions {
  const versions: SnapshotVersions = {};
  for (const row of [{ category: filtered, snapshotVersion }, ...rows]) {
    if (isTaskCategory(row.category) && isFilledText(row.snapshotVersion)) {
      versions[row.category] = row.snapshotVersion;
    }
  }
  return versions;
}

/** Those of `seen` that differ from what is held, or are new to it. */
export const changedCategories = (held: SnapshotVersions, seen: SnapshotVersions) =>
  AI_TASK_CATEGORIES.filter((category) => category in seen && seen[category] !== held[category]);

export const invalidVersions = (field: string) =>
  refused(field, new Error("ai_task_snapshot_version_invalid"));

/** The versions of the server's answer; it may leave categories out unless `all` are asked for. */
export function readVersions(sent: Record<string, unknown>, all: boolean): SnapshotVersions {
  const categories = AI_TASK_CATEGORIES.filter((category) => all || Object.hasOwn(sent, category));
  if (categories.length === 0) throw invalidVersions("versions");
  const odd = categories.find((category) => !isFilledText(sent[category]));
  if (odd) throw invalidVersions(`versions.${odd}`);
  return Object.fromEntries(categories.map((category) => [category, sent[category]]));
}
