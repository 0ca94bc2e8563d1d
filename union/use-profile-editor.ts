import { useIsFocused, useRouter } from "expo-router";
import { useEffect, useState } from "react";

import { hasCompleteUnionLocation } from "./home-location";
import { createProfileAutosave, type ProfileAutosave } from "./profile-autosave";
import { createUnionApi } from "./union-api";
import { unsavedProfileStore } from "./unsaved-profile";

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
    unsaved: unsavedProfileStore,
  });
  autosaves.set(api, autosave);
  registerBeforeSignOut(autosave.saveNow);
  return autosave;
}

/** The member's matchmaking profile in its editor. Without a home location the screen gives way to that question. */
export function useProfileEditor() {
  const router = useRouter();
  const session = useSession();
  const focused = useIsFocused();
  const inView = useInView();
  const [autosave] = useState(() => autosaveOf(session));
  const [formerLoads] = useState(() => autosave.get().loads);
  const { loads, loadError, saveState, saveError, ...state } = useStore(autosave);
  const loaded = loads > formerLoads ? state.profile : null;
  const lacksLocation = loaded !== null && !hasCompleteUnionLocation(loaded.account);

  useEffect(() => void autosave.open(), [autosave]);
  useEffect(() => (inView ? autosave.enter() : undefined), [autosave, inView]);
  useEffect(() => {
    if (lacksLocation && focused) router.replace("/union/location");
  }, [lacksLocation, focused, router]);
  useReloadWhenOnline(loaded === null && loadError !== null, () => void autosave.open());
  useReloadWhenOnline(saveError !== null, () => void autosave.saveNow());

  return { autosave, profile: lacksLocation ? null : loaded, loadError, saveState, saveError };
}
