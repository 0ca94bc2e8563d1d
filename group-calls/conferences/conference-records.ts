import * as v from "valibot";

import { count, flag, id, oneOf, text, textOr } from "@/shell/api/schema";

const NAMELESS_HOST = "Участник";

const seats = { maxParticipants: count, seatsTaken: count };

/** A conversation that anyone with its link can enter. */
export const conferenceRoomSchema = v.object({
  /** Ends in "/j/" and the token. */
  url: id,
  conversationId: id,
  state: oneOf(["open", "revoked", "expired"]),
  expiresAt: text,
  /** May close the entry and replace the link. */
  canManage: flag,
  callLive: flag,
  ...seats,
});

/** What a link shows to whoever opens it. */
export const conferenceInviteSchema = v.object({
  title: textOr("Конференция"),
  host: v.fallback(v.object({ name: textOr(NAMELESS_HOST) }), { name: NAMELESS_HOST }),
  callLive: flag,
  ...seats,
  /** Why there is no entry; empty when there is. */
  denial: text,
  alreadyMember: flag,
});

export const conferenceEntrySchema = v.object({ conversationId: id });

export type ConferenceRoom = v.InferOutput<typeof conferenceRoomSchema>;
export type ConferenceInvite = v.InferOutput<typeof conferenceInviteSchema>;
export type ConferenceEntry = v.InferOutput<typeof conferenceEntrySchema>;
