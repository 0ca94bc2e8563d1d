import * as v from "valibot";

import type { ApiClient } from "@/shell/api/api-client";

const telegramNotificationStatusSchema = v.object({
  /** The bot may write to the member. */
  connected: v.boolean(),
  enabled: v.boolean(),
});

export type TelegramNotificationStatus = v.InferOutput<typeof telegramNotificationStatusSchema>;

export type TelegramNotificationsApi = {
  status(): Promise<TelegramNotificationStatus>;
  setEnabled(enabled: boolean): Promise<TelegramNotificationStatus>;
  enable(initData: string): Promise<TelegramNotificationStatus>;
};

export function createTelegramNotificationsApi(api: ApiClient): TelegramNotificationsApi {
  const path = "/notifications/telegram";
  const reply = telegramNotificationStatusSchema;
  return {
    status: () => api.request(path, { reply }),
    setEnabled: (enabled) => api.request(path, { method: "PUT", body: { enabled }, reply }),
    enable: (initData) => api.request(`${path}/enable`, { method: "POST", body: { initData }, reply }),
  };
}
