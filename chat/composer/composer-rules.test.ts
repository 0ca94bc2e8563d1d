import type { ChatMessage, ChatUploadResult } from "../records";
import { normalizePickedImage, remainingAttachmentSlots, validateUpload } from "./attachment-rules";
import {
  addAttachment,
  buildSendRequest,
  canSubmitComposer,
  enterEditMode,
  exitEditMode,
  toAttachmentInput,
} from "./composer-rules";

import type { PickedImage } from "@/platform/media-picker";

const upload: ChatUploadResult = { kind: "image", url: "/1", key: "1", mimeType: "image/png", sizeBytes: 1 };
const photo = toAttachmentInput(upload, "photo.png");

test.each([
  ["blanks", { body: "  ", attachments: [] }, null],
  ["a word", { body: " ом ", replyToId: null, attachments: [] }, { body: "ом" }],
  ["a photo", { body: " ", attachments: [photo] }, { attachments: [photo] }],
  ["an answer", { body: "да", replyToId: "m1", attachments: [] }, { body: "да", replyToId: "m1" }],
])("sends %s", (_case, composer, request) => {
  expect(buildSendRequest(composer)).toEqual(request);
});

test.each([
  ["text", { draft: "да" }, true],
  ["a photo alone", { attachmentsCount: 1 }, true],
  ["blanks", { draft: " " }, false],
  ["text during an upload", { draft: "да", uploading: true }, false],
  ["an edit emptied, with a photo staged", { editing: true, attachmentsCount: 1 }, false],
])("the send button with %s", (_case, state, enabled) => {
  const idle = { editing: false, draft: "", attachmentsCount: 0, uploading: false };
  expect(canSubmitComposer({ ...idle, ...state })).toBe(enabled);
});

test("what was typed before the first of two edits comes back", () => {
  const edited = (body: string) => ({ body }) as ChatMessage;
  const first = enterEditMode({
    currentEditingId: null,
    nextMessage: edited("А"),
    currentDraft: "черновик",
    savedDraft: null,
  });
  const second = enterEditMode({
    currentEditingId: "m1",
    nextMessage: edited("Б"),
    currentDraft: "А, изменено",
    savedDraft: first.draftBeforeEdit,
  });
  expect(second.draft).toBe("Б");
  expect(exitEditMode(second.draftBeforeEdit)).toEqual({ draft: "черновик", draftBeforeEdit: null });
});

test("only files carry their name; the eleventh attachment isn't taken", () => {
  expect(photo).not.toHaveProperty("title");
  expect(toAttachmentInput({ ...upload, kind: "file" }, "Устав.pdf").title).toBe("Устав.pdf");
  const ten = Array.from({ length: 10 }, () => photo);
  expect(addAttachment(ten, photo)).toHaveLength(10);
  expect([9, 10, 12].map((used) => remainingAttachmentSlots(used))).toEqual([1, 0, 0]);
});

test.each([
  ["image/jpeg", 10_485_760, null],
  ["image/jpeg", 10_485_761, "file_too_large"],
  ["audio/mp4", 15_728_640, null],
  ["application/pdf", 26_214_401, "file_too_large"],
  ["image/heic", 1, "unsupported_type"],
])("%s of %d bytes", (mimeType, sizeBytes, denial) => {
  expect(validateUpload({ mimeType, sizeBytes })).toBe(denial);
});

test.each<[PickedImage, object | null]>([
  [{ uri: "file:///a.b/IMG.JPG?x=1.png" }, { type: "image/jpeg", name: "photo-7.jpeg", sizeBytes: 0 }],
  [
    { uri: "content://1", mimeType: "image/png", fileName: null },
    { type: "image/png", name: "photo-7.png" },
  ],
  [{ uri: "file:///a.heic" }, null],
  [{ uri: "content://media/1" }, null],
])("picture %#", (image, candidate) => {
  const normalized = normalizePickedImage(image, 7);
  if (candidate) expect(normalized).toMatchObject(candidate);
  else expect(normalized).toBeNull();
});
