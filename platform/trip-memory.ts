import * as SecureStore from "expo-secure-store";

/**
 * What must outlive the trip to the sign-in page and back. A phone short of memory ends the app behind the
 * browser, so storage keeps it too, for as long as such a trip may take.
 */
export type TripMemory = {
  get(key: string): string | null;
  set(key: string, value: string | null): void;
};

/** Whether all else that the app holds is still there after the trip, mostly. */
export const memoryOutlivesTrip: boolean = true;

const TRIP_LIMIT_MS = 30 * 60_000;

const held = new Map<string, string | null>();

/** Left by the app's former run. */
function readStored(key: string): string | null {
  try {
    const [, keptAt, value] = /^(\d+) (.*)$/s.exec(SecureStore.getItem(key) ?? "") ?? [];
    return value !== undefined && Date.now() - Number(keptAt) < TRIP_LIMIT_MS ? value : null;
  } catch {
    return null;
  }
}

async function store(key: string, value: string | null): Promise<void> {
  if (value === null) await SecureStore.deleteItemAsync(key);
  else await SecureStore.setItemAsync(key, `${Date.now()} ${value}`);
}

export const tripMemory: TripMemory = {
  get(key) {
    if (!held.has(key)) held.set(key, readStored(key));
    return held.get(key) ?? null;
  },
  set(key, value) {
    if (tripMemory.get(key) === value) return;
    held.set(key, value);
    // Storage that fails leaves it in memory, which mostly is enough.
    store(key, value).catch(() => undefined);
  },
};
