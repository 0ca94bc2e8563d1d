import type { AppPhase } from "@/platform/app-state";
import { createStore, type ReadableStore } from "@/shell/store";

type EngineView<State> = { state: State; selfId: string };

/** What all parts of an engine for calls work on. */
export type EngineCore<View extends EngineView<unknown>, Action, Member> = {
  readonly view: ReadableStore<View>;
  dispatch(action: Action): void;
  /** The state changes by its own steps only. */
  change(part: Partial<Omit<View, "state">>): void;
  /** Null for guests, and until the member's own record has come. */
  member(): Member | null;
  setMember(member: Member | null): void;
  appPhase(): AppPhase;
  setAppPhase(phase: AppPhase): void;
  /**
   * Runs after every change, until nothing changes any more. Each reaction starts, stops and tells whatever the
   * present state asks for; so whichever way a call ends, everything of it ends.
   */
  react(reaction: () => void): void;
  /** Runs the reactions for a change that the view doesn't show. */
  refresh(): void;
};

type Options<State, View, Action> = {
  initial: View;
  reduce(state: State, action: Action): State;
  /** Works out the parts that follow from the others. */
  complete(view: View, appPhase: AppPhase): View;
  appPhase: AppPhase;
};

export function createEngineCore<
  State,
  View extends EngineView<State>,
  Action,
  Member extends { selfId: string },
>({
  initial,
  reduce,
  complete,
  appPhase: firstAppPhase,
}: Options<State, View, Action>): EngineCore<View, Action, Member> {
  const view = createStore(initial);
  const reactions: (() => void)[] = [];
  let member: Member | null = null;
  let appPhase = firstAppPhase;
  let isReacting = false;
  let hasChanged = false;

  function refresh(): void {
    hasChanged = true;
    if (isReacting) return;
    isReacting = true;
    while (hasChanged) {
      hasChanged = false;
      for (const reaction of reactions) {
        try {
          reaction();
        } catch (error) {
          // The others have to do their part all the same: one of them turns the microphone off.
          console.warn("[calls]", error);
        }
      }
    }
    isReacting = false;
  }

  function show(shown: View): void {
    const before = view.get();
    const next = complete(shown, appPhase);
    // Whoever reads the view draws anew for every change of it.
    const isSame = Object.entries(next).every(([name, value]) => value === Reflect.get(before, name));
    if (!isSame) view.set(next);
    refresh();
  }

  return {
    view,
    dispatch(action) {
      const shown = view.get();
      const state = reduce(shown.state, action);
      if (state !== shown.state) show({ ...shown, state });
    },
    change: (part) => show({ ...view.get(), ...part }),
    member: () => member,
    setMember(next) {
      member = next;
      show({ ...view.get(), selfId: next?.selfId ?? "" });
    },
    appPhase: () => appPhase,
    setAppPhase(phase) {
      appPhase = phase;
      show(view.get());
    },
    react: (reaction) => void reactions.push(reaction),
    refresh,
  };
}

/**
 * Runs something for as long as `subject` names the same thing, and ends it with that. Null stands for nothing. What
 * `start` gives ends it.
 */
export function during<Subject>(
  { react }: { react(reaction: () => void): void },
  subject: () => Subject | null,
  start: (subject: Subject) => () => void,
): void {
  let held: Subject | null = null;
  let stop: (() => void) | null = null;
  react(() => {
    const next = subject();
    if (next === held) return;
    held = next;
    const end = stop;
    stop = null;
    end?.();
    if (next !== null) stop = start(next);
  });
}
