import type { ContactRequest, PeopleApi, PeopleRequests } from "./people-api";

import { LOOK_LIMIT_MS } from "@/shell/api/send-once";
import { settleWithin } from "@/shell/settle-within";
import { createStore, type ReadableStore } from "@/shell/store";

export type PersonRequestState = {
  /** It isn't known yet whether the member has asked before. */
  checking: boolean;
  /** What the member last asked of this person. */
  request: ContactRequest | null;
  /** Null when it isn't known. */
  remainingToday: number | null;
  /** The last load failed: what is known may be out of date. */
  doubtful: boolean;
};

export type PersonRequest = ReadableStore<PersonRequestState> & {
  load: () => void;
  /** Fails when the server doesn't have the request. */
  send: (message: string) => Promise<void>;
};

/** The member's request for one person's contacts. */
export function createPersonRequest(
  people: Pick<PeopleApi, "requests" | "createRequest">,
  userId: string,
): PersonRequest {
  const state = createStore<PersonRequestState>({
    checking: true,
    request: null,
    remainingToday: null,
    doubtful: false,
  });
  let newest = 0;

  function take({ outgoing, remainingToday }: PeopleRequests): void {
    const request = outgoing.find(({ user }) => user.userId === userId) ?? null;
    state.set({ checking: false, request, remainingToday, doubtful: false });
  }

  async function load(): Promise<void> {
    const current = ++newest;
    const requests = await people.requests().catch(() => null);
    if (current !== newest) return;
    if (requests) take(requests);
    else state.set({ ...state.get(), checking: false, doubtful: true });
  }

  return {
    get: state.get,
    subscribe: state.subscribe,
    load: () => void load(),
    async send(message) {
      try {
        const requests = await people.createRequest({ toUserId: userId, message: message.trim() || null });
        // What is still on its way is older.
        newest += 1;
        take(requests);
      } catch (error) {
        await settleWithin(load(), LOOK_LIMIT_MS);
        // It has arrived: the answer alone was lost.
        if (state.get().request?.status !== "pending") throw error;
      }
    },
  };
}
