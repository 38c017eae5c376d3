import type { Call } from "../../call";
import { type Staff, worksWithShops } from "../people";
import type { World } from "../world";
import { factsOf } from "./facts";
import { inBoth, membersOf, type Whose, whoseOf } from "./select";

/** A row of a table by organisation: a department with all below it, or one person. */
export interface Unit {
  id: number;
  name: string;
  isDepartment: boolean;
  /** A department that has sub-departments. */
  hasNext: boolean;
  whose: Whose;
}

function hasRecords(world: World, { staffId }: Staff): boolean {
  const { opportunities, followUps, orders } = factsOf(world);
  const kinds: { staffId: number }[][] = [world.customers, opportunities, followUps, orders];
  return kinds.some((records) => records.some((one) => one.staffId === staffId));
}

/** Who gets a row: sellers and operators, also after leaving, and anybody else who has a record. */
export const frontStaff = (world: World, whose?: Whose): Staff[] =>
  world.staff
    .filter(({ staffId }) => whose?.has(staffId) ?? true)
    .filter((one) => worksWithShops(one) || hasRecords(world, one));

export const personUnit = ({ staffId, name }: Staff): Unit => ({
  id: staffId,
  name,
  isDepartment: false,
  hasNext: false,
  whose: new Set([staffId]),
});

/**
 * What lies directly below a department, by default the caller's, as far as the caller sees it:
 * its sub-departments, then its own people. Together they have all its records.
 */
export function unitsBelow(call: Call, depId = call.session.staff.depId): Unit[] {
  const { world } = call;
  const seen = whoseOf(call);
  const departments = world.departments
    .filter(({ parentId }) => parentId === depId)
    .map(({ id, depName }) => ({
      id,
      name: depName,
      isDepartment: true,
      hasNext: world.departments.some(({ parentId }) => parentId === id),
      whose: inBoth(seen, membersOf(world, id)),
    }))
    .filter(({ whose }) => whose.size > 0);
  const people = frontStaff(world, seen).filter((one) => one.depId === depId);
  return [...departments, ...people.map(personUnit)];
}

/** Like `unitsBelow`, but with departments only: the department's own people share one row. */
export function departmentsBelow(call: Call, depId = call.session.staff.depId): Unit[] {
  const units = unitsBelow(call, depId);
  const departments = units.filter(({ isDepartment }) => isDepartment);
  const people = units.filter(({ isDepartment }) => !isDepartment);
  if (people.length === 0) return departments;
  const name = call.world.departments.find(({ id }) => id === depId)?.depName ?? "";
  const own = departments.length ? { id: -depId, name: `${name}直属` } : { id: depId, name };
  const whose = new Set(people.map(({ id }) => id));
  return [...departments, { ...own, isDepartment: true, hasNext: false, whose }];
}
