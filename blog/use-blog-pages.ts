/*
 * Serves a paged list of posts that stays in step with the changes announced elsewhere in the app.
 * Changes reach it by two paths: those announced while a page is on its way are replayed onto that
 * page's posts, and a lasting subscription applies the others to the posts already held. The
 * caller gets the paged list's own state and operations, plus the posts and the first page's
 * answer.
 */
import { useEffect, useEffectEvent } from "react";

import type { BlogFeedPage, BlogPost } from "./blog-api";
import { applyBlogChange, replayBlogChange, subscribeBlogChanges, type BlogChange } from "./blog-changes";
import { describeBlogError } from "./blog-errors";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import type { ListPage } from "@/shell/lists/paged-list";
import { usePagedList } from "@/shell/lists/use-paged-list";

type Page<Answer> = ListPage<BlogPost, string> & { answer: Answer };

export type BlogPages = ReturnType<typeof useBlogPages>;

/** A list of posts that follows what the member does to them. `authorId` is that of an author's own page. */
export function useBlogPages<Answer extends BlogFeedPage>(
  fetchAnswer: (cursor: string | null) => Promise<Answer>,
  authorId?: string,
) {
  const { items, firstPage, ...list } = usePagedList<BlogPost, string, Page<Answer>>({
    async fetchPage(cursor) {
      const changes: BlogChange[] = [];
      // Listening starts before the request: the answer may predate a change announced during the
      // wait, and would otherwise bring the old state back.
      const stopListening = subscribeBlogChanges((change) => changes.push(change));
      try {
        const answer = await fetchAnswer(cursor);
        const items = changes.reduce<readonly BlogPost[]>(
          (posts, change) => replayBlogChange(posts, change, authorId),
          answer.posts,
        );
        return { items, next: answer.nextCursor ?? null, answer };
      } finally {
        // Runs after a failed request too, so no listener stays behind.
        stopListening();
      }
    },
    keyOf: ({ id }) => id,
    describeError: (error, page) =>
      describeBlogError(
        error,
        page === "first" ? "Не удалось загрузить ленту." : "Не удалось загрузить продолжение.",
      ),
  });
  const follow = useEffectEvent((change: BlogChange) =>
    list.change((posts) => applyBlogChange(posts, change, authorId)),
  );
  // `follow` is an effect event, so this single subscription still sees the latest `authorId` and
  // list.
  useEffect(() => subscribeBlogChanges((change) => follow(change)), []);
  useReloadWhenOnline(list.error !== null, list.load);

  return {
    ...list,
    /** None until the first page has arrived. */
    posts: items,
    /** The newest first page as it came. */
    answer: firstPage?.answer ?? null,
  };
}
