import { afterEach } from "vitest";

// Node.js has no localStorage, which the browser half of the device storage uses.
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

// Unmounts what a test has rendered, so that the next test starts with an empty page.
if (globalThis.document) afterEach((await import("@testing-library/react")).cleanup);
