/**
 * Lists the names of activity actions and of the events for activity, access, registration,
 * Telegram and now-playing messages, with a guard for the last kind. The part of an action before
 * the dot is a key of the activity event map: "market.listing-created" belongs to `market`.
 */
export const PORTAL_ACTIVITY_ACTIONS = [
  "chat.message-sent",
  "notices.notice-created",
  "market.listing-created",
  "market.listing-favorited",
  "astro.birth-data-saved",
  "motivation.favorite-added",
  "library.entry-created",
  "music.track-favorited",
  "music.playlist-published",
] as const;

/** By service, as are the access events. */
export const PORTAL_ACTIVITY_EVENTS = {
  chat: "chat.user.activity",
  notices: "notices.user.activity",
  market: "market.user.activity",
  astro: "astro.user.activity",
  motivation: "motivation.user.activity",
  library: "library.user.activity",
  music: "music.user.activity",
} as const;

export const PORTAL_ACCESS_EVENTS = {
  union: "union.user.access",
  contacts: "contacts.user.access",
} as const;

export const USER_REGISTERED_EVENT = "auth.user.registered";
export const AUTH_TELEGRAM_CONNECTED_EVENT = "auth.telegram.connected";
export const AUTH_TELEGRAM_DISCONNECTED_EVENT = "auth.telegram.disconnected";

export const PORTAL_NOW_PLAYING_EVENT = "music.user.now-playing";

/** Told by the presence of its field: null there means that the music stopped. */
export function isNowPlayingMessage(message: unknown): message is { nowPlaying: unknown } {
  // `typeof null` is "object" too, so the null check must come before `in`, which throws on null.
  // The field's value stays unknown to the caller.
  return typeof message === "object" && message !== null && "nowPlaying" in message;
}
