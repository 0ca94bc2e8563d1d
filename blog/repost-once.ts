import type { BlogApi, BlogPost } from "./blog-api";
import { newestPostsOf } from "./composer/blog-sender";

import { isRefusal } from "@/shell/api/refusal";
import { unlessArrived } from "@/shell/api/send-once";

/** A phone's clock may differ so much from the portal's. */
const CLOCK_DIFFERENCE_MS = 10 * 60_000;

/** When a repost was tried whose answer was lost, by its author and its source. */
const doubtful = new Map<string, number>();

/** Reposts a post. A repost whose answer was lost is looked for, also before it goes out again from another screen. */
export async function repostOnce(
  blog: Pick<BlogApi, "repost" | "author">,
  post: BlogPost,
  authorId = "",
): Promise<BlogPost> {
  const sourceId = post.repostOf?.id ?? post.id;
  const key = `${authorId} ${sourceId}`;
  const look = async (triedAt: number) =>
    // Without knowing who reposts there is no page to look at.
    authorId === ""
      ? null
      : ((await newestPostsOf(blog, authorId)).find(
          ({ repostOf, createdAt }) =>
            repostOf?.id === sourceId && Date.parse(createdAt) > triedAt - CLOCK_DIFFERENCE_MS,
        ) ?? null);

  const triedAt = doubtful.get(key);
  const arrived = triedAt === undefined ? null : await look(triedAt);
  doubtful.delete(key);
  if (arrived) return arrived;
  const startedAt = Date.now();
  return unlessArrived(blog.repost(post.id), () => look(startedAt)).catch((error: unknown) => {
    if (!isRefusal(error)) doubtful.set(key, startedAt);
    throw error;
  });
}
