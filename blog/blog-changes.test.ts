/*
 * Checks how lists of posts follow a change: where a new post lands, how a repost is counted, and
 * who hears an announcement. The lists are compared as strings of ids, so a wrong order shows as
 * plainly as a missing post.
 */
import type { BlogPost } from "./blog-api";
import {
  announceBlogChange,
  applyBlogChange,
  replayBlogChange,
  subscribeBlogChanges,
  type BlogChange,
} from "./blog-changes";
import { fakePost } from "./fake-post";

const pinned = (id: string) => fakePost({ id, pinned: true });
const ids = (posts: BlogPost[]) => posts.map(({ id }) => id).join(" ");
const [a, b] = [fakePost({ id: "a", repostCount: 2 }), fakePost({ id: "b" })];

// Only pinned posts at the head of the list hold a new one back: in "a p" the pinned post stands
// behind a loose one, so the new post goes first. A post that is in the list already moves and
// isn't doubled.
test.each<[string, BlogPost[], BlogPost, string]>([
  ["behind the pinned ones", [pinned("p1"), pinned("p2"), a, b], fakePost({ id: "new" }), "p1 p2 new a b"],
  ["pinned itself", [pinned("p1"), a], pinned("new"), "new p1 a"],
  ["before the first loose one", [a, pinned("p")], fakePost({ id: "new" }), "new a p"],
  ["behind pinned ones alone", [pinned("p")], fakePost({ id: "new" }), "p new"],
  ["alone", [], fakePost({ id: "new" }), "new"],
  ["there already", [a, b], b, "b a"],
])("a new post takes its place: %s", (_case, posts, post, expected) => {
  expect(ids(applyBlogChange(posts, { kind: "created", post }))).toBe(expected);
});

const repost = fakePost({
  id: "repost",
  author: { id: "me", name: "Анна", avatarUrl: null },
  repostOf: { ...a, repostCount: 3 },
});
/**
 * The source has 2 reposts in the list, and the copy inside the repost says 3, which is the count
 * with this repost included.
 */
const reposted: BlogChange = { kind: "reposted", sourceId: "a", post: repost };

test("a repost counts for its source everywhere, and stands on its author's page alone", () => {
  const counts = (posts: BlogPost[]) => posts.map(({ id, repostCount }) => `${id}:${repostCount}`).join(" ");
  expect(counts(applyBlogChange([b, a], reposted))).toBe("repost:0 b:0 a:3");
  expect(counts(applyBlogChange([b, a], reposted, "me"))).toBe("repost:0 b:0 a:3");
  expect(counts(applyBlogChange([b, a], reposted, "another"))).toBe("b:0 a:3");
});

test("an answer that may know of a repost never counts it twice", () => {
  // The count is raised to 3 and never added to: 2 becomes 3, 3 stays, and 4, which knows of a
  // later repost, stays too.
  const told = (repostCount: number) =>
    replayBlogChange([{ ...a, repostCount }], reposted, "another")[0]?.repostCount;
  expect([told(2), told(3), told(4)]).toEqual([3, 3, 4]);
});

test("tells those who listened when it began", () => {
  const heard: string[] = [];
  const stopSecond = subscribeBlogChanges(() => heard.push("second"));
  stopSecond();
  const stop = subscribeBlogChanges(() => {
    heard.push("first");
    stop();
    stopLate = subscribeBlogChanges(() => heard.push("late"));
  });
  // Declared after the listener that assigns it, which works because that listener first runs in
  // the announcement below.
  let stopLate = () => {};
  announceBlogChange({ kind: "removed", id: "a" });
  expect(heard).toEqual(["first"]);
  announceBlogChange({ kind: "removed", id: "a" });
  expect(heard).toEqual(["first", "late"]);
  stopLate();
});
