/*
 * Checks the wording of dates, edits, meta lines and counts of posts. The functions that compare
 * with today get a fixed `now`, so the results don't change with the year in which the tests run.
 */
import { blogEditedLabel, blogPostDate } from "./blog-dates";
import { blogAuthorCount, blogDateLine, blogMetaLine, blogRestLabel, blogSourceMetaLine } from "./blog-lines";
import { fakePost } from "./fake-post";

/**
 * Without a zone the time is read as local, here and in the rows below, so the expected hours hold
 * in any time zone.
 */
const now = new Date("2026-06-01T12:00:00");

test.each([
  ["2026-03-05T09:07:00", "5 марта, 09:07"],
  ["2024-03-05T09:07:00", "5 марта 2024"],
  ["не дата", ""],
  ["", ""],
])("date of %s", (value, expected) => {
  expect(blogPostDate(value, now)).toBe(expected);
});

// An edit on the day of writing gives its time, and one on another day gives the day, without a
// year even when that is 2027.
test.each([
  ["2026-03-05T18:30:00", "изменено в 18:30"],
  ["2026-03-06T00:10:00", "изменено 6 марта"],
  ["2027-01-02T09:00:00", "изменено 2 января"],
  ["не дата", null],
  [null, null],
])("edited at %s", (editedAt, expected) => {
  expect(blogEditedLabel(editedAt, "2026-03-05T09:07:00")).toBe(expected);
});

test("an edit of a post without a readable date tells its day", () => {
  expect(blogEditedLabel("2026-03-06T00:10:00", "")).toBe("изменено 6 марта");
});

test("the line under a title names what there is to say", () => {
  const post = fakePost({ editedAt: "2026-03-05T18:30:00", pinned: true, inFeed: false });
  expect(blogMetaLine(post, now)).toBe("Мария · 5 марта, 09:07 · изменено в 18:30 · закреплено · вне ленты");
  const undated = fakePost({ createdAt: "" });
  expect([blogMetaLine(undated, now), blogDateLine(undated, now)]).toEqual(["Мария", ""]);
  const repost = fakePost({ repostOf: fakePost({ author: { id: "ivan", name: "Иван", avatarUrl: null } }) });
  // The pin belongs to the repost, so it must not show in the line about the source.
  expect(blogSourceMetaLine({ ...repost, pinned: true }, now)).toBe("Иван · 5 марта, 09:07");
});

// 15 − 4 = 11 takes "постов" and 26 − 4 = 22 takes "поста". When nothing is left, or fewer exist
// than are shown, no number is named.
test.each([
  [3, 4, "Вся лента и прошлые посты"],
  [4, 4, "Вся лента и прошлые посты"],
  [5, 4, "Вся лента · ещё 1 пост"],
  [15, 4, "Вся лента · ещё 11 постов"],
  [26, 4, "Вся лента · ещё 22 поста"],
])("the way to all posts, %i of which %i are shown", (total, shown, expected) => {
  expect(blogRestLabel(total, shown)).toBe(expected);
});

test("an author's posts are counted", () => {
  expect([0, 1, 11, 22].map(blogAuthorCount)).toEqual(["Постов пока нет", "1 пост", "11 постов", "22 поста"]);
});
