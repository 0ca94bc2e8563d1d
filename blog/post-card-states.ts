import { createStore, type Store } from "@/shell/store";

export type PostCardAction = "copy" | "repost";

export type PostCardState = {
  /** The whole text is shown in a list. */
  expanded: boolean;
  running: PostCardAction | null;
  /** Until the next one starts. */
  finished: PostCardAction | null;
  error: string | null;
};

/** What the cards of a screen have been through. A long list takes cards away that are far from the screen. */
export type PostCardStates = { of(postId: string): Store<PostCardState> };

const FRESH: PostCardState = { expanded: false, running: null, finished: null, error: null };

export function createPostCardStates(): PostCardStates {
  const states = new Map<string, Store<PostCardState>>();
  return {
    of(postId) {
      const state = states.get(postId) ?? createStore(FRESH);
      states.set(postId, state);
      return state;
    },
  };
}

/** One at a time for each card. `describeError` words what has gone wrong. */
export async function runCardAction(
  card: Store<PostCardState>,
  action: PostCardAction,
  run: () => Promise<void>,
  describeError: (error: unknown) => string,
): Promise<void> {
  if (card.get().running !== null) return;
  card.set({ ...card.get(), running: action, finished: null, error: null });
  const outcome = await run().then(
    () => ({ finished: action }),
    (error: unknown) => ({ error: describeError(error) }),
  );
  card.set({ ...card.get(), running: null, ...outcome });
}
