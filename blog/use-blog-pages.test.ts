/*
 * Checks that `useBlogPages` merges late answers with changes made while they were on their way.
 * The test holds each request open and answers it by number, so it decides what happens in
 * between.
 */
import { act, renderHook } from "@testing-library/react-native";

import type { BlogFeedPage } from "./blog-api";
import { announceBlogChange, type BlogChange } from "./blog-changes";
import { fakePost } from "./fake-post";
import { useBlogPages } from "./use-blog-pages";

jest.mock("@/shell/connectivity/use-connectivity", () => ({ useReloadWhenOnline: jest.fn() }));

const post = (id: string) => fakePost({ id });

function openList() {
  // Filled in the order of the hook's calls: 0 is the first load, 1 the refresh, 2 the next page.
  const requests: ((ids: string, nextCursor?: string | null) => Promise<void>)[] = [];
  const fetchAnswer = () =>
    new Promise<BlogFeedPage>((resolve) => {
      // Each letter becomes one post, so "abc" is a page of three. No cursor means the last page.
      requests.push((ids, nextCursor = null) =>
        act(async () => resolve({ posts: [...ids].map(post), nextCursor })),
      );
    });
  const { result } = renderHook(() => useBlogPages(fetchAnswer));
  return {
    pages: () => result.current,
    shown: () => result.current.posts?.map(({ id }) => id).join(""),
    answer: (index: number, ...page: [ids: string, nextCursor?: string]) => requests[index]?.(...page),
    announce: (change: BlogChange) => act(() => announceBlogChange(change)),
  };
}

test("an answer that was on its way doesn't undo what the member did meanwhile", async () => {
  const { pages, shown, answer, announce } = openList();
  announce({ kind: "created", post: post("n") });
  expect(shown()).toBeUndefined();
  await answer(0, "abc", "2");
  expect(shown()).toBe("nabc");

  act(() => pages().refresh());
  announce({ kind: "removed", id: "b" });
  expect(shown()).toBe("nac");
  await answer(1, "nabc", "2");
  expect(shown()).toBe("nac");

  act(() => pages().loadMore());
  announce({ kind: "removed", id: "d" });
  announce({ kind: "created", post: post("m") });
  await answer(2, "cde");
  // From "cde", c is already shown and d was removed meanwhile, so just e is added, while m stays
  // on top.
  expect(shown()).toBe("mnace");
  expect(pages().hasMore).toBe(false);
});
