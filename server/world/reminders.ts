import { randomUUID } from "node:crypto";
import { DAY } from "../businessTime";
import { worldPart } from "./part";
import { deviceOf, PHONES } from "./sessions";
import type { World } from "./world";

/** A reminder of open tasks. It is handed out at every poll until it expires. */
export interface Reminder {
  reminderId: string;
  staffId: number;
  expiresAt: number;
  /** What the phone has reported about it, in order. */
  reports: { result: "SENT" | "FAILED"; reasonCode?: string }[];
}

const allReminders = worldPart((): Reminder[] => []);

export const remindersOf = (world: World, staffId: number): Reminder[] =>
  allReminders(world).filter((one) => one.staffId === staffId);

/** Adds a reminder for the employee who has that phone. A new world has none. */
export function addReminder(world: World, phoneSn: string = PHONES.first, lasts = DAY): Reminder {
  const { staffId } = deviceOf(world, phoneSn);
  const reminder = {
    reminderId: randomUUID(),
    staffId,
    expiresAt: world.now() + lasts,
    reports: [],
  };
  allReminders(world).push(reminder);
  return reminder;
}
