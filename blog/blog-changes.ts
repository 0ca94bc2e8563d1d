import type { BlogPost } from "./blog-api";
import { countRepost, prependBlogPost, removeBlogPost } from "./blog-lists";

import { addListener } from "@/shell/listeners";

/** What the member has done to a post. Every list that holds posts follows at once. */
export type BlogChange =
  | { kind: "created"; post: BlogPost }
  /** `post` is the new repost, `sourceId` the post whose reposts are counted: never a repost itself. */
  | { kind: "reposted"; sourceId: string; post: BlogPost }
  | { kind: "removed"; id: string };

const listeners = new Set<(change: BlogChange) => void>();

export function announceBlogChange(change: BlogChange): void {
  for (const tell of [...listeners]) tell(change);
}

/** The result ends it. */
export function subscribeBlogChanges(listener: (change: BlogChange) => void): () => void {
  return addListener(listeners, listener);
}

/** `authorId` is that of an author's own page, which takes no posts of others. */
export function applyBlogChange(
  posts: readonly BlogPost[],
  change: BlogChange,
  authorId?: string,
): BlogPost[] {
  if (change.kind === "removed") return removeBlogPost(posts, change.id);
  const counted = change.kind === "reposted" ? countRepost(posts, change.sourceId) : [...posts];
  return withNewPost(counted, change.post, authorId);
}

/** For an answer that was on its way during the change: it may or may not know of it. */
export function replayBlogChange(
  posts: readonly BlogPost[],
  change: BlogChange,
  authorId?: string,
): BlogPost[] {
  if (change.kind !== "reposted") return applyBlogChange(posts, change, authorId);
  const { sourceId, post: repost } = change;
  const counted = repost.repostOf?.repostCount ?? 0;
  const posted = posts.map((post) =>
    post.id === sourceId && post.repostCount < counted ? { ...post, repostCount: counted } : post,
  );
  return withNewPost(posted, repost, authorId);
}

function withNewPost(posts: BlogPost[], post: BlogPost, authorId: string | undefined): BlogPost[] {
  return authorId === undefined || post.author.id === authorId ? prependBlogPost(posts, post) : posts;
}
