/**
 * Counts the logins of this run: the count rises when another account or session takes over, and
 * with each logout. What was asked for under an older count belongs to somebody else.
 */
let count = 0;

export const loginCount = (): number => count;

export function countLogin(): void {
  count += 1;
}
