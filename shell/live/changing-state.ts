import { keepSame } from "./keep-same";

import { createStore, type ReadableStore } from "@/shell/store";

/**
 * Works out the state after something that happened. It may be played over a state that knows of it already, or
 * of what came later: playing it once more has to change nothing.
 */
export type Change<State> = (state: State) => State;

/**
 * A request about the state. What happens while it is under way is played again over its answer. Of a whole state
 * and a single change that were asked for at the same time, nobody can tell which is the older one: then the answer
 * leaves the state in doubt, and `replace` or `amend` gives false.
 */
export type RequestUnderWay<State> = {
  /** The answer is a whole new state. */
  replace: (answer: State) => boolean;
  /** The answer tells of one change. */
  amend: (change: Change<State>) => boolean;
  /** No answer is to come; changes nothing after one. */
  end: () => void;
};

export type ChangingState<State> = ReadableStore<State | null> & {
  apply: (change: Change<State>) => void;
  /** The preview shows what the request is about to change, until it has ended either way. */
  begin: (preview?: Change<State>) => RequestUnderWay<State>;
};

type Happening<State> = {
  change: Change<State>;
  at: number;
  /** Where it belongs among the others: an answer counts from the moment of its request. */
  place: number;
};

/** A state that goes on changing while its requests are under way. Nothing until the first answer. */
export function createChangingState<State>(): ChangingState<State> {
  const shown = createStore<State | null>(null);
  /** The state without previews: a refused one is undone by leaving it out. */
  let told: State | null = null;
  let previews: readonly Change<State>[] = [];
  /** What happened while requests were under way, which are known by the moment at which each began. */
  let happenings: readonly Happening<State>[] = [];
  const requests = new Set<number>();
  let replacedAt = 0;
  let moment = 0;

  const show = () => shown.set(told === null ? null : play(told, previews));

  function note(change: Change<State>, place?: number): void {
    const at = ++moment;
    if (requests.size > 0) happenings = [...happenings, { change, at, place: place ?? at }];
  }

  return {
    get: shown.get,
    subscribe: shown.subscribe,
    apply(change) {
      note(change);
      if (told !== null) told = change(told);
      show();
    },
    begin(preview) {
      const start = ++moment;
      requests.add(start);
      if (preview) {
        previews = [...previews, preview];
        show();
      }
      /** Hands out what happened since it began. Answers to earlier requests come before it all the same. */
      function end() {
        const since = happenings.filter(({ at }) => at > start).sort((one, other) => one.place - other.place);
        requests.delete(start);
        if (requests.size === 0) happenings = [];
        previews = previews.filter((other) => other !== preview);
        return {
          earlier: since.filter(({ place }) => place < start).map(({ change }) => change),
          later: since.filter(({ place }) => place > start).map(({ change }) => change),
        };
      }
      return {
        replace(answer) {
          const { earlier, later } = end();
          const amended = play(answer, earlier);
          told = keepSame(told, play(amended, later));
          replacedAt = ++moment;
          show();
          return amended === answer;
        },
        amend(change) {
          const { later } = end();
          const before = told;
          note(change, start);
          if (told !== null) told = play(told, [change, ...later]);
          show();
          return told === before || replacedAt < start;
        },
        end() {
          if (!requests.has(start)) return;
          end();
          show();
        },
      };
    },
  };
}

function play<State>(state: State, changes: readonly Change<State>[]): State {
  return changes.reduce((current, change) => change(current), state);
}
