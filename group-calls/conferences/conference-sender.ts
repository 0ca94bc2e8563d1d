import { createConferenceApi } from "./conference-api";
import type { ConferenceRoom } from "./conference-records";

import { createChatApi } from "@/chat/chat-api";
import { CHAT_CONFERENCE_LINK_TTL_HOURS } from "@/contracts/chat";
import type { ApiClient } from "@/shell/api/api-client";
import { createOnceSender } from "@/shell/api/send-once";

const LINK_LIFE_MS = CHAT_CONFERENCE_LINK_TTL_HOURS * 60 * 60_000;
/** A phone's clock may differ so much from the portal's. */
const CLOCK_DIFFERENCE_MS = 10 * 60_000;

/** Opens a new conference each time, but never two at once for want of an answer. */
export function createConferenceSender(api: ApiClient): () => Promise<ConferenceRoom> {
  const conferences = createConferenceApi(api);
  const chat = createChatApi(api);
  const opened = new Set<string>();

  const sendOnce = createOnceSender<{ askedAt: number }, ConferenceRoom>({
    send: conferences.create,
    /** Any other new one that nobody has entered is as good. */
    async look({ askedAt }) {
      const { conversations } = await chat.list();
      const empty = conversations.filter(
        ({ id, isConference, myRole, membersCount, lastMessage }) =>
          isConference && myRole === "owner" && membersCount <= 1 && !lastMessage && !opened.has(id),
      );
      const rooms = await Promise.all(empty.map(({ id }) => conferences.room(id).catch(() => null)));
      const isNew = (room: ConferenceRoom | null) =>
        room?.state === "open" && Date.parse(room.expiresAt) > askedAt + LINK_LIFE_MS - CLOCK_DIFFERENCE_MS;
      return rooms.find(isNew) ?? null;
    },
    isSame: () => true,
  });

  return async () => {
    const room = await sendOnce({ askedAt: Date.now() });
    opened.add(room.conversationId);
    return room;
  };
}
