import {
  addBlogPhotos,
  blogTextCounter,
  EMPTY_BLOG_DRAFT,
  normalizeBlogText,
  validateBlogDraft,
  type BlogDraft,
} from "./blog-draft";
import { takeBlogAssets, type BlogPhoto } from "./blog-photos";

const photosOf = (count: number): BlogPhoto[] =>
  Array.from({ length: count }, (_, index) => ({
    uri: `file:///${index}.jpg`,
    name: `photo-${index + 1}.jpg`,
    type: "image/jpeg",
    sizeBytes: 1,
    key: String(index),
  }));

test.each<[string, Partial<BlogDraft>, string | null]>([
  ["blanks alone", { title: " ", text: " \n\t\r\n " }, "post_empty"],
  ["a photo without words", { text: " ", photos: photosOf(1) }, null],
  ["a title that fits without its blanks", { title: ` ${"т".repeat(120)} ` }, null],
  [
    "a title and a text that are too long",
    { title: "т".repeat(121), text: "т".repeat(20_001) },
    "title_too_long",
  ],
  ["a text that fits without its blanks", { text: `\n\n${"т".repeat(20_000)}\n` }, null],
  ["a long text", { text: "т".repeat(20_001) }, "text_too_long"],
  ["eleven photos", { photos: photosOf(11) }, "too_many_images"],
])("what keeps a post from being sent: %s", (_case, part, mistake) => {
  expect(validateBlogDraft({ ...EMPTY_BLOG_DRAFT, ...part })).toBe(mistake);
});

test.each([
  ["a\r\n\r\n\r\n\r\nb", "a\n\nb"],
  ["a\n \t\u00a0\nb", "a\n\nb"],
  ["a\n \n \n \nb", "a\n\nb"],
  ["\n  a\rb  ", "a\nb"],
  ["a\n  b", "a\n  b"],
])("blank lines of %j", (text, expected) => {
  expect(normalizeBlogText(text)).toBe(expected);
});

test.each([
  [12, "12 из 20000", "quiet"],
  [18_999, "18999 из 20000", "quiet"],
  [19_000, "Осталось 1000 знаков.", "warn"],
  [20_000, "Осталось 0 знаков.", "warn"],
  [20_001, "Лишний 1 знак — столько нужно убрать.", "over"],
  [20_003, "Лишних 3 знака — столько нужно убрать.", "over"],
])("the count of %i characters", (length, label, tone) => {
  expect(blogTextCounter(`${"т".repeat(length)}\n\n `)).toEqual({ label, tone });
});

const jpeg = { uri: "file:///a.jpg", mimeType: "image/jpeg" };
const MAX = 10 * 1024 * 1024;

test("picked photos are named after their place, and only what fits is added", () => {
  const draft = { ...EMPTY_BLOG_DRAFT, photos: photosOf(8) };
  const gif = { uri: "file:///a.gif", mimeType: "image/gif" };
  const { photos, denial } = takeBlogAssets([jpeg, gif, jpeg, jpeg], 8);
  expect(photos.map(({ name }) => name)).toEqual(["photo-9.jpg", "photo-11.jpg", "photo-12.jpg"]);
  expect(denial).toBe("Фотография не подошла: нужен JPEG, PNG или WebP.");
  const added = addBlogPhotos(draft, photos);
  expect([added.draft.photos.length, added.dropped]).toEqual([10, 1]);
  expect(new Set(added.draft.photos.map(({ key }) => key)).size).toBe(10);
});

test.each([
  [[{ uri: "file:///a.HEIC" }], "Фотография не подошла: нужен JPEG, PNG или WebP."],
  [[{ uri: "file:///a.jpg?width=100" }, { ...jpeg, fileSize: MAX }], null],
  [[{ ...jpeg, fileSize: MAX + 1 }, { uri: "file:///a" }], "2 фотографии не подошли: больше 10 МБ."],
  [[{ uri: "content://photos/1" }], "Фотография не подошла: не удалось определить тип файла."],
])("what is said of photos that don't fit: %j", (assets, expected) => {
  expect(takeBlogAssets(assets, 0).denial).toBe(expected);
});
