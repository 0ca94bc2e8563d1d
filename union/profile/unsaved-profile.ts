import * as v from "valibot";

import { unionProfileSchema } from "../records";
import type { IntentionWeights } from "./intentions";
import type { ProfileChanges } from "./profile-draft";

import { secureStorage, type KeyValueStorage } from "@/platform/secure-storage";
import { createPersistedStore, type PersistedStore } from "@/shell/persisted-store";

/** Changes that the portal may not have yet, should the app end before they are saved. */
export type UnsavedProfile = {
  changes: ProfileChanges;
  /** Null when the goals don't wait. */
  weights: IntentionWeights | null;
};

const weight = v.pipe(v.number(), v.minValue(0), v.maxValue(100));
const unsavedProfileSchema = v.object({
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

type UnsavedProfileStore = PersistedStore<UnsavedProfile | null>;

/** One for each member who uses the phone. */
export function createUnsavedProfiles(
  storage: Pick<KeyValueStorage, "getItem" | "setItem">,
): (memberId: string) => UnsavedProfileStore {
  const stores = new Map<string, UnsavedProfileStore>();
  return (memberId) => {
    const store =
      stores.get(memberId) ??
      createPersistedStore({
        storage,
        key: `tk.unsavedUnionProfile.${memberId}`,
        initial: null,
        parse: parseUnsaved,
        serialize: (unsaved) => JSON.stringify(unsaved),
      });
    stores.set(memberId, store);
    return store;
  };
}

export const unsavedProfileOf = createUnsavedProfiles(secureStorage);
