import type { TripMemory } from "./trip-memory";

export const memoryOutlivesTrip = false;

/** In the browser the sign-in page replaces the app's page, so the tab's session storage carries it over. */
export const tripMemory: TripMemory = {
  get: (key) => window.sessionStorage.getItem(key),
  set(key, value) {
    if (value === null) window.sessionStorage.removeItem(key);
    else window.sessionStorage.setItem(key, value);
  },
};
