/*
 * Decides what an opened invitation leads to and words the seats, the call and the text for
 * sharing. The functions are pure, and the step they yield carries its own wording, so a screen
 * can draw it without repeating the decision.
 */
import type { ConferenceInvite, ConferenceRoom } from "./conference-records";

import { withPlural } from "@/shell/text/plural";

export type ConferenceScreenStep =
  | { kind: "loading" }
  | { kind: "denied"; title: string; text: string }
  | { kind: "enter"; note: string }
  | { kind: "sign-in"; action: string };

type Opening = {
  signedIn: boolean;
  invite: Pick<ConferenceInvite, "denial" | "alreadyMember"> | null;
  error: string | null;
};

/** What an invitation shows to whoever has opened it. */
export function conferenceScreenStep({ signedIn, invite, error }: Opening): ConferenceScreenStep {
  // The order of the checks matters: an error hides even an invitation that has loaded, and a
  // denial comes before the sign-in, so guests are not sent to log in for a room that won't take
  // them.
  if (error) return { kind: "denied", title: "Конференция не открылась", text: error };
  if (!invite) return { kind: "loading" };
  if (invite.denial) return { kind: "denied", title: "Войти не получится", text: invite.denial };
  if (!signedIn) return { kind: "sign-in", action: "Войти и присоединиться" };
  return {
    kind: "enter",
    note: invite.alreadyMember ? "Возвращаем вас в конференцию…" : "Входим в конференцию…",
  };
}

type Seats = Pick<ConferenceRoom, "maxParticipants" | "seatsTaken">;

export function conferenceSeatsLine({ maxParticipants, seatsTaken }: Seats): string {
  // Five taken out of four would give -1; the floor of zero turns that into the line for a full
  // room.
  const free = Math.max(0, maxParticipants - seatsTaken);
  if (free === 0) return `Мест нет: заняты все ${maxParticipants}`;
  return `Занято ${seatsTaken} из ${maxParticipants} — свободно ещё ${withPlural(free, "место", "места", "мест")}`;
}

export function conferenceCallLine({ callLive }: Pick<ConferenceRoom, "callLive">): string {
  return callLive ? "Разговор уже идёт" : "Разговор ещё не начался — начнёте вы";
}

export function conferenceShareText(url: string): string {
  return `Заходите в конференцию: ${url}`;
}
