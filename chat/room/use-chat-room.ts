/*
 * Builds the engines of one conversation on the first render and keeps them while the caller stays
 * mounted. The session's user flows into a viewer store that the room and the composer share, so a
 * user who comes late reaches both without a rebuild. Effects open the room, then the composer,
 * and the screen's focus goes to the room.
 */
import { useFocusEffect } from "expo-router";
import { useEffect, useState } from "react";

import { createChatApi, type ChatApi } from "../chat-api";
import type { RoomAttachments } from "../composer/attachments";
import { createComposer, type Composer } from "../composer/composer";
import { outboxOf } from "../composer/outbox";
import type { UserRef } from "../records";
import { createChatRoom, type ChatRoom } from "./chat-room";
import { createMessageCommands, type MessageCommands } from "./message-commands";

import { useSession } from "@/shell/session/session-context";
import type { SessionUser } from "@/shell/session/session-user";
import { createStore } from "@/shell/store";
import { useChatStream } from "@/shell/stream/chat-stream-context";

export type RoomParts = {
  api: ChatApi;
  room: ChatRoom;
  attachments: RoomAttachments;
  composer: Composer;
  commands: MessageCommands;
  /** Empty while the member's own record has not come yet. */
  viewerId: string;
};

/** The engines of one room. They belong to one conversation for good: the caller is keyed by its id. */
export function useChatRoom(conversationId: string): RoomParts {
  const { api: client, user, reloadUser, signInMark } = useSession();
  const stream = useChatStream();
  // The initializer runs once per mount, so a new client, stream or conversationId is not taken up
  // later.
  const [{ viewer, ...parts }] = useState(() => {
    const api = createChatApi(client);
    const viewer = createStore(authorOf(user));
    const room = createChatRoom({ conversationId, api, stream, viewer });
    // The outbox gets the mark of this moment; the composer and the commands get the function,
    // which can be asked again. The outbox must come first, as its fields are spread into the
    // composer.
    const outbox = outboxOf(conversationId, api, signInMark());
    const { attachments } = outbox;
    const composer = createComposer({
      ...outbox,
      room,
      api,
      viewer,
      reloadViewer: reloadUser,
      signInMark,
    });
    const commands = createMessageCommands(room, api, signInMark);
    return { api, viewer, room, attachments, composer, commands };
  });
  const { room, composer } = parts;

  useEffect(() => viewer.set(authorOf(user)), [viewer, user]);
  useEffect(() => room.open(), [room]);
  useEffect(() => composer.open(), [composer]);
  // Passed as it is: a function made anew on each render would run the focus effect again each
  // time.
  useFocusEffect(room.focus);

  return { ...parts, viewerId: user?.id ?? "" };
}

function authorOf(user: SessionUser | null): UserRef | null {
  return user && { id: user.id, name: user.displayName, avatarUrl: user.avatarUrl };
}
