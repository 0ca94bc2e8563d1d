import type { ChatApi } from "../chat-api";
import { messagesKeptForVoice, playingVoiceId } from "../voice/voice-playback";
import { olderPageCursor } from "./room-messages";
import { withOlderPage, type RoomState } from "./room-state";

import type { LiveState } from "@/shell/live/live-state";
import { createStore, type ReadableStore } from "@/shell/store";

export type OlderPages = {
  loading: ReadableStore<boolean>;
  /** The next one, when the member comes near the oldest message. */
  load: () => Promise<void>;
  /** Whether the member has left the newest messages for older ones. */
  setReadingBack: (isReadingBack: boolean) => void;
  /** Up to where a load of the room brings the messages, so that it takes nothing away from who reads them. */
  readBackTo: () => string | null;
};

export function createOlderPages(
  room: Pick<LiveState<RoomState>, "get" | "act">,
  api: Pick<ChatApi, "detail">,
  conversationId: string,
): OlderPages {
  const loading = createStore(false);
  let isReadingBack = false;
  const held = () => room.get()?.messages ?? [];
  const oldestHeld = () => olderPageCursor(held());

  /** It would fall silent without its message. */
  function playingVoice(): string | null {
    const [id] = messagesKeptForVoice(held(), playingVoiceId());
    return held().find((message) => message.id === id)?.createdAt ?? null;
  }

  async function load(): Promise<void> {
    const before = oldestHeld();
    if (before === null || !room.get()?.hasMore || loading.get()) return;
    loading.set(true);
    const succeeded = await room
      .act({
        request: () => api.detail(conversationId, before),
        answer: (page) => withOlderPage(before, page),
      })
      .then(
        () => true,
        // Asked for again when the member reaches the oldest message the next time.
        () => false,
      );
    loading.set(false);
    // The room was loaded meanwhile, and begins so much later that the page didn't fit.
    if (succeeded && (oldestHeld() ?? before) > before) await load();
  }

  return {
    loading,
    load,
    setReadingBack: (now) => void (isReadingBack = now),
    readBackTo: () => (isReadingBack || loading.get() ? oldestHeld() : playingVoice()),
  };
}
