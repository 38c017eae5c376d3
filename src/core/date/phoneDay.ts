/**
 * Today by the phone's own calendar, as "YYYY-MM-DD". Needs no date library: the first screen loads
 * none.
 */
export function phoneDay(): string {
  const now = new Date();
  return new Date(now.getTime() - now.getTimezoneOffset() * 60_000).toISOString().slice(0, 10);
}
