import { useEffect, useState } from "react";

import { describeIdentitiesError } from "../identities-api";
import { telegramLaunch } from "../telegram-launch";
import {
  createTelegramNotificationsApi,
  type TelegramNotificationStatus,
} from "./telegram-notifications-api";

import { loadTelegramWebApp } from "@/platform/telegram";
import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { createLoadedRecord, trackChange } from "@/shell/loaded-record";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { useSingleAction } from "@/shell/use-single-action";

/** What the section shows and does. The account screen loads it together with its own records. */
export type TelegramNotifications = {
  connected: boolean;
  enabled: boolean;
  busy: boolean;
  error: string | null;
  onToggle: (enabled: boolean) => void;
  onEnable: () => void;
};

/** The answer of an action, or in words why it has none. */
type Outcome = TelegramNotificationStatus | string;

export function useTelegramNotifications(): TelegramNotifications {
  const { api } = useSession();
  const [{ telegram, record }] = useState(() => {
    const client = createTelegramNotificationsApi(api);
    return { telegram: client, record: createLoadedRecord(client.status, describeIdentitiesError) };
  });
  const { data: status, error: loadError } = useStore(record);
  /** `enabled`: as the member wanted it. */
  const [failure, setFailure] = useState<{ enabled: boolean; message: string } | null>(null);
  const { busy, run } = useSingleAction();

  useEffect(() => void record.load(), [record]);
  useReloadWhenOnline(loadError !== null, () => void record.load());

  const change = (enabled: boolean, action: () => Promise<Outcome>) =>
    run(async () => {
      setFailure(null);
      const outcome = await trackChange(action()).catch(describeIdentitiesError);
      if (typeof outcome !== "string") return record.take(outcome);
      setFailure({ enabled, message: outcome });
      // The answer alone may have been lost.
      await record.load();
    });
  const isDone = status?.connected === true && failure?.enabled === status.enabled;
  return {
    connected: status?.connected ?? false,
    enabled: status?.enabled ?? true,
    busy,
    error: isDone ? null : (failure?.message ?? null),
    onToggle: (enabled) => change(enabled, () => telegram.setEnabled(enabled)),
    onEnable: () => change(true, () => enableInTelegram(telegram.enable)),
  };
}

/** Telegram asks the member first: without permission the bot could write nothing. */
async function enableInTelegram(enable: (initData: string) => Promise<Outcome>): Promise<Outcome> {
  const webApp = loadTelegramWebApp();
  if (!telegramLaunch || !webApp?.requestWriteAccess) {
    return "Обновите Telegram до последней версии и попробуйте снова.";
  }
  const allowed = await new Promise<boolean>((resolve) => webApp.requestWriteAccess?.(resolve));
  return allowed ? enable(telegramLaunch.initData) : "Доступ не выдан — боту нечем будет написать.";
}
