import { secureStorage } from "@/platform/secure-storage";

export const UNION_PREF_KEYS = {
  swipeHint: "tk.union.swipeHintSeen",
  photoHint: "tk.union.photoHintSeen",
  density: "tk.union.gridDensity",
} as const;

export type DeckHint = "swipeHint" | "photoHint";
/** How many candidates stand in a row of the grid. */
export type GridDensity = 2 | 3;

export const DEFAULT_DENSITY: GridDensity = 2;

export function parseSeen(value: string | null): boolean {
  return value === "1";
}

export function parseDensity(value: string | null): GridDensity {
  return value === "3" ? 3 : DEFAULT_DENSITY;
}

/** A hint that may have been seen is shown again rather than never. */
export async function readHintSeen(hint: DeckHint): Promise<boolean> {
  return parseSeen(await read(UNION_PREF_KEYS[hint]));
}

export function rememberHintSeen(hint: DeckHint): Promise<void> {
  return write(UNION_PREF_KEYS[hint], "1");
}

export async function readDensity(): Promise<GridDensity> {
  return parseDensity(await read(UNION_PREF_KEYS.density));
}

export function writeDensity(density: GridDensity): Promise<void> {
  return write(UNION_PREF_KEYS.density, String(density));
}

async function read(key: string): Promise<string | null> {
  try {
    return await secureStorage.getItem(key);
  } catch {
    return null;
  }
}

async function write(key: string, value: string): Promise<void> {
  try {
    await secureStorage.setItem(key, value);
  } catch {
    // It holds until the screen is left.
  }
}
