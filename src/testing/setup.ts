import { afterEach } from "vitest";

// Node.js has no localStorage; the browser half of the device storage stands on it.
if (!globalThis.localStorage) {
  const items = new Map<string, string>();
  globalThis.localStorage = {
    getItem: (key: string) => items.get(key) ?? null,
    setItem: (key: string, value: string) => void items.set(key, String(value)),
    removeItem: (key: string) => void items.delete(key),
    clear: () => items.clear(),
    key: (index: number) => [...items.keys()][index] ?? null,
    get length() {
      return items.size;
    },
  };
}

// What a test has drawn doesn't stand in the next one's page.
if (globalThis.document) afterEach((await import("@testing-library/react")).cleanup);
