import { logFailure } from "@/core/log/failure";
import { appStorage, LOGIN_KEY } from "@/core/storage/appStorage";
import { normalizeStoredBusinessUser } from "./contract";
import { staffKey } from "./identity";
import type { CurrentUser } from "./user";

const USER_ID_KEY = "userLoginId";

/** The record can be read as soon as this returns; its writing isn't waited for. */
export function saveUser(user: CurrentUser | undefined): void {
  save(LOGIN_KEY, user ?? null);
}

export function saveUserId(user: CurrentUser): void {
  const userId = staffKey(user);
  if (userId) save(USER_ID_KEY, { userId });
}

/**
 * The user of the last run, brought into today's shape. Nothing when none is stored, or when the
 * record breaks the session contract; such a record stays as it is. Demo users are kept unchecked.
 */
export async function loadStoredUser(isDemo: boolean): Promise<CurrentUser | undefined> {
  try {
    const stored = await appStorage.load<CurrentUser | null>({ key: LOGIN_KEY });
    if (!stored || isDemo) return stored ?? undefined;
    const user = normalizeStoredBusinessUser(stored);
    if (user.contractMode !== stored.contractMode) saveUser(user);
    return user;
  } catch {
    return undefined;
  }
}

function save(key: string, data: unknown): void {
  appStorage.save({ key, data }).catch((error) => logFailure(`saving ${key}`, error));
}
