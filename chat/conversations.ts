import type { ChatEvent } from "./chat-events";
import { applyListEvent, sortConversations, type ConversationList } from "./conversation-list";
import type { ChatConversationsReply } from "./records";

import { screenErrorText } from "@/shell/api/error-text";
import { createStore, type ReadableStore } from "@/shell/store";

export type ConversationsState = {
  /** None until a first load succeeds; kept while later ones run or fail. */
  list: ConversationList | null;
  /** Chat requests that wait for an answer. */
  requestsCount: number;
  /** Why the last load failed. */
  error: string | null;
  loading: boolean;
};

export type Conversations = ReadableStore<ConversationsState> & {
  load(request: () => Promise<ChatConversationsReply>): Promise<void>;
  apply(event: ChatEvent, myUserId: string): void;
};

type Load = {
  number: number;
  /** Events since it was asked for. Its answer may have been made up before them. */
  events: { event: ChatEvent; myUserId: string }[];
};

/**
 * The member's conversations, kept current by the event stream. Loads may overlap: an answer never takes the
 * place of one that was asked for later, and no event is lost to an answer.
 */
export function createConversations(): Conversations {
  const store = createStore<ConversationsState>({
    list: null,
    requestsCount: 0,
    error: null,
    loading: false,
  });
  const change = (part: Partial<ConversationsState>) => store.set({ ...store.get(), ...part });
  const running = new Set<Load>();
  let lastStarted = 0;
  let shown = 0;

  return {
    get: store.get,
    subscribe: store.subscribe,
    async load(request) {
      lastStarted += 1;
      const load: Load = { number: lastStarted, events: [] };
      running.add(load);
      change({ loading: true });
      try {
        const { conversations, requestsCount } = await request();
        if (load.number < shown) return;
        const list = load.events.reduce<ConversationList>(
          (current, { event, myUserId }) => applyListEvent(current, event, myUserId),
          sortConversations(conversations),
        );
        shown = load.number;
        change({ list, requestsCount, error: null });
      } catch (failure) {
        if (load.number === lastStarted) change({ error: describeFailure(failure) });
      } finally {
        running.delete(load);
        change({ loading: running.size > 0 });
      }
    },
    apply(event, myUserId) {
      for (const load of running) load.events.push({ event, myUserId });
      const { list } = store.get();
      const changed = list && applyListEvent(list, event, myUserId);
      if (changed !== list) change({ list: changed });
    },
  };
}

function describeFailure(failure: unknown): string {
  return screenErrorText("app/(tabs)/index", failure, "Не удалось загрузить беседы");
}
