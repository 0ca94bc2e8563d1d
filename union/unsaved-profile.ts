import * as v from "valibot";

import type { IntentionWeights } from "./intentions";
import type { ProfileChanges } from "./profile-draft";
import { unionProfileSchema } from "./records";

import { secureStorage, type KeyValueStorage } from "@/platform/secure-storage";
import { createPersistedStore, type PersistedStore } from "@/shell/persisted-store";

/** Changes that the portal may not have yet, should the app end before they are saved. */
export type UnsavedProfile = {
  memberId: string;
  changes: ProfileChanges;
  /** Null when the goals don't wait. */
  weights: IntentionWeights | null;
};

const weight = v.pipe(v.number(), v.minValue(0), v.maxValue(100));
const unsavedProfileSchema = v.object({
  memberId: v.string(),
  changes: v.partial(v.omit(unionProfileSchema, ["about", "status", "languages", "intentions"])),
  weights: v.nullable(v.object({ family: weight, business: weight, friendship: weight, service: weight })),
});

function parseUnsaved(text: string | null): UnsavedProfile | null {
  try {
    const stored = v.safeParse(unsavedProfileSchema, JSON.parse(text ?? "null"));
    return stored.success ? stored.output : null;
  } catch {
    return null;
  }
}

export function createUnsavedProfileStore(
  storage: Pick<KeyValueStorage, "getItem" | "setItem">,
): PersistedStore<UnsavedProfile | null> {
  return createPersistedStore({
    storage,
    key: "tk.unsavedUnionProfile",
    initial: null,
    parse: parseUnsaved,
    serialize: (unsaved) => JSON.stringify(unsaved),
  });
}

export const unsavedProfileStore = createUnsavedProfileStore(secureStorage);
