const page = globalThis as typeof globalThis & { buildSettings?: Record<string, unknown> };

/**
 * One browser build serves every edition: the page says which. Unless it says otherwise, the app
 * talks to the server that served it.
 */
export function buildSettings(): Record<string, unknown> {
  const origin = globalThis.location?.origin;
  const served = origin ? { serverOrigin: origin } : {};
  return { ...served, ...page.buildSettings };
}
