import { appStorage, LOGIN_KEY, StoredItemNotFound } from "./appStorage";

/**
 * Counts the logins of this run: the count rises when another account or session takes over, and
 * with each logout. An answer to a request made under an older count belongs to an earlier login.
 */
let count = 0;

export const loginCount = (): number => count;

export function raiseLoginCount(): void {
  count += 1;
}

/** Counts how often the server has said that the business session is good. */
let confirmations = 0;

export const confirmationCount = (): number => confirmations;

export function countConfirmation(): void {
  confirmations += 1;
}

interface LoginRecord {
  sessionId?: string;
  /** Records of older versions keep the user here. */
  data?: { sessionId?: string };
}

/** The session of the stored login, if there is one. */
export async function storedSessionId(): Promise<string | undefined> {
  try {
    const stored = await appStorage.load<LoginRecord | null>({ key: LOGIN_KEY });
    return stored?.sessionId || stored?.data?.sessionId;
  } catch (error) {
    if (error instanceof StoredItemNotFound) return undefined;
    throw error;
  }
}
