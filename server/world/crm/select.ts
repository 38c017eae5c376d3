import { dayStart } from "../../businessTime";
import { type Call, type Fields, Malformed } from "../../call";
import { departmentIds, LEVEL, type Staff } from "../people";
import type { World } from "../world";

/** Days as "YYYY-MM-DD", both included. */
export interface Period {
  start: string;
  end: string;
}

export const ALWAYS: Period = { start: "0000-01-01", end: "9999-12-31" };

/** Staff ids. */
export type Whose = ReadonlySet<number>;

/** An absent field doesn't narrow the selection. */
export interface Selection {
  period?: Period;
  whose?: Whose;
}

type FieldOf<Record, Value> = {
  [Name in keyof Record]-?: Record[Name] extends Value | undefined ? Name : never;
}[keyof Record];

export const isIn = ({ start, end }: Period, day: string | undefined): boolean =>
  day !== undefined && day >= start && day <= end;

/**
 * These people's records in a period. Every figure and list starts here, which is why they agree.
 * `by` names the fields to compare, if not `day` and `staffId`:
 *
 *     select(factsOf(world).orders, { period, whose }, { day: "payDay" })
 */
export function select<Record extends { day: string; staffId: number }>(
  records: readonly Record[],
  { period, whose }: Selection,
  by: { day?: FieldOf<Record, string>; staff?: FieldOf<Record, number> } = {},
): Record[] {
  const { day = "day", staff = "staffId" } = by;
  return records.filter(
    (one) =>
      (!period || isIn(period, one[day] as string | undefined)) &&
      (!whose || whose.has(one[staff] as number)),
  );
}

/** An empty string or null means no choice. */
export const isChosen = (value: unknown): boolean =>
  value !== undefined && value !== null && value !== "";

/** The optional id of a filter, which arrives as a number or as a string. */
export function chosenId(fields: Fields, name: string): number | undefined {
  const value = fields[name];
  if (!isChosen(value)) return undefined;
  if (!/^-?\d+$/.test(String(value))) throw new Malformed(`${name}: id expected`);
  return Number(value);
}

function dayIn(fields: Fields, name: string, absent?: string): string {
  const value = fields[name];
  if (!isChosen(value) && absent) return absent;
  if (typeof value !== "string" || Number.isNaN(dayStart(value))) {
    throw new Malformed(`${name}: day expected`);
  }
  return value;
}

/** The period between two fields of a request. They may be missing only if `absent` is given. */
export function periodOf(fields: Fields, from: string, to: string, absent?: Period): Period {
  const period = { start: dayIn(fields, from, absent?.start), end: dayIn(fields, to, absent?.end) };
  if (period.start > period.end) throw new Malformed(`${from} lies after ${to}`);
  return period;
}

/** The range of a filter: either end may be open; undefined if both are missing. */
export const chosenPeriod = (fields: Fields, from: string, to: string): Period | undefined =>
  isChosen(fields[from]) || isChosen(fields[to]) ? periodOf(fields, from, to, ALWAYS) : undefined;

const LEADING: number[] = [LEVEL.manager, LEVEL.operatorManager, LEVEL.business, LEVEL.boss];

/** Whether they see more than their own records. */
export const leads = ({ level }: Staff): boolean => LEADING.includes(level);

/**
 * Everybody in a department and its sub-departments, including those who have left. A negative id
 * means only the department's own people, without its sub-departments.
 */
export function membersOf(world: World, depId: number): Whose {
  const ids = depId < 0 ? new Set([-depId]) : departmentIds(world.departments, depId);
  return new Set(world.staff.filter((one) => ids.has(one.depId)).map((one) => one.staffId));
}

/** Staff see their own records, a manager the department's, the boss everybody's. */
export function viewOf(world: World, viewer: Staff): Whose {
  if (viewer.level === LEVEL.boss) return new Set(world.staff.map((one) => one.staffId));
  return leads(viewer) ? membersOf(world, viewer.depId) : new Set([viewer.staffId]);
}

export const inBoth = (one: Whose, other: Whose): Whose =>
  new Set([...one].filter((staffId) => other.has(staffId)));

interface Choice {
  depId?: number;
  /** This person's own records. */
  staffId?: number;
  /** What this person sees. */
  viewerId?: number;
}

/** What the caller sees, narrowed by what the request chose. A choice never widens it. */
export function whoseOf({ world, session }: Call, choice: Choice = {}): Whose {
  const { depId, staffId, viewerId } = choice;
  let whose = viewOf(world, session.staff);
  if (depId !== undefined) whose = inBoth(whose, membersOf(world, depId));
  if (staffId !== undefined) whose = inBoth(whose, new Set([staffId]));
  if (viewerId === undefined) return whose;
  const viewer = world.staff.find((one) => one.staffId === viewerId);
  return viewer ? inBoth(whose, viewOf(world, viewer)) : new Set();
}

export const sumOf = <Record>(records: readonly Record[], value: (one: Record) => number): number =>
  records.reduce((sum, one) => sum + value(one), 0);
