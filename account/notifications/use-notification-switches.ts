import { useEffect, useState } from "react";

import { createNotificationPreferencesApi } from "./notification-preferences-api";
import { createNotificationSaves, hasFailedSave } from "./notification-saves";
import {
  notificationSwitchCopy,
  notificationSwitchesHint,
  notificationSwitchValues,
} from "./notification-switches";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";

export type NotificationSwitches = ReturnType<typeof useNotificationSwitches>;

/** What the member is told about. Each switch moves at once, and back if the server refuses. */
export function useNotificationSwitches() {
  const { api } = useSession();
  const [{ preferences, saves, load, set }] = useState(() =>
    createNotificationSaves(createNotificationPreferencesApi(api)),
  );
  const { data, error } = useStore(preferences);
  const changes = useStore(saves);
  const { waiting } = changes;
  const failed = data !== null && hasFailedSave(changes, data);

  useEffect(() => void load(), [load]);
  useReloadWhenOnline(error !== null || failed, () => void load());

  if (data === null) return { switches: null, error };
  const values = notificationSwitchValues({ ...data, ...waiting });
  return {
    hint: notificationSwitchesHint(data.enabled),
    switches: notificationSwitchCopy(values).map((row) => ({
      ...row,
      on: values[row.key],
      disabled: !data.enabled || row.key in waiting,
      onChange: (on: boolean) => void set(row.key, on),
    })),
    error: failed ? "Не удалось сохранить. Попробуйте ещё раз." : null,
  };
}
