import type { Call } from "../../call";
import { LEVEL, type Staff } from "../people";
import type { World } from "../world";
import { both, membersOf, type Whose, whoseOf } from "./select";

/** A row of a table by organisation: a department with all below it, or one person. */
export interface Unit {
  id: number;
  name: string;
  isDepartment: boolean;
  /** A department that has sub-departments. */
  hasNext: boolean;
  whose: Whose;
}

const WITH_RECORDS: number[] = [LEVEL.staff, LEVEL.special, LEVEL.manager, LEVEL.operator];

/** Sellers and operators, also those who have left: the people who have records of their own. */
export const frontStaff = (world: World, whose?: Whose): Staff[] =>
  world.staff.filter(
    (one) => WITH_RECORDS.includes(one.level) && (whose?.has(one.staffId) ?? true),
  );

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
      whose: both(seen, membersOf(world, id)),
    }))
    .filter(({ whose }) => whose.size > 0);
  const people = frontStaff(world, seen).filter((one) => one.depId === depId);
  return [...departments, ...people.map(personUnit)];
}
