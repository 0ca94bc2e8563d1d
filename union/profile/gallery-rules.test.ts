import type { GalleryPhoto } from "../records";
import { GALLERY_MAX_BYTES, movePhoto, quotaLine, toGalleryUpload, uploadSummary } from "./gallery-rules";

const WRONG_TYPE = "Фото не подошло: нужен JPEG, PNG или WebP.";
const TOO_LARGE = "Фото не подошло: больше 20 МБ.";

const photoOf = (id: string, isPublic = true): GalleryPhoto => ({
  id,
  url: `/${id}.jpg`,
  thumbUrl: null,
  isPublic,
  sizeBytes: 1,
});

test.each([
  ["file:///a.jpeg", "image/jpeg", 0, "photo-4.jpg image/jpeg"],
  ["file:///a.PNG?width=100", null, 0, "photo-4.png image/png"],
  ["content://media/7", "image/webp", GALLERY_MAX_BYTES, "photo-4.webp image/webp"],
  ["content://media/7", null, 0, WRONG_TYPE],
  ["file:///a.jpg", "image/heic", GALLERY_MAX_BYTES + 1, WRONG_TYPE],
  ["file:///a.jpg", undefined, GALLERY_MAX_BYTES + 1, TOO_LARGE],
])("%s of type %s and %d bytes: %s", (uri, mimeType, fileSize, expected) => {
  const upload = toGalleryUpload({ uri, mimeType, fileSize }, 3);
  expect(typeof upload === "string" ? upload : `${upload.name} ${upload.type}`).toBe(expected);
});

test.each([
  ["b", -1, "bac"],
  ["b", 1, "acb"],
  ["a", -1, "abc"],
  ["c", 1, "abc"],
  ["x", 1, "abc"],
] as const)("moving %s by %d gives %s", (id, step, expected) => {
  const photos = [..."abc"].map((letter) => photoOf(letter));
  expect(
    movePhoto(photos, id, step)
      .map((photo) => photo.id)
      .join(""),
  ).toBe(expected);
});

test("the outcome of an upload in words", () => {
  const failed = [{ fileName: "photo-2.jpg", message: "Файл повреждён" }];
  expect(uploadSummary({ uploaded: [{ photo: photoOf("a") }], failed })).toBe(
    "Фото загружено и уже видно в Знакомствах. photo-2.jpg: Файл повреждён",
  );
  expect(
    uploadSummary({ uploaded: [{ photo: photoOf("a") }, { photo: photoOf("b", false) }], failed: [] }),
  ).toBe("Фото загружено, но скрыто от Знакомств — откройте его кнопкой «Показывать».");
  expect(uploadSummary({ uploaded: [], failed: [] })).toBe("");
});

test("the used part of the quota", () => {
  expect(quotaLine(5_242_880, 104_857_600)).toBe("5,0\u00a0МБ из 100,0\u00a0МБ");
  expect(quotaLine(1.25 * 1024 * 1024, 52_428_800)).toBe("1,3\u00a0МБ из 50,0\u00a0МБ");
});
