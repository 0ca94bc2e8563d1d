/*
 * Checks how a picked picture gets its upload name and type, and which pictures are then refused.
 * Size and type are judged on the normalized file, not on what the picker reported.
 */
import { avatarDenialMessage, MAX_AVATAR_BYTES, normalizePickedAvatar, validateAvatar } from "./avatar-rules";

test.each([
  [{ uri: "file:///a.png", mimeType: "image/jpeg", fileSize: MAX_AVATAR_BYTES }, "avatar.jpg", null],
  [
    { uri: "file:///a.png", mimeType: "image/jpeg", fileSize: MAX_AVATAR_BYTES + 1 },
    "avatar.jpg",
    "file_too_large",
  ],
  [{ uri: "file:///IMG.2024.JPG?v=1" }, "avatar.jpg", null],
  [{ uri: "file:///a.webp", fileSize: null }, "avatar.webp", null],
  [{ uri: "file:///a.gif" }, "avatar.gif", "unsupported_type"],
  [{ uri: "file:///a", mimeType: "image/heic" }, "avatar.heic", "unsupported_type"],
])("takes %j as %s, refused: %s", (picture, name, denial) => {
  // A reported type outranks the ending of the address: a.png with image/jpeg becomes avatar.jpg.
  const file = normalizePickedAvatar(picture);
  expect(file?.name).toBe(name);
  expect(file && validateAvatar(file)).toBe(denial);
});

// "constructor" is a key that plain objects inherit, so a careless lookup by extension would find
// something for it.
test.each(["file:///a", "file:///a.constructor", "content://media/12"])("can't tell what %s is", (uri) => {
  expect(normalizePickedAvatar({ uri })).toBeNull();
});

test("words a refusal", () => {
  expect(avatarDenialMessage("file_too_large")).toBe("Фото слишком большое — до 5 МБ.");
  expect(avatarDenialMessage("unsupported_type")).toBe("Такое фото не подойдёт. Нужен JPEG, PNG или WebP.");
});
