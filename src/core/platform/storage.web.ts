import type { DeviceStorage } from "./types";

export const deviceStorage: DeviceStorage = {
  getItem: async (key) => localStorage.getItem(key),
  setItem: async (key, value) => localStorage.setItem(key, value),
  removeItem: async (key) => localStorage.removeItem(key),
};

/** A browser has no protected store; the browser form holds sample data only. */
export const protectedStorage = deviceStorage;
