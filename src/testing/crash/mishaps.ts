/** What the app can be waiting for. */
export type Wait = "read" | "write" | "request";

const ANY: readonly Wait[] = ["read", "write", "request"];

/**
 * What can go wrong, and at which waits. The client repeats a lost request by itself, so a network
 * that fails stays down until the step has ended.
 */
const MISHAPS = {
  "dies before": ["write", "request"],
  "dies after": ["write", "request"],
  /** The request reaches the server after its receipt was asked for in vain, or at the very end. */
  "dies with the request on its way": ["request"],
  "request arrives late": ["request"],
  /** It is on its way for longer, and arrives just before it is sent again. */
  "request meets its resend": ["request"],
  "request is lost": ["request"],
  "answer is lost": ["request"],
  /** The network is back at once, so the client's own repetition gets through. */
  "answer is lost once": ["request"],
  "write fails": ["write"],
  /** It has happened, but the app hears of it only after the next step has got as far as it can. */
  "is slow": ["write", "request"],
  "new session": ANY,
  /** The first employee comes back at the end, or at the next such mishap. */
  "another employee": ANY,
  "another employee and back": ANY,
} satisfies Record<string, readonly Wait[]>;

export type Mishap = keyof typeof MISHAPS;

export const ALL_MISHAPS = Object.keys(MISHAPS) as Mishap[];

export const canHappen = (mishap: Mishap, wait: Wait): boolean =>
  (MISHAPS[mishap] as readonly Wait[]).includes(wait);
