import { useEffect, useState, type ReactNode } from "react";

import { createBlogApi, type BlogPost } from "./blog-api";
import { announceBlogChange } from "./blog-changes";
import { describeBlogError } from "./blog-errors";
import { buildBlogPostCopy } from "./blog-post-copy";
import { createPostCardStates, type PostCardStates } from "./post-card-states";
import { createPostDeletion } from "./post-deletion";
import { repostOnce } from "./repost-once";

import { copyText } from "@/platform/clipboard";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { ConfirmDialog } from "@/shell/ui/confirm-dialog";
import { confirmTap } from "@/shell/ui/haptics";
import { useLateFailure } from "@/shell/use-late-failure";
import { appVariant } from "@/shell/variant/app-variant";

export type BlogPostActions = {
  /** Fails with words for the member. */
  copy: (post: BlogPost) => Promise<void>;
  /** Fails with words for the member. */
  repost: (post: BlogPost) => Promise<void>;
  askDelete: (post: BlogPost) => void;
  /** The question before a post is deleted. The screen places it once. */
  dialog: ReactNode;
  /** For the cards of the screen. */
  cards: PostCardStates;
};

const ignore = () => undefined;

/** What a member can do to the posts of a screen. */
export function useBlogPostActions(onRemoved: (post: BlogPost) => void = ignore): BlogPostActions {
  const { api, user } = useSession();
  const tellLate = useLateFailure("Репост не сделан");
  const [{ blog, deletion, cards }] = useState(() => {
    const blog = createBlogApi(api);
    return { blog, deletion: createPostDeletion(blog.remove), cards: createPostCardStates() };
  });
  const { asked, error, running } = useStore(deletion);
  // The question closes with its screen: what fails from then on has to be told elsewhere.
  useEffect(() => deletion.cancel, [deletion]);

  return {
    cards,
    async copy(post) {
      await copyText(buildBlogPostCopy(post, appVariant().webOrigin)).catch(() => {
        throw new Error("Буфер обмена недоступен.");
      });
      confirmTap();
    },
    async repost(post) {
      const repost = await repostOnce(blog, post, user?.id).catch((failure: unknown) => {
        const message = describeBlogError(failure, "Не удалось сделать репост.");
        tellLate(failure, message);
        throw new Error(message);
      });
      announceBlogChange({ kind: "reposted", sourceId: post.repostOf?.id ?? post.id, post: repost });
      confirmTap();
    },
    askDelete: deletion.ask,
    dialog: (
      <ConfirmDialog
        visible={asked !== null}
        title="Удалить пост?"
        message={error ?? "Пост пропадёт из ленты у всех. Вернуть его будет нельзя."}
        confirmLabel="Удалить"
        destructive
        busy={asked !== null && running.includes(asked.id)}
        onConfirm={() => void deletion.confirm(onRemoved)}
        onCancel={deletion.cancel}
      />
    ),
  };
}
