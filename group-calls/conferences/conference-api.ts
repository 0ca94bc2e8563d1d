import {
  conferenceEntrySchema,
  conferenceInviteSchema,
  conferenceRoomSchema,
  type ConferenceEntry,
  type ConferenceInvite,
  type ConferenceRoom,
} from "./conference-records";

import type { ApiClient } from "@/shell/api/api-client";
import { pathSegment } from "@/shell/path-segment";

export type ConferenceApi = {
  /** Makes a conversation with a link of its own. */
  create(): Promise<ConferenceRoom>;
  /** What a link shows; guests may ask too. */
  invite(token: string): Promise<ConferenceInvite>;
  /** For those who are in the conference already, too. */
  join(token: string): Promise<ConferenceEntry>;
  room(conversationId: string): Promise<ConferenceRoom>;
  /** Lets nobody else in by the link. */
  revoke(conversationId: string): Promise<ConferenceRoom>;
  /** Opens the entry by a new link; the former one is dead. */
  rotate(conversationId: string): Promise<ConferenceRoom>;
};

const linkPath = (token: string) => `/chat/conference/links/${pathSegment(token)}`;
const roomPath = (conversationId: string) => `/chat/conference/${pathSegment(conversationId)}`;

export function createConferenceApi(api: ApiClient): ConferenceApi {
  const change = (path: string) => api.request(path, { method: "POST", reply: conferenceRoomSchema });
  return {
    create: () => change("/chat/conference"),
    invite: async (token) => api.request(linkPath(token), { reply: conferenceInviteSchema }),
    join: async (token) =>
      api.request(`${linkPath(token)}/join`, { method: "POST", reply: conferenceEntrySchema }),
    room: async (id) => api.request(roomPath(id), { reply: conferenceRoomSchema }),
    revoke: async (id) => change(`${roomPath(id)}/revoke`),
    rotate: async (id) => change(`${roomPath(id)}/link`),
  };
}
