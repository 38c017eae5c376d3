import { notSaved } from "./notSaved";
import type { DeviceStorage, OpenStorage } from "./types";

const store = async (key: string, value: string) => localStorage.setItem(key, value);

export const deviceStorage: OpenStorage = {
  getItem: async (key) => localStorage.getItem(key),
  setItem: (key, value) => store(key, value).catch(notSaved),
  removeItem: async (key) => localStorage.removeItem(key),
  getAllKeys: async () =>
    Array.from({ length: localStorage.length }, (_, index) => localStorage.key(index) ?? ""),
};

/** A browser has no protected store; the browser form holds sample data only. */
export const protectedStorage: DeviceStorage = deviceStorage;
