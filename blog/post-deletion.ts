import type { BlogApi, BlogPost } from "./blog-api";
import { announceBlogChange } from "./blog-changes";
import { describeBlogError, isBlogPostGone } from "./blog-errors";

import { unlessArrived } from "@/shell/api/send-once";
import { createStore, type ReadableStore } from "@/shell/store";
import { tellFailure } from "@/shell/use-late-failure";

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
      // One that is gone already is what was asked for.
      const removeNow = () =>
        remove(id).catch((error: unknown) => {
          if (!isBlogPostGone(error)) throw error;
        });
      try {
        await unlessArrived(removeNow(), removeNow);
      } catch (error) {
        const message = describeBlogError(error, "Не удалось удалить пост.");
        if (state.get().asked?.id !== id) tellFailure("Пост не удалён", error, message);
        end(id, { error: message });
        return;
      }
      announceBlogChange({ kind: "removed", id });
      onRemoved(asked);
      end(id, close);
    },
  };
}
