import type { ChatApi } from "../chat-api";
import { readChatEvent, type ChatEvent } from "../chat-events";
import type { ChatConversation, ChatConversationDetail, UserRef } from "../records";
import {
  applyConversationMeta,
  applyReadByOther,
  applyRoomEvent,
  mergeFullLoad,
  olderPageCursor,
  prependOlder,
  type RoomMessages,
} from "../room-messages";

import { currentAppPhase, onAppPhaseChange } from "@/platform/app-state";
import { screenErrorText } from "@/shell/api/error-text";
import { isConversationOpen, setActiveConversation } from "@/shell/push/open-conversation";
import { createStore, type ReadableStore } from "@/shell/store";
import type { ChatStreamHandle } from "@/shell/stream/chat-stream-context";

export const ROOM_ERROR_SOURCE = "app/chat/[id]";
const TYPING_SHOWN_MS = 5000;

type ListChange = (messages: RoomMessages) => RoomMessages;

export type RoomLoad = { running: boolean; error: string | null };

export type ChatRoom = {
  conversationId: string;
  /** Null until the room was loaded once. */
  conversation: ReadableStore<ChatConversation | null>;
  messages: ReadableStore<RoomMessages>;
  /** The loading of the room as a whole. */
  loading: ReadableStore<RoomLoad>;
  loadingOlder: ReadableStore<boolean>;
  /** Who is writing at the moment. */
  typingName: ReadableStore<string | null>;
  /** Loads the room and keeps it up to date until the result is called. */
  open: () => () => void;
  /** The room's screen is in front until the result is called. */
  focus: () => () => void;
  load: () => Promise<void>;
  loadOlder: () => Promise<void>;
  /** Every change is worked out from the list of that moment. */
  change: (change: ListChange) => void;
  /** Takes in what the server answered to the member's own doing. */
  apply: (event: ChatEvent) => void;
  setMuted: (muted: boolean) => Promise<void>;
};

/** A full load under way, and what happened here since it began: its answer may not know of it. */
type FullLoad = {
  heldAtStart: RoomMessages;
  held: RoomMessages;
  conversationChanges: Partial<ChatConversation>;
};

/** One conversation's messages, kept in step with the event stream. */
export function createChatRoom({
  conversationId,
  api,
  stream,
  viewer,
}: {
  conversationId: string;
  api: ChatApi;
  stream: ChatStreamHandle;
  viewer: ReadableStore<UserRef | null>;
}): ChatRoom {
  const conversation = createStore<ChatConversation | null>(null);
  const messages = createStore<RoomMessages>([]);
  const loading = createStore<RoomLoad>({ running: true, error: null });
  const loadingOlder = createStore(false);
  const typingName = createStore<string | null>(null);

  /** In the order in which they began. */
  let loads: FullLoad[] = [];
  /** Grows with every full load that was taken in: what was asked for before it no longer fits. */
  let generation = 0;
  let hasMore = false;
  let visits = 0;
  let focused = false;
  let readMarkDue = false;
  let typingTimer: ReturnType<typeof setTimeout> | undefined;

  function change(changeList: ListChange): void {
    messages.set(changeList(messages.get()));
    for (const load of loads) load.held = changeList(load.held);
  }

  function amendConversation(changes: Partial<ChatConversation>): void {
    const held = conversation.get();
    if (held) conversation.set({ ...held, ...changes });
    for (const load of loads) Object.assign(load.conversationChanges, changes);
  }

  const apply = (event: ChatEvent) => change((list) => applyRoomEvent(list, event, conversationId));

  async function load(): Promise<void> {
    const own: FullLoad = { heldAtStart: messages.get(), held: messages.get(), conversationChanges: {} };
    loads.push(own);
    loading.set({ ...loading.get(), running: true });
    try {
      const answer = await api.detail(conversationId);
      const place = loads.indexOf(own);
      if (place === -1) return;
      loads = loads.slice(place + 1);
      takeIn(answer, own);
    } catch (error) {
      if (!loads.includes(own)) return;
      loads = loads.filter((other) => other !== own);
      const text = screenErrorText(ROOM_ERROR_SOURCE, error, "Не удалось открыть беседу");
      loading.set({ running: loads.length > 0, error: text });
    }
  }

  function takeIn(
    { messages: answer, hasMore: more, ...record }: ChatConversationDetail,
    own: FullLoad,
  ): void {
    generation += 1;
    hasMore = more;
    loadingOlder.set(false);
    loading.set({ running: loads.length > 0, error: null });
    conversation.set({ ...record, ...own.conversationChanges });
    messages.set(mergeFullLoad({ ...own, answer }));
    markRead();
  }

  async function loadOlder(): Promise<void> {
    const before = olderPageCursor(messages.get());
    if (!hasMore || loadingOlder.get() || before === null) return;
    const asked = generation;
    loadingOlder.set(true);
    try {
      const page = await api.detail(conversationId, before);
      if (asked !== generation) return;
      hasMore = page.hasMore;
      messages.set(prependOlder(messages.get(), page.messages));
    } catch {
      // Asked for again when the member reaches the oldest message the next time.
    }
    if (asked === generation) loadingOlder.set(false);
  }

  /** What the members' own screens may have changed while one of them covered the room. */
  async function refreshConversation(): Promise<void> {
    const asked = { generation, visits };
    const fresh = await api.detail(conversationId).catch(() => null);
    const held = conversation.get();
    if (!fresh || !held || !focused || asked.generation !== generation || asked.visits !== visits) return;
    conversation.set(applyConversationMeta(held, fresh));
  }

  const isSeen = () => focused && currentAppPhase() !== "background";

  /** Messages count as read once they are on screen; until then the mark waits. */
  function markRead(): void {
    readMarkDue = true;
    if (!conversation.get() || !isSeen()) return;
    readMarkDue = false;
    api.markRead(conversationId).catch(() => undefined);
  }

  function seenChanged(): void {
    if (isSeen()) {
      setActiveConversation(conversationId);
      if (readMarkDue) markRead();
    } else if (isConversationOpen(conversationId)) {
      setActiveConversation(null);
    }
  }

  function showTyping(name: string | null): void {
    clearTimeout(typingTimer);
    typingName.set(name);
    if (name !== null) typingTimer = setTimeout(() => typingName.set(null), TYPING_SHOWN_MS);
  }

  function receive(event: ChatEvent | null): void {
    if (!event || !("conversationId" in event) || event.conversationId !== conversationId) return;
    const viewerId = viewer.get()?.id ?? "";
    if (event.type === "typing") {
      if (event.user.id !== viewerId) showTyping(event.user.name);
    } else if (event.type === "read") {
      if (event.userId === viewerId || conversation.get()?.kind !== "direct") return;
      change((list) => applyReadByOther(list, viewerId, event.lastReadAt));
    } else {
      apply(event);
      if (event.type !== "message.created" || event.message.author.id === viewerId) return;
      showTyping(null);
      markRead();
    }
  }

  return {
    conversationId,
    conversation,
    messages,
    loading,
    loadingOlder,
    typingName,
    open() {
      const stops = [
        stream.subscribe((event) => receive(readChatEvent(event))),
        stream.onResync(() => void load()),
        // A room that a push opens may be loaded long before the stream brings anything.
        stream.onFirstOpen(() => void load()),
        onAppPhaseChange(seenChanged),
      ];
      void load();
      return () => {
        for (const stop of stops) stop();
        loads = [];
        showTyping(null);
      };
    },
    focus() {
      focused = true;
      visits += 1;
      seenChanged();
      if (visits > 1) {
        if (conversation.get()) void refreshConversation();
        else if (loads.length === 0) void load();
      }
      return () => {
        focused = false;
        seenChanged();
      };
    },
    load,
    loadOlder,
    change,
    apply,
    async setMuted(muted) {
      amendConversation({ muted: (await api.setMuted(conversationId, muted)).muted });
    },
  };
}
