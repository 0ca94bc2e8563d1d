import type { ContactRequest, PeopleApi, PeopleRequests } from "./people-api";

import { screenErrorText } from "@/shell/api/error-text";
import { LOOK_LIMIT_MS } from "@/shell/api/send-once";
import { keepSame } from "@/shell/live/keep-same";
import { settleWithin } from "@/shell/settle-within";
import { createStore, type ReadableStore } from "@/shell/store";
import { confirmTap } from "@/shell/ui/haptics";

export type RequestAction = "accept" | "decline" | "cancel" | "write";

type State = {
  /** None until the first answer. */
  lists: PeopleRequests | null;
  error: string | null;
  loading: boolean;
  refreshing: boolean;
  /** What is under way, by the request's id. */
  busy: ReadonlyMap<string, RequestAction>;
  failures: ReadonlyMap<string, ActionFailure>;
};

type ActionFailure = { message: string; action: RequestAction };

export type ContactRequestLists = ReadableStore<State> & {
  load(how?: { pulled: boolean }): Promise<void>;
  respond(request: ContactRequest, accept: boolean): Promise<void>;
  cancel(request: ContactRequest): Promise<void>;
  /** Shows the request as busy while its conversation is being opened. */
  write(request: ContactRequest, open: () => Promise<void>): Promise<void>;
};

const SOURCE = "components/people/people-requests-section";

/** The member's contact requests, and what is done with them. */
export function createContactRequestLists(
  people: Pick<PeopleApi, "requests" | "respond" | "cancelRequest">,
): ContactRequestLists {
  const state = createStore<State>({
    lists: null,
    error: null,
    loading: false,
    refreshing: false,
    busy: new Map(),
    failures: new Map(),
  });
  const change = (part: Partial<State>) => state.set({ ...state.get(), ...part });
  let newestLoad = 0;
  let lastAnswer: Promise<unknown> = Promise.resolve();

  const take = (lists: PeopleRequests) =>
    change({ lists: keepSame(state.get().lists, lists), loading: false, refreshing: false });

  async function load({ pulled } = { pulled: false }): Promise<void> {
    const own = ++newestLoad;
    change({ loading: true, refreshing: pulled || state.get().refreshing });
    try {
      const lists = await people.requests();
      if (own !== newestLoad) return;
      take(lists);
      change({ error: null });
    } catch (failure) {
      if (own !== newestLoad) return;
      const error = screenErrorText(SOURCE, failure, "Не удалось загрузить запросы");
      change({ error, loading: false, refreshing: false });
    }
  }

  /**
   * Every answer holds all requests, so the changes go out one after another: of two at once, the answer that came
   * last could be the older one.
   */
  async function send(request: () => Promise<PeopleRequests>): Promise<void> {
    const answer = lastAnswer.then(request);
    lastAnswer = answer.catch(() => undefined);
    try {
      const lists = await answer;
      // A load that is still under way may not know of the change.
      newestLoad++;
      take(lists);
    } catch (failure) {
      // The other side was faster, or another phone of the member's; or the answer alone was lost.
      await settleWithin(load(), LOOK_LIMIT_MS);
      throw failure;
    }
  }

  async function act(
    { id }: ContactRequest,
    action: RequestAction,
    run: () => Promise<void>,
    fallback: string,
  ): Promise<void> {
    if (state.get().busy.has(id)) return;
    confirmTap();
    change({
      busy: new Map(state.get().busy).set(id, action),
      failures: without(state.get().failures, id),
    });
    const message = await run().then(
      () => null,
      (failure: unknown) => screenErrorText(SOURCE, failure, fallback),
    );
    const { busy, failures } = state.get();
    change({
      busy: without(busy, id),
      failures: message === null ? failures : new Map(failures).set(id, { message, action }),
    });
  }

  const changeRequest = (
    request: ContactRequest,
    action: RequestAction,
    answer: () => Promise<PeopleRequests>,
  ) => act(request, action, () => send(answer), "Не удалось выполнить действие");

  return {
    get: state.get,
    subscribe: state.subscribe,
    load,
    respond: (request, accept) =>
      changeRequest(request, accept ? "accept" : "decline", () => people.respond(request.id, { accept })),
    cancel: (request) => changeRequest(request, "cancel", () => people.cancelRequest(request.id)),
    write: (request, open) => act(request, "write", open, "Не удалось открыть переписку"),
  };
}

/** What to say of a request's last action; null once the request stands as that was to leave it. */
export function requestFailure(
  { id, status }: Pick<ContactRequest, "id" | "status">,
  failures: ReadonlyMap<string, ActionFailure>,
): string | null {
  const failure = failures.get(id);
  if (!failure) return null;
  const isDone = status !== "pending" && (status === "accepted") === (failure.action === "accept");
  return isDone ? null : failure.message;
}

function without<Value>(map: ReadonlyMap<string, Value>, key: string): ReadonlyMap<string, Value> {
  return map.has(key) ? new Map([...map].filter(([other]) => other !== key)) : map;
}
