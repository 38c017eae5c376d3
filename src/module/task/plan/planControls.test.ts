/*
 * Checks which controls an item offers while a write on it is open. Each row alters a plain active
 * item and lists the controls that come out truthy, in the order in which `planControls` returns
 * them. The write is passed every time, so "notice" turns up in just the rows without "sheet".
 */
import { expect, it } from "vitest";
import { planControls } from "./planControls";
import type { PlanActionEntry } from "./protocol/planEntry";
import { planItem } from "./protocol/planItem";

const pending = { action: "complete" } as PlanActionEntry;
const due = { nextCheckAt: "2026-03-05T00:00:00+08:00" };
const progress = { proposalStatus: "PENDING", proposal: { kind: "PROGRESS" } };

it.each<[string, object, string[]]>([
  ["an active item", {}, ["complete", "sheet"]],
  ["an item that can't be put off", { allowedActions: ["COMPLETE"] }, ["complete", "notice"]],
  [
    "a rule item, whatever its source",
    { card: { generationMode: "RULE" }, sourceStatus: "" },
    ["sheet"],
  ],
  [
    "a pending legacy item",
    { origin: "LEGACY_QNDA", sourceStatus: "pending" },
    ["complete", "sheet"],
  ],
  ["a pending item of another origin", { sourceStatus: "pending" }, ["notice"]],
  ["an item to be revalidated", { followup: { status: "REVALIDATION_REQUIRED" } }, ["notice"]],
  [
    "a reminder",
    { allowedActions: ["CHANGE_REMINDER"], followup: due },
    ["sheet", "changeReminder"],
  ],
  ["a reminder without a day", { allowedActions: ["CHANGE_REMINDER"] }, ["notice"]],
  [
    "an item with new progress",
    {
      allowedActions: ["CONFIRM_PROGRESS", "CONFIRM_COMPLETION_ITEM"],
      followup: progress,
      card: { bizData: { completionVersion: "v" } },
    },
    ["confirmProposal", "confirmItem", "notice"],
  ],
])("with an open write, offers the controls for %s", (_case, change, offered) => {
  // `change` is spread last and replaces whole fields: a row's `allowedActions` stands instead of
  // these two, not beside them.
  const item = planItem({
    planTaskRef: "t",
    card: {},
    sourceStatus: "ACTIVE",
    allowedActions: ["MARK_COMPLETE", "FOLLOWUP"],
    ...change,
  });
  const controls = Object.entries(planControls(item, pending));
  // `sheet` holds a mode and `notice` the write itself, so the filter tests for truthy values, not
  // for `true`.
  expect(controls.filter(([, is]) => is).map(([name]) => name)).toEqual(offered);
});
