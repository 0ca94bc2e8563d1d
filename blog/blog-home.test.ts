/*
 * Checks the strip of fresh posts and its total after a change, both when the change is applied
 * outright and when it meets an answer that may include it.
 */
import type { BlogChange } from "./blog-changes";
import { blogHomeAfter, replayOnBlogHome } from "./blog-home";
import { fakePost } from "./fake-post";

/**
 * Each letter becomes a post with that id, and "p" is the pinned one.
 */
const posts = (ids: string) => [...ids].map((id) => fakePost({ id, pinned: id === "p" }));
const created = (id: string): BlogChange => ({ kind: "created", post: fakePost({ id }) });
const removed = (id: string): BlogChange => ({ kind: "removed", id });

// The strip holds four posts, so a new one pushes "c" out. Removing a post that isn't in the strip
// still lowers the total, though not below 0.
test.each([
  ["pabc", 7, created("n"), "pnab 8"],
  ["pabcde", 7, removed("a"), "pbcd 6"],
  ["pab", 7, removed("elsewhere"), "pab 6"],
  ["", 0, removed("elsewhere"), " 0"],
  ["", 0, created("n"), "n 1"],
])("the strip of %s after a change", (ids, total, change, expected) => {
  const home = blogHomeAfter({ posts: posts(ids), total }, change);
  expect(`${home.posts.map(({ id }) => id).join("")} ${home.total}`).toBe(expected);
});

test.each([
  ["an old answer", "pabc", created("n"), "pnab 8"],
  ["a new one", "pnab", created("n"), "pnab 7"],
  ["an old answer", "pabc", removed("a"), "pbc 6"],
  ["a new one", "pbcd", removed("a"), "pbcd 7"],
])("a change during a load, %s", (_case, ids, change, expected) => {
  const home = replayOnBlogHome({ posts: posts(ids), total: 7 }, change);
  expect(`${home.posts.map(({ id }) => id).join("")} ${home.total}`).toBe(expected);
});
