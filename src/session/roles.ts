import { currentLogin } from "./currentLogin";

/** Role levels of the user; what somebody may see depends on them. */
export const roleType = {
  staff: 10,
  spacial: 11,
  operator: 15,
  operatorManger: 16,
  depManager: 20,
  administrative: 23,
  business: 24,
  brand: 25,
  boss: 30,
} as const;

const hasLevel =
  (...levels: number[]) =>
  (): boolean =>
    levels.includes(currentLogin.user?.level || roleType.staff);

export const isStaff = hasLevel(roleType.staff);
export const isSpacialStaff = hasLevel(roleType.spacial);
export const isOperator = hasLevel(roleType.operator, roleType.operatorManger);
export const isManager = hasLevel(roleType.depManager, roleType.boss);
export const isManagerPeople = hasLevel(
  roleType.depManager,
  roleType.boss,
  roleType.operatorManger,
);
export const isBusinessUser = hasLevel(roleType.business);
export const isAdmin = hasLevel(roleType.boss);

/**
 * Whether this is the user's own id. A number and a string don't match, unless the login has its id
 * only as a string.
 */
export function isSelf(staffId: unknown): boolean {
  const { staffId: own, staffIdText } = currentLogin.user ?? {};
  return typeof own === "number" ? own === staffId : staffIdText === String(staffId);
}
