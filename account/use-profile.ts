import { useEffect, useState } from "react";

import { createProfileApi, describeProfileError, type ProfileApi, type ProfileRecord } from "./profile-api";

import { isRefusal } from "@/shell/api/refusal";
import { createLoadedRecord } from "@/shell/loaded-record";
import { useSession } from "@/shell/session/session-context";
import { useLateFailure } from "@/shell/use-late-failure";
import { useLoadedRecord } from "@/shell/use-loaded-record";

/** The member's record with the ways to change it. */
export type Profile = {
  api: ProfileApi;
  record: ProfileRecord;
  /**
   * Takes only what its request has changed from an answer. Photo and fields are sent side by side, so the answer
   * to one may still hold the former value of the other.
   */
  takePhoto: (answer: ProfileRecord) => void;
  takeFields: (answer: ProfileRecord) => void;
  /** The words for a failed change. A member who has left the screen meanwhile is told in an alert. */
  describeFailure: (error: unknown, fallback?: string) => string;
};

/** The member's own record as the portal has it. Every screen hears of its changes at once. */
export function useProfile() {
  const { api: client, takeUser } = useSession();
  const [{ api, loaded }] = useState(() => {
    const profile = createProfileApi(client);
    const describe = (error: unknown) => describeProfileError(error, "Не удалось загрузить профиль.");
    return { api: profile, loaded: createLoadedRecord(profile.me, describe) };
  });
  const { data, error, loading } = useLoadedRecord(loaded);
  // A change whose answer was lost shows only here otherwise.
  useEffect(() => {
    if (data) takeUser(data);
  }, [data, takeUser]);

  const tellLate = useLateFailure("Профиль не изменился");

  const take = (merge: (shown: ProfileRecord) => ProfileRecord) => {
    const shown = loaded.get().data;
    if (shown === null) return;
    const record = merge(shown);
    loaded.take(record);
    takeUser(record);
  };
  const profile: Profile | null = data && {
    api,
    record: data,
    takePhoto: ({ avatarUrl }) => take((shown) => ({ ...shown, avatarUrl })),
    takeFields: (answer) => take(({ avatarUrl }) => ({ ...answer, avatarUrl })),
    describeFailure(failure, fallback) {
      const message = describeProfileError(failure, fallback);
      tellLate(failure, message);
      // The answer alone may have been lost.
      if (!isRefusal(failure)) void loaded.load();
      return message;
    },
  };
  return { profile, error, loading, load: () => void loaded.load() };
}
