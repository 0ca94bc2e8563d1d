/*
 * Turns a conference's record into the words and switches that its panel shows, without keeping
 * any state. The room's state picks the branch, and the manager flag then decides which changes to
 * the link are offered. An open link takes its hint from the time left, while the closed ones have
 * fixed hints that differ for managers and members.
 */
import type { ConferenceRoom } from "./conference-records";

import { withPlural } from "@/shell/text/plural";

export type ConferencePanelView = {
  title: string;
  hint: string;
  tone: "open" | "closed";
  showLink: boolean;
  showRevoke: boolean;
  showRotate: boolean;
  rotateLabel: string;
};

type Room = Pick<ConferenceRoom, "state" | "expiresAt" | "canManage">;

/** What a conference's own sheet says of its link and offers to do with it. */
export function conferencePanelView(
  { state, expiresAt, canManage }: Room,
  now: number = Date.now(),
): ConferencePanelView {
  // Spread into both closed branches. `as const` keeps the tone a literal, since a plain string
  // would not fit the view's type.
  const closed = { tone: "closed", showLink: false, showRevoke: false, showRotate: canManage } as const;
  switch (state) {
    case "revoked":
      return {
        ...closed,
        title: "Вход закрыт",
        hint: canManage
          ? "По старой ссылке больше не войдут. Те, кто уже здесь, остались."
          : "Новых по ссылке больше не пускают. Вы остаётесь в комнате.",
        rotateLabel: "Открыть вход заново",
      };
    case "expired":
      return {
        ...closed,
        title: "Срок ссылки истёк",
        hint: canManage
          ? "Позвать ещё кого-то можно только по новой ссылке."
          : "Новых по этой ссылке уже не позвать. Вы остаётесь в комнате.",
        rotateLabel: "Выдать новую ссылку",
      };
    // The state is taken as the record gives it and is not worked out from the time, so an open
    // room past its expiry keeps this title and its buttons.
    case "open":
      return {
        title: "Вход по ссылке открыт",
        hint: conferenceLeftLine(expiresAt, now),
        tone: "open",
        showLink: true,
        showRevoke: canManage,
        showRotate: canManage,
        rotateLabel: "Выдать новую ссылку",
      };
  }
}

const MINUTE_MS = 60_000;

export function conferenceLeftLine(expiresAt: string, now: number = Date.now()): string {
  const left = Date.parse(expiresAt) - now;
  // Text that is no date parses to NaN, which would fail each comparison below and end up in the
  // line as a count of hours.
  if (Number.isNaN(left)) return "";
  if (left <= 0) return "Срок ссылки истёк";
  const minutes = Math.floor(left / MINUTE_MS);
  if (minutes < 1) return "Ссылка работает меньше минуты";
  // Rounds down and drops the smaller unit: 150 minutes left reads as 2 hours. Days are not split
  // off, so 25 hours stay 25.
  const duration =
    minutes < 60
      ? withPlural(minutes, "минуту", "минуты", "минут")
      : withPlural(Math.floor(minutes / 60), "час", "часа", "часов");
  return `Ссылка работает ещё ${duration}`;
}

export function conferenceCallCta({ callLive }: Pick<ConferenceRoom, "callLive">): string {
  return callLive ? "Войти в разговор" : "Начать разговор";
}

export type ConferenceAction = "shared" | "copied" | "revoked" | "rotated";

/** Confirms what has been done. */
export function conferenceActionNote(action: ConferenceAction): string {
  switch (action) {
    case "shared":
      return "Ссылка отправлена";
    case "copied":
      return "Ссылка скопирована";
    case "revoked":
      return "Вход закрыт — по старой ссылке больше не войдут";
    case "rotated":
      return "Новая ссылка готова, старая больше не работает";
  }
}
