/*
 * Checks what a post shows on its home tile, which media it has, and how its photos are framed and
 * counted. Most cases start from a fake post and set only the fields that matter, so each row
 * shows which field wins over another.
 */
import type { BlogPost } from "./blog-api";
import {
  blogHomeTile,
  blogHomeTileLabel,
  blogImageAspect,
  blogImageCounter,
  blogImageIndex,
  blogPostMedia,
} from "./blog-media";
import { fakePost } from "./fake-post";

const image = { id: "image", url: "/photo.png", width: 900, height: 600 };
const video = {
  kind: "video" as const,
  url: "/sea.mp4",
  posterUrl: null,
  durationSec: 4,
  width: 0,
  height: 0,
};
const link = { imageUrl: "/article.png" };
/**
 * The 13 words take 78 characters and "а" is the 79th, so the flower, two UTF-16 units long, fills
 * the 80th and 81st. The expected text ends before it, never with half of it.
 */
const long = `${"слово ".repeat(13)}а🌸 и ещё`;

// With a cover, the title or else the text stands as the tile's title. Without one, the text fills
// the frame, or the title does when there is no text. A video without a still leaves the cover
// empty even if the link has a picture.
test.each<[string, Partial<BlogPost>, string | null, string | null, string, string]>([
  ["a photo and a title", { images: [image], title: "Сад" }, "/photo.png", "Сад", "", "Сад"],
  [
    "a photo and a text",
    { images: [image], text: " Мы\n в саду " },
    "/photo.png",
    "Мы в саду",
    "",
    "Мы в саду",
  ],
  ["a photo alone", { images: [image] }, "/photo.png", null, "", "Пост с фотографией"],
  [
    "a long text under a photo",
    { images: [image], text: long },
    "/photo.png",
    `${"слово ".repeat(13)}а…`,
    "",
    `${"слово ".repeat(13)}а…`,
  ],
  ["a video without a still", { media: [video], title: "Море", link }, null, null, "Море", "Море"],
  [
    "a video with a still",
    { media: [{ ...video, posterUrl: "/still.png" }], title: "Море" },
    "/still.png",
    "Море",
    "",
    "Море, ролик",
  ],
  ["a link's picture", { media: [], images: [image], link }, "/article.png", null, "", "Пост с фотографией"],
  ["a title and a text", { title: "Сад", text: "Цветёт" }, null, "Сад", "Цветёт", "Сад"],
  ["a title alone", { title: "Сад" }, null, null, "Сад", "Сад"],
  ["nothing", {}, null, null, "", "Пост"],
])("the tile of a post with %s", (_case, fields, coverUrl, title, frameText, lead) => {
  const tile = blogHomeTile(fakePost(fields));
  expect(tile).toMatchObject({ coverUrl, title, frameText });
  expect(blogHomeTileLabel(tile, "Мария")).toBe(`${lead}. Мария. Открыть пост`);
});

test("a repost's tile shows its source and opens the repost", () => {
  const source = fakePost({ id: "source", title: "Сад", images: [image] });
  expect(blogHomeTile(fakePost({ id: "repost", text: "И я!", repostOf: source }))).toMatchObject({
    id: "repost",
    title: "Сад",
    coverUrl: "/photo.png",
  });
});

// An empty list of media counts as an answer: the photos stand in only when the list is missing.
test("photos stand in where there is no list of media", () => {
  expect(blogPostMedia(fakePost({ images: [image] }))).toEqual([
    { ...image, kind: "photo", posterUrl: null, durationSec: null },
  ]);
  expect(blogPostMedia(fakePost({ images: [image], media: [] }))).toEqual([]);
});

// The ratio is held between 0.8 and 2: 4000 by 1000 would be 4 and becomes 2, 1000 by 2000 would
// be 0.5 and becomes 0.8. A height of 0 or no photo gives a square.
test("the frame of the photos follows the first one within reason", () => {
  const aspect = (width: number, height: number) => blogImageAspect([{ width, height }]);
  expect([aspect(4000, 1000), aspect(1000, 2000), aspect(1500, 1000), aspect(1000, 0)]).toEqual([
    2, 0.8, 1.5, 1,
  ]);
  expect(blogImageAspect([])).toBe(1);
});

// 540 / 360 = 1.5 rounds to index 2, and 2000 / 360 is held at the last photo. A width of 0, as
// before layout, gives 0. The counter adds 1 to the index and stays away for a single photo.
test("the photo at which a swipe rests is counted", () => {
  expect([blogImageIndex(540, 360, 3), blogImageIndex(2000, 360, 3), blogImageIndex(100, 0, 3)]).toEqual([
    2, 2, 0,
  ]);
  expect([blogImageCounter(0, 1), blogImageCounter(1, 3), blogImageCounter(5, 3)]).toEqual([
    null,
    "2 из 3",
    "3 из 3",
  ]);
});
