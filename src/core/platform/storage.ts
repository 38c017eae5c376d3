/*
 * Keeps text under string keys in two stores, an open one whose keys can be listed and a protected
 * one. Calls go straight to the libraries, but a failed write to the open store passes through
 * `notSaved` first.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";
import * as SecureStore from "expo-secure-store";
import { notSaved } from "./notSaved";
import type { DeviceStorage, OpenStorage } from "./types";

export const deviceStorage: OpenStorage = {
  getItem: (key) => AsyncStorage.getItem(key),
  setItem: (key, value) => AsyncStorage.setItem(key, value).catch(notSaved),
  removeItem: (key) => AsyncStorage.removeItem(key),
  getAllKeys: () => AsyncStorage.getAllKeys(),
};

/** Encrypted by the phone's own key store. */
export const protectedStorage: DeviceStorage = {
  getItem: (key) => SecureStore.getItemAsync(key),
  setItem: (key, value) => SecureStore.setItemAsync(key, value),
  removeItem: (key) => SecureStore.deleteItemAsync(key),
};
