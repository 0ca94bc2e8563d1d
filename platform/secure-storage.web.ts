import type { KeyValueStorage } from "./secure-storage";

/** A browser has no encrypted storage of its own; localStorage under the phone's key names stands in. */
export const secureStorage: KeyValueStorage = {
  getItem: async (key) => window.localStorage.getItem(key),
  setItem: async (key, value) => window.localStorage.setItem(key, value),
  deleteItem: async (key) => window.localStorage.removeItem(key),
};

// Another window has signed the member out: this one would go on under the name of whoever signs in next.
window.addEventListener("storage", ({ key, newValue }) => {
  if (key === "tk.refreshToken" && newValue === null) window.location.reload();
});
