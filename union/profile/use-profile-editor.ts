import { useIsFocused, useRouter } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";

import { hasCompleteUnionLocation } from "../home-location";
import { createUnionApi } from "../union-api";
import { createProfileAutosave, type ProfileAutosave } from "./profile-autosave";
import { unsavedProfileOf } from "./unsaved-profile";

import type { ApiClient } from "@/shell/api/api-client";
import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { useSession, type SessionValue } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { useInView } from "@/shell/use-app-in-front";

/** One for as long as the app runs: what could not be saved waits there for the next time the editor opens. */
const autosaves = new WeakMap<ApiClient, ProfileAutosave>();

function autosaveOf({ api, signInMark, registerBeforeSignOut }: SessionValue): ProfileAutosave {
  const existing = autosaves.get(api);
  if (existing) return existing;
  const autosave = createProfileAutosave({
    union: createUnionApi(api),
    signInMark,
    unsaved: unsavedProfileOf,
  });
  autosaves.set(api, autosave);
  registerBeforeSignOut(autosave.endForSignOut);
  return autosave;
}

/** What the app was closed over goes out as soon as the member is back in matchmaking, which a push may have opened. */
export function useUnsavedProfile(): void {
  const session = useSession();
  const memberId = session.user?.id;
  const save = useEffectEvent(async (owner: string) => {
    const autosave = autosaveOf(session);
    if (autosave.holdsProfile()) return;
    if ((await unsavedProfileOf(owner).load()) !== null) await autosave.open();
  });
  useEffect(() => {
    if (memberId !== undefined) void save(memberId);
  }, [memberId]);
}

/** The member's matchmaking profile in its editor. Without a home location the screen gives way to that question. */
export function useProfileEditor() {
  const router = useRouter();
  const session = useSession();
  const focused = useIsFocused();
  const inView = useInView();
  const [autosave] = useState(() => autosaveOf(session));
  const [{ formerLoads, hasFormer }] = useState(() => ({
    formerLoads: autosave.get().loads,
    hasFormer: autosave.holdsProfile(),
  }));
  const { loads, loadError, saveState, saveError, ...state } = useStore(autosave);
  const isLoaded = loads > formerLoads;
  // What is held shows at once: the load may wait long for a save under way.
  const held = isLoaded || hasFormer ? state.profile : null;
  const hasLocation = held !== null && hasCompleteUnionLocation(held.account);
  const lacksLocation = isLoaded && !hasLocation;

  useEffect(() => void autosave.open(), [autosave]);
  useEffect(() => (inView ? autosave.enter() : undefined), [autosave, inView]);
  useEffect(() => {
    if (lacksLocation && focused) router.replace("/union/location");
  }, [lacksLocation, focused, router]);
  useReloadWhenOnline(!isLoaded && loadError !== null, () => void autosave.open());
  useReloadWhenOnline(saveError !== null, () => void autosave.saveNow());

  return { autosave, profile: hasLocation ? held : null, loadError, saveState, saveError };
}
