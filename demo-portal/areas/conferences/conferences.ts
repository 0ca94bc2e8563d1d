/*
 * Runs conferences: group conversations that can be entered through a link. Each link record ties
 * a stored conversation to its token, expiry and revocation, and the list of them lives in this
 * closure and is rebuilt on seeding. Member routes reach a link by conversation id through `enter`
 * or `manage`; invitation and join routes reach it by token through `follow`. Whether a link still
 * works is worked out on each request from the clock, the revocation flag and the member count.
 */
import { randomBytes } from "node:crypto";

import type { Portal } from "../../portal";
import { PortalError } from "../../server/portal-error";
import type { Chat } from "../chat/chat-actions";
import {
  type ConversationStore,
  newConversation,
  newMembership,
  type StoredConversation,
} from "../chat/conversation-store";
import type { GroupCalls } from "../group-calls/group-call-actions";
import { conferenceUrl, SEEDED_TOKENS } from "./seeded-links";

import {
  CHAT_CONFERENCE_LINK_TTL_HOURS,
  CHAT_CONFERENCE_TOKEN_LENGTH,
  CHAT_GROUP_CALL_MAX_PARTICIPANTS,
} from "@/contracts/catalogue";
import type {
  ConferenceEntry,
  ConferenceInvite,
  ConferenceRoom,
} from "@/group-calls/conferences/conference-records";

/** The link of a conversation that anyone who has it can enter. */
type Link = { conversation: StoredConversation; token: string; isRevoked: boolean; expiresAt: number };

const LIFE_MS = CHAT_CONFERENCE_LINK_TTL_HOURS * 60 * 60 * 1000;
const SEATS = CHAT_GROUP_CALL_MAX_PARTICIPANTS;

export function conferencesArea(portal: Portal, { store }: Chat, groupCalls: GroupCalls): void {
  const { routes, members } = portal;
  let links: Link[] = [];
  portal.onSeed(() => {
    // Links point at conversation objects, so the list is replaced as a whole when the store is
    // seeded, not added to.
    links = seedLinks(store);
  });

  const add = (conversation: StoredConversation): Link => {
    const link = { conversation, ...freshLink() };
    links.push(link);
    return link;
  };
  const enter = (conversationId: string, userId: string): Link => {
    const { conversation } = store.enter(conversationId, userId);
    // Compares object identity, so the store has to hand out the same object that the link was
    // made with.
    const link = links.find((candidate) => candidate.conversation === conversation);
    if (!link) throw new PortalError(404, "Это не конференция");
    return link;
  };
  const manage = (conversationId: string, userId: string): Link => {
    // `enter` runs first, so a conversation without a link gives 404 before any role is looked at.
    const link = enter(conversationId, userId);
    if (!canManage(link, userId)) throw new PortalError(403, "Ссылкой управляет тот, кто открыл конференцию");
    return link;
  };
  const follow = (token: string): Link => {
    const link = links.find((candidate) => candidate.token === token);
    // A link can outlast its conversation; one whose conversation has left the store is answered
    // like an unknown token.
    if (!link || !store.all().includes(link.conversation))
      throw new PortalError(404, "Такой конференции нет");
    return link;
  };
  // Seats are counted by membership of the conversation, not by who is in the call.
  const seatsOf = ({ conversation }: Link) => ({
    callLive: groupCalls.liveIn(conversation.id) !== null,
    maxParticipants: SEATS,
    seatsTaken: conversation.members.size,
  });
  const roomOf = (link: Link, userId: string): ConferenceRoom => ({
    url: conferenceUrl(link.token),
    conversationId: link.conversation.id,
    state: stateOf(link),
    expiresAt: new Date(link.expiresAt).toISOString(),
    canManage: canManage(link, userId),
    ...seatsOf(link),
  });

  routes.member("POST /chat/conference", (_exchange, { id }): ConferenceRoom => {
    const owner = new Map([[id, newMembership("owner")]]);
    const conversation = { ...newConversation("group", "Быстрая конференция", owner), isConference: true };
    store.add(conversation);
    store.sendChanged(conversation);
    return roomOf(add(conversation), id);
  });

  routes.member("GET /chat/conference/{id}", (exchange, { id }) =>
    roomOf(enter(exchange.param("id"), id), id),
  );

  routes.member("POST /chat/conference/{id}/revoke", (exchange, { id }) => {
    const link = manage(exchange.param("id"), id);
    link.isRevoked = true;
    return roomOf(link, id);
  });

  routes.member("POST /chat/conference/{id}/link", (exchange, { id }) => {
    const link = manage(exchange.param("id"), id);
    // Changes the record in place, so it stays in `links` with its conversation while token,
    // expiry and revocation are replaced. The old token stops matching at once.
    return roomOf(Object.assign(link, freshLink()), id);
  });

  routes.guest("GET /chat/conference/links/{token}", (exchange, member): ConferenceInvite => {
    // Signed-in members are told whether they belong to the conference: first they have to be known.
    if (!member && exchange.headers.authorization) throw new PortalError(401, "Войдите заново");
    const link = follow(exchange.param("token"));
    const { title, members: people } = link.conversation;
    const hostId = [...people].find(([, { role }]) => role === "owner")?.[0];
    // A guest has no id, so `denialOf` falls back to an empty one and judges the link by its state
    // and free seats.
    return {
      title,
      host: { name: hostId === undefined ? "" : members.ref(hostId).name },
      ...seatsOf(link),
      denial: denialOf(link, member?.id),
      alreadyMember: member !== null && people.has(member.id),
    };
  });

  routes.member("POST /chat/conference/links/{token}/join", (exchange, { id }): ConferenceEntry => {
    const link = follow(exchange.param("token"));
    const { conversation } = link;
    const denial = denialOf(link, id);
    if (denial !== "") throw new PortalError(403, denial);
    // Without this check, an owner following their own link would be overwritten as a plain
    // member, and each repeated join would announce a change.
    if (!conversation.members.has(id)) {
      conversation.members.set(id, newMembership("member"));
      store.sendChanged(conversation);
    }
    return { conversationId: conversation.id };
  });
}

function freshLink(): Omit<Link, "conversation"> {
  // Three bytes make four characters.
  const token = randomBytes((CHAT_CONFERENCE_TOKEN_LENGTH * 3) / 4).toString("base64url");
  return { token, isRevoked: false, expiresAt: Date.now() + LIFE_MS };
}

function canManage({ conversation }: Link, userId: string): boolean {
  return ["owner", "admin"].includes(conversation.members.get(userId)?.role ?? "");
}

function stateOf({ isRevoked, expiresAt }: Link): ConferenceRoom["state"] {
  // Revocation is tested first, so a link both revoked and expired reports "revoked". At the exact
  // moment of `expiresAt` it already counts as expired.
  if (isRevoked) return "revoked";
  return expiresAt <= Date.now() ? "expired" : "open";
}

/** Why the link lets nobody in; members come back at any time. */
function denialOf(link: Link, userId = ""): string {
  const { members } = link.conversation;
  // Members are let through before state and seats are looked at, so a full or closed conference
  // still admits them. With four seats, a fourth person finds three members and gets in; a fifth
  // is refused.
  if (members.has(userId)) return "";
  const state = stateOf(link);
  if (state === "revoked") return "Вход по этой ссылке закрыли. Попросите новую у того, кто вас позвал.";
  if (state === "expired") return "Срок ссылки истёк. Попросите новую у того, кто вас позвал.";
  return members.size >= SEATS ? `В конференции уже ${SEATS} человека — больше мест нет.` : "";
}

function seedLinks(store: ConversationStore): Link[] {
  return store.all().flatMap((conversation) => {
    const token = SEEDED_TOKENS[conversation.id];
    if (token === undefined) return [];
    // Order matters: the fixed token and the revocation flag come after `freshLink()` to replace
    // its random token and its `false`.
    const link = { conversation, ...freshLink(), token, isRevoked: conversation.id === "planning" };
    // An expiry one whole lifetime in the past makes this link expired from the start.
    return [conversation.id === "letters" ? { ...link, expiresAt: Date.now() - LIFE_MS } : link];
  });
}
