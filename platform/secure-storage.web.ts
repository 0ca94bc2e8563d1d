import type { KeyValueStorage } from "./secure-storage";

/** A browser has no encrypted storage of its own; localStorage under the phone's key names stands in. */
export const secureStorage: KeyValueStorage = {
  getItem: async (key) => window.localStorage.getItem(key),
  setItem: async (key, value) => window.localStorage.setItem(key, value),
  deleteItem: async (key) => window.localStorage.removeItem(key),
};
