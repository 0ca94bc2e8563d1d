/*
 * Keeps the members' inboxes, notification preferences and Telegram settings in memory, and serves
 * the routes that read and change them. Other areas get two functions back: notify stores an item
 * and may push it, push only sends. The three maps are replaced whole at each seeding, so the
 * helpers look them up at the time of the call. Members without an entry get defaults, which are
 * stored only once something is changed.
 */
import { randomUUID } from "node:crypto";

import { DAY_MS, type StoredMember } from "../members";
import type { Portal } from "../portal";
import { readFlag, readIds, readText } from "../server/input";
import { PortalError } from "../server/portal-error";
import type { Push } from "../server/push-hub";
import { seedInbox } from "./notifications-seed";

import type { InboxItem } from "@/account/notifications/inbox-rules";

/**
 * Without calls, calls follow the chat flag; see push below.
 */
type Preferences = { enabled: boolean; chat: boolean; calls?: boolean };
type TelegramDelivery = { connected: boolean; enabled: boolean };
/**
 * stale is reported but doesn't count towards reachable.
 */
type DeliveryStatus = { app: number; web: number; telegram: number; stale: number; reachable: boolean };

export type Notifications = {
  /** Puts a notification into the member's inbox and sends it to their devices. */
  notify: (userId: string, item: Pick<InboxItem, "title" | "body" | "category"> & { url?: string }) => void;
  /** Sends a push about a chat or a call, as the member's preferences allow. */
  push: (userId: string, kind: "chat" | "calls", push: Push) => void;
};

/**
 * Counted from the reading, not from the creation.
 */
const READ_ITEMS_STAY_MS = 7 * DAY_MS;

export function notificationsArea(portal: Portal): Notifications {
  const { routes, pushes } = portal;
  let inboxes = new Map<string, InboxItem[]>();
  let preferences = new Map<string, Preferences>();
  let telegram = new Map<string, TelegramDelivery>();

  portal.onSeed(({ kind }) => {
    // Only the inboxes depend on the kind of seed; the preferences and Telegram entries below are
    // the same for each.
    inboxes = kind === "full" ? seedInbox() : new Map();
    preferences = new Map([
      ["ivan", { enabled: true, chat: true }],
      ["pavel", { enabled: false, chat: true, calls: true }],
    ]);
    telegram = new Map([
      ["anna", { connected: true, enabled: false }],
      ["artem", { connected: true, enabled: true }],
    ]);
  });

  /** Newest first. */
  const inboxOf = (userId: string): InboxItem[] => {
    // Unread items stay however old they are. Expired ones are only hidden here, not removed from
    // the map.
    const oldest = Date.now() - READ_ITEMS_STAY_MS;
    return (inboxes.get(userId) ?? []).filter(
      ({ readAt }) => readAt === null || Date.parse(readAt) >= oldest,
    );
  };
  const unreadCount = (userId: string) => inboxOf(userId).filter(({ readAt }) => readAt === null).length;
  const preferencesOf = (userId: string): Preferences =>
    preferences.get(userId) ?? { enabled: true, chat: true, calls: true };
  const telegramOf = (userId: string): TelegramDelivery =>
    telegram.get(userId) ?? { connected: false, enabled: false };

  routes.member("POST /notifications/devices", (exchange, member) => {
    pushes.register(readText(exchange.json().token, "token", 4096), member.id);
  });

  routes.member("DELETE /notifications/devices", (exchange, member) => {
    pushes.unregister(readText(exchange.json().token, "token", 4096), member.id);
  });

  routes.member("GET /notifications/unread-count", (_exchange, member) => ({
    unreadCount: unreadCount(member.id),
  }));

  routes.member("GET /notifications/inbox", ({ query }, member) => {
    // Missing, zero or unreadable becomes 20, then the result is held within 1 to 100: -5 gives 1,
    // 500 gives 100.
    const limit = Math.min(100, Math.max(1, Number(query.get("limit")) || 20));
    const cursor = query.get("cursor");
    const words = (query.get("q") ?? "").trim().toLowerCase();
    // Dates are compared as text, which works because toISOString writes them all in one UTC form.
    // An empty search matches everything.
    const rest = inboxOf(member.id).filter(
      (item) =>
        (cursor === null || item.createdAt < cursor) &&
        `${item.title}\n${item.body ?? ""}`.toLowerCase().includes(words),
    );
    const items = rest.slice(0, limit);
    // The cursor is the date of the last item shown, and null ends the list: 45 items by 20 come
    // as 20, 20 and 5. The unread count is for the whole inbox, whatever the search.
    return {
      items,
      nextCursor: rest.length > limit ? (items.at(-1)?.createdAt ?? null) : null,
      unreadCount: unreadCount(member.id),
    };
  });

  routes.member("POST /notifications/inbox/read", (exchange, member) => {
    const { ids } = exchange.json();
    // Null stands for the whole inbox, when the body has no ids.
    const wanted = ids === undefined ? null : readIds(ids, "ids");
    const readAt = new Date().toISOString();
    for (const item of inboxes.get(member.id) ?? []) {
      // Items already read keep their first date, or their seven days would start again.
      if (item.readAt === null && (wanted === null || wanted.includes(item.id))) item.readAt = readAt;
    }
  });

  routes.member("GET /notifications/preferences", (_exchange, member) => preferencesOf(member.id));

  routes.member("PATCH /notifications/preferences", (exchange, member) => {
    const { chat, calls } = exchange.json();
    // A copy, stored only after both flags are read, so the stored entry isn't half changed. For
    // Ivan, who has no calls flag, turning chat off silences calls too until he sets one.
    const changed = { ...preferencesOf(member.id) };
    if (chat !== undefined) changed.chat = readFlag(chat, "Сообщения");
    if (calls !== undefined) changed.calls = readFlag(calls, "Звонки");
    preferences.set(member.id, changed);
    return changed;
  });

  routes.member("GET /notifications/delivery-status", (_exchange, member) =>
    deliveryOf(member, pushes.devicesOf(member.id), telegramOf(member.id)),
  );

  routes.member("GET /notifications/telegram", (_exchange, member) => telegramOf(member.id));

  routes.member("PUT /notifications/telegram", (exchange, member) => {
    // This route only switches delivery on or off for a connection that exists; the enable route
    // below makes one.
    if (!telegramOf(member.id).connected) throw new PortalError(409, "Сначала подключите Telegram");
    const delivery = { connected: true, enabled: readFlag(exchange.json().enabled, "Telegram") };
    telegram.set(member.id, delivery);
    return delivery;
  });

  routes.member("POST /notifications/telegram/enable", (exchange, member) => {
    readText(exchange.json().initData, "initData", 10_000);
    const delivery = { connected: true, enabled: true };
    telegram.set(member.id, delivery);
    return delivery;
  });

  return {
    notify(userId, { title, body, category, url }) {
      const item: InboxItem = {
        id: randomUUID(),
        title,
        body,
        category,
        mark: null,
        ...(url === undefined ? {} : { url }),
        createdAt: new Date().toISOString(),
        readAt: null,
      };
      // Put in front to keep the list newest first, and before the check on preferences: Pavel,
      // who has notifications off, still finds the item in his inbox.
      inboxes.set(userId, [item, ...(inboxes.get(userId) ?? [])]);
      if (!preferencesOf(userId).enabled) return;
      const text = body === null ? { title } : { title, body };
      pushes.send(userId, { notification: text, data: { url: url ?? "/notifications" } });
    },
    push(userId, kind, push) {
      // The default applies only when calls is undefined; an explicit false stays false.
      const { enabled, chat, calls = chat } = preferencesOf(userId);
      if (enabled && (kind === "chat" ? chat : calls)) pushes.send(userId, push);
    },
  };
}

/** Maria's devices can't be reached, whatever she registers; Anna has browsers that died. */
function deliveryOf(member: StoredMember, devices: number, telegram: TelegramDelivery): DeliveryStatus {
  if (member.id === "maria") return { app: 0, web: 0, telegram: 0, stale: 3, reachable: false };
  const [web, stale] = member.id === "anna" ? [1, 2] : [0, 0];
  // Telegram counts as one place when enabled. Artem is thus reachable with no device at all, and
  // Anna through her one browser.
  const places = { app: devices, web, telegram: telegram.enabled ? 1 : 0 };
  return { ...places, stale, reachable: places.app + places.web + places.telegram > 0 };
}
