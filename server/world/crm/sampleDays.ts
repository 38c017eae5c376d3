import { DAY, dayOf, dayStart } from "../../businessTime";
import type { World } from "../world";

/** Every day from 1 January of last year to today. The samples refer to days by their index. */
export function sampleDays(world: World): string[] {
  const first = dayStart(`${Number(dayOf(world.now()).slice(0, 4)) - 1}-01-01`);
  const length = Math.floor((world.now() - first) / DAY) + 1;
  return Array.from({ length }, (_, n) => dayOf(first + n * DAY));
}

/** A repeatable pseudo-random number, so that the sample records' attributes vary independently. */
export function scatter(n: number, salt: number): number {
  const mixed = Math.imul(n ^ Math.imul(salt, 0x9e3779b1), 0x85ebca6b);
  return Math.imul(mixed ^ (mixed >>> 15), 0xc2b2ae35) >>> 12;
}

/** Whether somebody still worked here on that day: nobody makes records after leaving. */
export type WorksOn = (staffId: number, day: string) => boolean;
