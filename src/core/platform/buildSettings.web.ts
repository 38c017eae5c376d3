const page = globalThis as typeof globalThis & { buildSettings?: Record<string, unknown> };

/** The bot that the local server plays. Its token opens nothing else. */
const sampleBotAt = (origin: string) => ({
  url: `${origin}/aibot`,
  token: `sample_${"0".repeat(64)}`,
  normalBotId: "7400000000000000001",
  followBotId: "7400000000000000002",
});

const sampleKnowledgeAt = (origin: string) => ({
  url: `${origin}/knowledge/`,
  shareThumbUrl: `${origin}/knowledge/thumb.png`,
});

/** What the page's address may set. A link can choose the edition, but never a server or a key. */
const EDITION_SETTINGS = ["PRODUCT_ENVIRONMENT", "PELMAR_TEST_BUILD", "PELMAR_PARTNER_BUILD"];

/**
 * One browser build serves every edition: the page says which. Unless it says otherwise, the app
 * talks to the server that served it.
 */
export function buildSettings(): Record<string, unknown> {
  const origin = globalThis.location?.origin;
  const served = origin
    ? { serverOrigin: origin, aiBot: sampleBotAt(origin), knowledgeBase: sampleKnowledgeAt(origin) }
    : {};
  const query = [...new URLSearchParams(globalThis.location?.search)];
  const edition = Object.fromEntries(query.filter(([name]) => EDITION_SETTINGS.includes(name)));
  return { ...served, ...edition, ...page.buildSettings };
}
