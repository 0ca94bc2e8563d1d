import { useEffect, useState } from "react";

import { createProfileApi, describeProfileError, type ProfileApi, type ProfileRecord } from "./profile-api";

import { unlessArrived } from "@/shell/api/send-once";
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
  /** The words for a photo that failed. A member who has left the screen meanwhile is told in an alert. */
  describeFailure: (error: unknown, fallback: string) => string;
};

/** The member's own record as the portal has it. Every screen hears of its changes at once. */
export function useProfile() {
  const { api: client, takeUser } = useSession();
  const [{ api, loaded }] = useState(() => {
    const profile = createProfileApi(client);
    const describe = (error: unknown) => describeProfileError(error, "Не удалось загрузить профиль.");
    const loaded = createLoadedRecord(profile.me, describe);
    return { api: lookingAgain(profile, () => loaded.get().data?.avatarUrl), loaded };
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
      return message;
    },
  };
  return { profile, error, loading, load: () => void loaded.load() };
}

/** The same client, but a change whose answer was lost only fails when the record doesn't have it. */
function lookingAgain(api: ProfileApi, shownPhoto: () => string | null | undefined): ProfileApi {
  const change = (answer: Promise<ProfileRecord>, isMade: (stored: ProfileRecord) => boolean) =>
    unlessArrived(answer, async () => {
      const stored = await api.me();
      return isMade(stored) ? stored : null;
    });
  return {
    me: api.me,
    update: (body) =>
      change(api.update(body), (stored) => JSON.stringify({ ...stored, ...body }) === JSON.stringify(stored)),
    uploadAvatar(formData) {
      const former = shownPhoto();
      return change(
        api.uploadAvatar(formData),
        ({ avatarUrl }) => avatarUrl !== null && avatarUrl !== former,
      );
    },
    deleteAvatar: () => change(api.deleteAvatar(), ({ avatarUrl }) => avatarUrl === null),
  };
}
