import { createQuietNotificationChannel } from "@/platform/local-notifications";

/** The one in which the phone's player shows itself. Made by the player, it would have no name that says anything. */
export const PLAYBACK_CHANNEL_ID = "expo_audio_channel";
const PLAYBACK_CHANNEL_NAME = "Медиатека: воспроизведение";

let creation: Promise<void> | null = null;

/** Never fails. Creates the channel once; when that failed, the next call tries again. */
export function ensurePlaybackChannel(): Promise<void> {
  creation ??= createQuietNotificationChannel({
    id: PLAYBACK_CHANNEL_ID,
    name: PLAYBACK_CHANNEL_NAME,
    description: "Что играет в Медиатеке: пауза и перемотка из шторки и с экрана блокировки.",
  }).catch(() => {
    creation = null;
  });
  return creation;
}
