import type { ChatApi } from "../chat-api";
import { olderPageCursor } from "../room-messages";
import { withOlderPage, type RoomState } from "./room-state";

import type { LiveState } from "@/shell/live/live-state";
import { createStore, type ReadableStore } from "@/shell/store";

export type OlderPages = {
  loading: ReadableStore<boolean>;
  /** The next one, when the member comes near the oldest message. */
  load: () => Promise<void>;
  /** Up to where the member has read back, so that a load of the room doesn't take it away. */
  readBackTo: () => string | null;
};

export function createOlderPages(
  room: Pick<LiveState<RoomState>, "get" | "act">,
  api: Pick<ChatApi, "detail">,
  conversationId: string,
): OlderPages {
  const loading = createStore(false);
  let hasReadBack = false;
  const oldestHeld = () => olderPageCursor(room.get()?.messages ?? []);

  async function load(): Promise<void> {
    const before = oldestHeld();
    if (before === null || !room.get()?.hasMore || loading.get()) return;
    hasReadBack = true;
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

  return { loading, load, readBackTo: () => (hasReadBack ? oldestHeld() : null) };
}
