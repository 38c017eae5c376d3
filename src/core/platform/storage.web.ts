import type { DeviceStorage, OpenStorage } from "./types";

export const deviceStorage: OpenStorage = {
  getItem: async (key) => localStorage.getItem(key),
  setItem: async (key, value) => localStorage.setItem(key, value),
  removeItem: async (key) => localStorage.removeItem(key),
  getAllKeys: async () =>
    Array.from({ length: localStorage.length }, (_, index) => localStorage.key(index) ?? ""),
};

/** A browser has no protected store; the browser form holds sample data only. */
export const protectedStorage: DeviceStorage = deviceStorage;
