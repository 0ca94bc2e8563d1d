import { createStore, type ReadableStore } from "@/shell/store";

/** What an engine shows, with everything that has to follow it. */
export type ReactiveView<View> = ReadableStore<View> & {
  change(part: Partial<View>): void;
  /**
   * Runs after every change, until nothing changes any more. Each reaction starts, stops and tells whatever the
   * present state asks for; so whichever way a call ends, everything of it ends.
   */
  react(reaction: () => void): void;
  /** Runs the reactions for a change that the view doesn't show. */
  refresh(): void;
};

/** `complete` works out the parts that follow from the others. */
export function createReactiveView<View extends object>(
  initial: View,
  complete: (view: View) => View,
): ReactiveView<View> {
  const view = createStore(initial);
  const reactions: (() => void)[] = [];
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

  return {
    get: view.get,
    subscribe: view.subscribe,
    change(part) {
      const before = view.get();
      const next = complete({ ...before, ...part });
      // Whoever reads the view draws anew for every change of it.
      const isSame = Object.entries(next).every(([name, value]) => value === Reflect.get(before, name));
      if (!isSame) view.set(next);
      refresh();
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
  { react }: Pick<ReactiveView<object>, "react">,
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
