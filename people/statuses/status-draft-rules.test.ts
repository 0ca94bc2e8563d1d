import {
  canPublishStatus,
  formatStatusDuration,
  normalizePickedStatusMedia,
  statusFormText,
  statusMediaDenial,
  statusTextDenial,
  type PickedStatusMedia,
} from "./status-draft-rules";

import type { PickedMedia } from "@/platform/media-picker";

const MIB = 1024 * 1024;
const file = (part: Partial<PickedStatusMedia>): PickedStatusMedia => ({
  uri: "file:///a",
  name: "a",
  type: "image/jpeg",
  kind: "photo",
  sizeBytes: 1,
  durationSec: null,
  width: null,
  height: null,
  ...part,
});

test.each<[Partial<PickedMedia>, Partial<PickedStatusMedia>]>([
  [{ uri: "file:///a.PNG?size=2" }, { type: "image/png", kind: "photo", name: "photo-7.png" }],
  [{ uri: "file:///a.heic" }, { type: "image/unknown", kind: "photo", name: "photo-7.unknown" }],
  [
    { uri: "file:///a", type: "video" },
    { type: "video/unknown", kind: "video" },
  ],
  [{ mimeType: "image/jpeg", fileName: "" }, { name: "photo-7.jpeg" }],
  [
    { mimeType: "video/mp4", type: "image" },
    { kind: "video", name: "video-7.mp4" },
  ],
  [{ mimeType: "video/mp4", fileName: "Море.mp4" }, { name: "Море.mp4" }],
  [
    { duration: 0, width: 0 },
    { durationSec: null, width: null, sizeBytes: 0 },
  ],
  [
    { duration: 59_400, fileSize: 5, height: 3 },
    { durationSec: 59.4, sizeBytes: 5, height: 3 },
  ],
])("what the picker told as %j becomes %j", (asset, expected) => {
  expect(normalizePickedStatusMedia({ uri: "file:///a.jpg", ...asset }, 7)).toMatchObject(expected);
});

test.each<[Partial<PickedStatusMedia>, RegExp | null]>([
  [{ type: "image/heic" }, /можно приложить/],
  [{ sizeBytes: 10 * MIB }, null],
  [{ sizeBytes: 10 * MIB + 1 }, /^Фото больше 10 МБ$/],
  [{ type: "video/mp4", sizeBytes: 50 * MIB }, null],
  [{ type: "video/mp4", sizeBytes: 50 * MIB + 1 }, /^Видео больше 50 МБ$/],
  [{ type: "video/webm", durationSec: 60.4 }, null],
  [{ type: "video/webm", durationSec: 60.6 }, /^Видео длиннее 60 секунд$/],
  [{ type: "video/webm", kind: "photo", durationSec: null }, null],
])("a file like %j: %s", (part, denial) => {
  const said = statusMediaDenial(file(part));
  if (denial) expect(said).toMatch(denial);
  else expect(said).toBeNull();
});

test("a status needs words or a file that may be sent", () => {
  expect(statusTextDenial("  ", false)).not.toBeNull();
  expect(statusTextDenial(` ${"a".repeat(700)} `, false)).toBeNull();
  expect(statusTextDenial("a".repeat(701), true)).not.toBeNull();
  expect(statusFormText("  ")).toBeNull();
  expect(statusFormText(" Привет ")).toBe("Привет");

  const photo = file({});
  expect(canPublishStatus({ text: " ", media: null, pending: false })).toBe(false);
  expect(canPublishStatus({ text: " ", media: photo, pending: false })).toBe(true);
  expect(canPublishStatus({ text: "a", media: photo, pending: true })).toBe(false);
  expect(canPublishStatus({ text: "a", media: file({ type: "image/heic" }), pending: false })).toBe(false);
});

test.each([
  [null, ""],
  [Number.NaN, ""],
  [0, "0:00"],
  [59.4, "0:59"],
  [59.5, "1:00"],
  [125, "2:05"],
  [3600, "60:00"],
])("a length of %s s reads %j", (seconds, text) => {
  expect(formatStatusDuration(seconds)).toBe(text);
});
