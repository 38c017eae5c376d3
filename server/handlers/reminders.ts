/*
 * Gives a work phone its staff member's unexpired task reminders and records whether sending them
 * worked. `report` looks up the reminder in the same list that `poll` reads, after the same check
 * by `plannerOf`.
 */
import { createHash } from "node:crypto";
import type { Handlers } from "../call";
import { remindersOf } from "../world/reminders";
import { choice } from "./contactFields";
import { PlanRefusal, plannerOf } from "./planReceipts";

const REASONS = ["NOTIFICATIONS_DISABLED", "CHANNEL_DISABLED", "NOTIFY_FAILED"];

export const reminders: Handlers = {
  "/api/workphone/task-reminders/poll"(call) {
    const { world, session } = call;
    const staffId = plannerOf(call);
    // `scopeRef` stays the same for one staff member on one phone and changes with either.
    return {
      scopeRef: createHash("sha256").update(`${staffId}|${session.phoneSn}`).digest("hex"),
      commands: remindersOf(world, staffId)
        .filter(({ expiresAt }) => expiresAt > world.now())
        .map(({ reminderId, expiresAt }) => ({
          type: "TASK_REMINDER",
          reminderId,
          expiresAt: new Date(expiresAt).toISOString(),
        })),
    };
  },

  "/api/workphone/task-reminders/report"(call) {
    const { world, body } = call;
    // Expiry isn't checked here, so a report may still arrive after `poll` has stopped listing the
    // reminder.
    const own = remindersOf(world, plannerOf(call));
    const reminder = own.find(({ reminderId }) => reminderId === body.reminderId);
    if (!reminder) throw new PlanRefusal("NOT_FOUND", "提醒不存在");
    const result = choice(body, "result", ["SENT", "FAILED"]);
    // For "SENT" this is false, which spreads to nothing, and `reasonCode` isn't read.
    const reason = result === "FAILED" && { reasonCode: choice(body, "reasonCode", REASONS) };
    reminder.reports.push({ result, ...reason });
    return { reminderId: reminder.reminderId };
  },
};
