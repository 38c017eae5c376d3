/** What the app can be waiting for. */
export type Wait = "read" | "write" | "request";

const ANY: readonly Wait[] = ["read", "write", "request"];

/**
 * What can go wrong, and during which waits. The HTTP client retries a lost request, so a network
 * failure lasts until the step has ended.
 */
const MISHAPS = {
  "dies before": ["write", "request"],
  "dies after": ["write", "request"],
  /** The request arrives after the server has answered that it has no receipt, or at the end. */
  "dies with the request on its way": ["request"],
  "request arrives late": ["request"],
  /** The request is delayed, and arrives just before it is sent again. */
  "request meets its resend": ["request"],
  "request is lost": ["request"],
  "answer is lost": ["request"],
  /** The network is back at once, so the client's retry gets through. */
  "answer is lost once": ["request"],
  "write fails": ["write"],
  /** It is done, but the app learns this only after the next step has got as far as it can. */
  "is slow": ["write", "request"],
  "new session": ANY,
  /** The first employee is logged in again at the end, or at the next such mishap. */
  "another employee": ANY,
  "another employee and back": ANY,
} satisfies Record<string, readonly Wait[]>;

export type Mishap = keyof typeof MISHAPS;

export const ALL_MISHAPS = Object.keys(MISHAPS) as Mishap[];

export const canHappen = (mishap: Mishap, wait: Wait): boolean =>
  (MISHAPS[mishap] as readonly Wait[]).includes(wait);
