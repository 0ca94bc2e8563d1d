/**
 * What must outlive the trip to the sign-in page and back, but not the process. On the phone the app
 * stays in memory behind the browser, so memory is enough.
 */
export type TripMemory = {
  get(key: string): string | null;
  set(key: string, value: string | null): void;
};

const held = new Map<string, string>();

export const tripMemory: TripMemory = {
  get: (key) => held.get(key) ?? null,
  set(key, value) {
    if (value === null) held.delete(key);
    else held.set(key, value);
  },
};
