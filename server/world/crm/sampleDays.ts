import { DAY, dayOf, dayStart } from "../../businessTime";
import type { World } from "../world";

/** Every day from 1 January of last year to today. The samples count days by their place in it. */
export function sampleDays(world: World): string[] {
  const first = dayStart(`${Number(dayOf(world.now()).slice(0, 4)) - 1}-01-01`);
  const length = Math.floor((world.now() - first) / DAY) + 1;
  return Array.from({ length }, (_, n) => dayOf(first + n * DAY));
}

/** A number that looks like chance and is always the same, so that attributes don't go in step. */
export function scatter(n: number, salt: number): number {
  const mixed = Math.imul(n ^ Math.imul(salt, 0x9e3779b1), 0x85ebca6b);
  return Math.imul(mixed ^ (mixed >>> 15), 0xc2b2ae35) >>> 12;
}

/** Nobody makes records after having left. */
export type WorksOn = (staffId: number, day: string) => boolean;
