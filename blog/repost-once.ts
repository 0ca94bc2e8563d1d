import type { BlogApi, BlogPost } from "./blog-api";
import { newestPostsOf } from "./blog-sender";

import { isRefusal } from "@/shell/api/refusal";

/** A phone's clock may differ so much from the portal's. */
const CLOCK_DIFFERENCE_MS = 10 * 60_000;

/** When a repost was tried whose answer was lost, by its author and its source. */
const doubtful = new Map<string, number>();

/** Reposts a post. A repost whose answer was lost is looked for before it goes out again, from whatever screen. */
export async function repostOnce(
  blog: Pick<BlogApi, "repost" | "author">,
  post: BlogPost,
  authorId = "",
): Promise<BlogPost> {
  const sourceId = post.repostOf?.id ?? post.id;
  const key = `${authorId} ${sourceId}`;
  const triedAt = doubtful.get(key);
  if (triedAt !== undefined) {
    const arrived = (await newestPostsOf(blog, authorId)).find(
      ({ repostOf, createdAt }) =>
        repostOf?.id === sourceId && Date.parse(createdAt) > triedAt - CLOCK_DIFFERENCE_MS,
    );
    doubtful.delete(key);
    if (arrived) return arrived;
  }
  const startedAt = Date.now();
  try {
    return await blog.repost(post.id);
  } catch (error) {
    // Without knowing who reposts there is no page to look at later.
    if (authorId !== "" && !isRefusal(error)) doubtful.set(key, startedAt);
    throw error;
  }
}
