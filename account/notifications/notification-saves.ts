import type {
  NotificationPreferences,
  NotificationPreferencesApi,
  NotificationSwitchKey,
} from "./notification-preferences-api";
import { notificationSwitchValues } from "./notification-switches";

import { createLoadedRecord, trackChange } from "@/shell/loaded-record";
import { createStore, type ReadableStore } from "@/shell/store";

type Saves = {
  /** As the member set them, until the server has answered for each. */
  waiting: Partial<Record<NotificationSwitchKey, boolean>>;
  /** The same of those whose last save failed. */
  failed: Partial<Record<NotificationSwitchKey, boolean>>;
};

export type NotificationSaves = {
  preferences: ReadableStore<{ data: NotificationPreferences | null; error: string | null }>;
  saves: ReadableStore<Saves>;
  load: () => Promise<void>;
  set: (key: NotificationSwitchKey, on: boolean) => Promise<void>;
};

/** Not where the server has saved it after all: told to try again, the member would undo it. */
export function hasFailedSave({ failed }: Saves, stored: NotificationPreferences): boolean {
  const { chat, calls } = notificationSwitchValues(stored);
  return (failed.chat ?? chat) !== chat || (failed.calls ?? calls) !== calls;
}

/**
 * The preferences as the server has them, and beside them what is on its way there. A save that fails so takes back
 * nothing but its own switch.
 */
export function createNotificationSaves(api: NotificationPreferencesApi): NotificationSaves {
  const preferences = createLoadedRecord(api.load, () => "Не удалось загрузить настройки уведомлений.");
  const saves = createStore<Saves>({ waiting: {}, failed: {} });
  // One after another: of two answers that cross, the older would undo what the newer says.
  let last: Promise<void> = Promise.resolve();

  const settle = (key: NotificationSwitchKey, succeeded: boolean) => {
    const { [key]: wanted, ...waiting } = saves.get().waiting;
    const { [key]: _former, ...failed } = saves.get().failed;
    saves.set({ waiting, failed: succeeded ? failed : { ...failed, [key]: wanted } });
  };

  async function save(key: NotificationSwitchKey, on: boolean): Promise<void> {
    try {
      preferences.take(await api.save({ [key]: on }));
      settle(key, true);
    } catch {
      settle(key, false);
      // The answer alone may have been lost.
      void preferences.load();
    }
  }

  return {
    preferences,
    saves,
    load: preferences.load,
    set(key, on) {
      const { waiting, failed } = saves.get();
      if (key in waiting) return last;
      saves.set({ waiting: { ...waiting, [key]: on }, failed });
      last = trackChange(last.then(() => save(key, on)));
      return last;
    },
  };
}
