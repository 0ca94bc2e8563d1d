import { createChangingState, type Change, type RequestUnderWay } from "./changing-state";
import { createRetries } from "./retries";

import { createStore, type ReadableStore } from "@/shell/store";
import type { ChatStreamEvent, ChatStreamHandle } from "@/shell/stream/chat-stream-context";

export type { Change } from "./changing-state";

/** Why what is shown is not the latest. */
export type LoadFailure = { message: string; retrying: boolean };

/** Something that the member does, and how it changes the state. */
export type Doing<State, Reply> = {
  request: () => Promise<Reply>;
  answer: (reply: Reply) => Change<State>;
  /** Shown at once, and taken back should the request fail. */
  preview?: Change<State>;
};

export type LiveState<State> = ReadableStore<State | null> & {
  failure: ReadableStore<LoadFailure | null>;
  /** Keeps the state in step with the event stream until the result is called. The first load is the caller's. */
  follow: () => () => void;
  /**
   * Never fails: a failure is told in `failure`, and the load tried again while the state is followed. One that fails
   * ends with the later ones that are under way.
   */
  load: () => Promise<void>;
  /** Ends as its request does. */
  act: <Reply>(doing: Doing<State, Reply>) => Promise<Reply>;
};

type Source<State> = {
  stream: ChatStreamHandle;
  fetch: () => Promise<State>;
  /** Hears every event and tells what it changes; null when it doesn't belong here. */
  receive: (event: ChatStreamEvent) => Change<State> | null;
  errorText: (error: unknown) => string;
  onLoaded?: () => void;
};

/**
 * A state that the server holds and that everyone concerned is to see alike: loaded, kept up to date by the event
 * stream, changed by the member. No answer undoes what came after its request.
 */
export function createLiveState<State>(source: Source<State>): LiveState<State> {
  const { stream, fetch, receive, errorText, onLoaded } = source;
  const state = createChangingState<State>();
  const failure = createStore<LoadFailure | null>(null);
  const retries = createRetries(() => void load());
  /** Those whose answer still counts, in the order in which they began. */
  let loads: readonly RequestUnderWay<State>[] = [];
  let latest = Promise.resolve(true);
  let followed = false;
  /** The stream opened while the very first answer was on its way: that may be older. */
  let firstAnswerLate = false;
  let acting = 0;
  let inDoubt = false;

  async function load(): Promise<void> {
    let last = (latest = loadOnce());
    while (!(await last) && last !== latest) last = latest;
  }

  /** Tells whether an answer came. */
  async function loadOnce(): Promise<boolean> {
    const own = state.begin();
    loads = [...loads, own];
    firstAnswerLate = false;
    inDoubt = false;
    retries.started();
    const failed = failure.get();
    if (failed) failure.set({ ...failed, retrying: true });
    try {
      const answer = await fetch();
      if (loads.includes(own)) take(own, answer);
      return true;
    } catch (error) {
      if (loads.includes(own)) fail(own, error);
      return false;
    } finally {
      own.end();
    }
  }

  function take(own: RequestUnderWay<State>, answer: State): void {
    loads = loads.slice(loads.indexOf(own) + 1);
    if (!own.replace(answer)) inDoubt = true;
    retries.succeeded();
    failure.set(null);
    if (!followed) return;
    onLoaded?.();
    if (firstAnswerLate) void load();
    settleDoubt();
  }

  function fail(own: RequestUnderWay<State>, error: unknown): void {
    const laterOne = loads.at(-1) !== own;
    loads = loads.filter((other) => other !== own);
    if (laterOne) return;
    failure.set({ message: errorText(error), retrying: loads.length > 0 });
    if (followed) retries.failed(error);
  }

  /** Once all is quiet, so that a row of answers costs one load. */
  function settleDoubt(): void {
    if (inDoubt && acting === 0 && followed) void load();
  }

  function streamOpened(): void {
    if (state.get() !== null) void load();
    else firstAnswerLate = loads.length > 0;
  }

  return {
    get: state.get,
    subscribe: state.subscribe,
    failure,
    load,
    async act({ request, answer, preview }) {
      const own = state.begin(preview);
      acting += 1;
      try {
        const reply = await request();
        if (!own.amend(answer(reply))) inDoubt = true;
        return reply;
      } finally {
        own.end();
        acting -= 1;
        settleDoubt();
      }
    },
    follow() {
      followed = true;
      const stops = [
        stream.subscribe((event) => {
          const change = receive(event);
          if (change) state.apply(change);
        }),
        stream.onResync(() => void load()),
        stream.onFirstOpen(streamOpened),
        retries.watch(),
      ];
      return () => {
        for (const stop of stops) stop();
        followed = false;
      };
    },
  };
}
