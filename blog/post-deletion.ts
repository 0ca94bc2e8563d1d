import type { BlogApi, BlogPost } from "./blog-api";
import { announceBlogChange } from "./blog-changes";
import { describeBlogError, isBlogPostGone } from "./blog-errors";

import { createStore, type ReadableStore } from "@/shell/store";

type DeletionState = {
  /** The post that the member is asked about. */
  asked: BlogPost | null;
  /** Why deleting it failed. */
  error: string | null;
  /** The posts that are being deleted. The member may have turned to another one meanwhile. */
  running: readonly string[];
};

export type PostDeletion = ReadableStore<DeletionState> & {
  ask(post: BlogPost): void;
  cancel(): void;
  confirm(onRemoved: (post: BlogPost) => void): Promise<void>;
};

/** Deletes a post after a question. What becomes of one post never shows in the question about another. */
export function createPostDeletion(remove: BlogApi["remove"]): PostDeletion {
  const state = createStore<DeletionState>({ asked: null, error: null, running: [] });
  const close = { asked: null, error: null };

  const end = (postId: string, outcome: Partial<DeletionState>) => {
    const { asked, running } = state.get();
    state.set({
      ...state.get(),
      running: running.filter((id) => id !== postId),
      ...(asked?.id === postId && outcome),
    });
  };
  return {
    get: state.get,
    subscribe: state.subscribe,
    ask: (post) => state.set({ ...state.get(), asked: post, error: null }),
    cancel: () => state.set({ ...state.get(), ...close }),
    async confirm(onRemoved) {
      const { asked, running } = state.get();
      if (asked === null || running.includes(asked.id)) return;
      const { id } = asked;
      state.set({ ...state.get(), running: [...running, id] });
      try {
        await remove(id);
      } catch (error) {
        // One that is gone already is what was asked for: an earlier answer may have been lost.
        if (!isBlogPostGone(error)) {
          end(id, { error: describeBlogError(error, "Не удалось удалить пост.") });
          return;
        }
      }
      announceBlogChange({ kind: "removed", id });
      onRemoved(asked);
      end(id, close);
    },
  };
}
