/*
 * Loads and patches the notification preferences at one path. Both requests name the same reply
 * schema, so a save resolves to the full preferences and not just to the switch that was sent.
 */
import * as v from "valibot";

import type { ApiClient } from "@/shell/api/api-client";
import { maybe } from "@/shell/api/schema";

const notificationPreferencesSchema = v.object({
  /** The switch for everything. It is moved on the site only. */
  enabled: v.boolean(),
  chat: v.boolean(),
  /** Null: as for the chat. */
  calls: maybe(v.boolean()),
});

export type NotificationPreferences = v.InferOutput<typeof notificationPreferencesSchema>;
/**
 * `enabled` is not among the keys, so a patch literal that names it does not compile.
 */
export type NotificationSwitchKey = "chat" | "calls";

export type NotificationPreferencesApi = {
  load(): Promise<NotificationPreferences>;
  save(patch: Partial<Record<NotificationSwitchKey, boolean>>): Promise<NotificationPreferences>;
};

export function createNotificationPreferencesApi(api: ApiClient): NotificationPreferencesApi {
  const path = "/notifications/preferences";
  const reply = notificationPreferencesSchema;
  return {
    load: () => api.request(path, { reply }),
    save: (patch) => api.request(path, { method: "PATCH", body: patch, reply }),
  };
}
