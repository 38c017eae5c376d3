/**
 * Looks up the global `fetch` at each call, so one stubbed later is used.
 */
export const streamFetch: typeof fetch = (input, init) => fetch(input, init);
