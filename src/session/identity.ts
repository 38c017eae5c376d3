import type { CurrentUser } from "./user";

// The identities of a login. They look alike, but each says something else:
//
// - business identity key: which account is logged in, in which session
// - reference account: whose company's staff and dictionaries are kept
// - task identity: whose work a task view or sheet was opened for
// - completion actor scope: whose task completions a journal keeps, across sessions
// - plan identity: who asks the task plan service
// - plan actor scope: whom the task plan service answers about, by its own ids
// - reminder owner: who gets the reminders on this phone

type User = CurrentUser | null | undefined;

export function getBusinessIdentityKey(user: User): string {
  const { contractMode, providerType, cid, sessionId } = user ?? {};
  return [contractMode, providerType, cid, staffKey(user), sessionId]
    .map((part) => part || "")
    .join("|");
}

/** Whose staff, departments and dictionaries are shown; a new session doesn't change that. */
export const referenceAccountKey = (user: User): string =>
  JSON.stringify([user?.providerType, user?.cid, staffText(user), user?.level]);

export interface TaskIdentity {
  readonly sessionId: string;
  readonly phoneSn: string;
  readonly staffId: string;
}

export const taskIdentity = (user: User, phoneSn: string | undefined): TaskIdentity => ({
  sessionId: user?.sessionId || "",
  phoneSn: phoneSn || "",
  staffId: staffText(user),
});

export const isSameTaskIdentity = (one: TaskIdentity, other: TaskIdentity): boolean =>
  one.sessionId === other.sessionId &&
  one.phoneSn === other.phoneSn &&
  one.staffId === other.staffId;

/** Nothing when one of the four ids isn't usable: then completions can't be kept. */
export function completionActorScope(user: User): string | undefined {
  const ids = [user?.staffIdText, user?.customerIdText, user?.regIdText, user?.deviceIdText];
  return ids.every((id) => /^[1-9]\d{0,19}$/.test(id ?? "")) ? JSON.stringify(ids) : undefined;
}

export interface PlanIdentity {
  readonly sessionId: string;
  readonly phoneSn: string;
}

export const planIdentity = (user: User, phoneSn: string | undefined): PlanIdentity => ({
  sessionId: user?.sessionId || "",
  phoneSn: phoneSn || "",
});

/** Both references come from the plan context. */
export const planActorScope = (tenantRef: string, actorRef: string): string =>
  JSON.stringify([tenantRef, actorRef]);

export interface ReminderOwner extends PlanIdentity {
  readonly key: string;
  readonly baseUrl: string;
}

/** Undefined without a session and a serial number. The address is the entrance server's. */
export function reminderOwner(
  user: User,
  phoneSn: string | undefined,
  entranceServerUrl: string,
): ReminderOwner | undefined {
  const identity = planIdentity(user, phoneSn);
  if (!identity.sessionId || !identity.phoneSn) return undefined;
  const baseUrl = entranceServerUrl.replace(/\/$/, "");
  const key = JSON.stringify([baseUrl, identity.sessionId, identity.phoneSn, staffText(user)]);
  return { key, baseUrl, ...identity };
}

/**
 * Tells employees apart. The string comes first, because a long id loses digits as a number.
 * Requests about the user send `ownStaffId()` instead.
 */
export const staffKey = (user: User) => user?.staffIdText || user?.staffId || "";

const staffText = (user: User) => String(staffKey(user));
