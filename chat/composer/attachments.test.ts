/*
 * Puts the attachments of a chat room through picking, uploading, failing, retrying and leaving.
 * The pickers, the files and the memory that outlives the app are all fakes over one object,
 * `mockPhone`. A test opens a room, sets what the picker will answer, lets promises and timers run
 * with `settle`, and then ends each upload by hand through `sent`. Uploads go one at a time, so
 * `sent[1]` exists only once the first has ended. Sizes and memory are cleared before each test,
 * but a picker's answer stays until it is replaced.
 */
import type { ChatAttachmentInput, ChatUploadResult } from "../records";
import { isUploading } from "./attachment-rules";
import { createRoomAttachments } from "./attachments";

import type * as AppState from "@/platform/__mocks__/app-state";
import type { PickedDocument, PickedImage } from "@/platform/media-picker";

/**
 * `changeAppPhase` exists only in the manual mock, so it is taken from there to move the app to
 * the background and back.
 */
const { changeAppPhase } = jest.requireMock<typeof AppState>("@/platform/app-state");
const LIMIT_TEXT = "Нельзя прикрепить больше 10 вложений в одно сообщение";
const MIB = 1024 * 1024;

/** What the member does in the system's pickers, and what lies on the phone. */
const mockPhone = {
  // Null is the answer of a member who closes the picker without choosing.
  images: async (_limit: number): Promise<PickedImage[] | null> => null,
  picture: async (): Promise<PickedImage | null> => null,
  document: async (): Promise<PickedDocument | null> => null,
  lost: [] as PickedImage[],
  allowsCamera: true,
  sizes: new Map<string, number | null>(),
  read: jest.fn(async (_uri: string) => new Uint8Array(1)),
  memory: new Map<string, string | null>(),
};

// Each function looks into `mockPhone` when called, so a test can change the answer after the
// module has been loaded.
jest.mock("@/platform/media-picker", () => ({
  pickImages: (limit: number) => mockPhone.images(limit),
  requestCamera: async () => mockPhone.allowsCamera,
  takePicture: () => mockPhone.picture(),
  pickDocument: () => mockPhone.document(),
  // Emptied as it is read: lost pictures are handed over once, and a second call gets none.
  takeLostPictures: async () => mockPhone.lost.splice(0),
}));
jest.mock("@/platform/files", () => ({
  // `sizes` is the phone's storage: a key is a file that exists, and null as its size means that
  // it can't be found.
  fileSize: async (uri: string) => mockPhone.sizes.get(uri) ?? null,
  readForUpload: (uri: string) => mockPhone.read(uri),
  async ownFile(uri: string) {
    if (!uri.startsWith("content:")) return uri;
    mockPhone.sizes.set("file:///copy", Number(/\d+$/.exec(uri)));
    return "file:///copy";
  },
  async deleteFile(uri: string) {
    // Removing the key lets a test see which files are still left on the phone.
    mockPhone.sizes.delete(uri);
  },
}));
jest.mock("@/platform/picture-encoder", () => ({
  // The new file lies beside the old one, which stays. It measures 1 MiB, or nothing when the
  // source is missing or empty.
  async writeAsJpeg(uri: string) {
    const written = `${uri}.written`;
    mockPhone.sizes.set(written, mockPhone.sizes.get(uri) ? MIB : null);
    return written;
  },
}));
jest.mock("@/platform/app-state");
jest.mock("@/platform/trip-memory", () => ({
  tripMemory: {
    get: (key: string) => mockPhone.memory.get(key) ?? null,
    set: (key: string, value: string | null) => mockPhone.memory.set(key, value),
  },
}));

const images = (...names: string[]) =>
  names.map((name): PickedImage => {
    const uri = `file:///${name}`;
    // A size that the test has set before is kept; other files get 1 MiB, well under the limit of
    // a photo.
    if (!mockPhone.sizes.has(uri)) mockPhone.sizes.set(uri, MIB);
    return { uri, fileName: name };
  });
/**
 * Names run from 0: `photos(3)` gives p0.jpg, p1.jpg and p2.jpg. No type is given, so it has to be
 * told from the extension.
 */
const photos = (count: number, prefix = "p") =>
  images(...Array.from({ length: count }, (_, index) => `${prefix}${index}.jpg`));
const input = (key: string): ChatAttachmentInput => {
  return { kind: "image", url: key, key, mimeType: "image/jpeg", sizeBytes: 1 };
};
const inputs = (count: number, prefix: string) =>
  Array.from({ length: count }, (_, index) => input(`${prefix}${index}`));

/**
 * One upload on its way, with the means to end it. Nothing ends by itself.
 */
type Sent = {
  signal?: AbortSignal;
  succeed: (result?: Partial<ChatUploadResult>) => void;
  fail: (error?: Error) => void;
};

function openRoom(conversationId = "room") {
  const sent: Sent[] = [];
  const attachments = createRoomAttachments({
    conversationId,
    api: {
      upload: (_id, _form, signal) =>
        new Promise((resolve, reject) => {
          // Numbered by the order of sending, failed uploads included: the fourth request gets
          // "u3", even if it repeats the second.
          const key = `u${sent.length}`;
          sent.push({
            signal,
            succeed: (result) => resolve({ ...input(key), ...result }),
            // The default is the error that React Native's fetch gives without a connection. A
            // timeout is passed in explicitly, since it is treated otherwise.
            fail: (error = new TypeError("Network request failed")) => reject(error),
          });
        }),
    },
  });
  const keys = () => attachments.get().ready.map(({ key }) => key);
  // Shows a failed upload by its text and any other by its status, so one list tells both.
  const uploads = () =>
    attachments.get().uploads.map((upload) => (upload.status === "error" ? upload.error : upload.status));
  return { attachments, sent, keys, uploads };
}

/**
 * Even 0 ms lets waiting promises go on, which is what most tests need; a larger number also moves
 * the fake clock.
 */
const settle = (ms = 0) => jest.advanceTimersByTimeAsync(ms);

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
  mockPhone.allowsCamera = true;
  mockPhone.sizes.clear();
  mockPhone.memory.clear();
  mockPhone.read.mockClear();
});

test("pictures chosen together upload one after another, and nothing can be sent in between", async () => {
  const { attachments, sent, keys, uploads } = openRoom();
  mockPhone.images = async () => photos(3);
  void attachments.pickFromGallery();
  await settle();
  // All three already count as uploading, though a single request has gone out.
  expect(sent).toHaveLength(1);
  expect(uploads()).toEqual(["uploading", "uploading", "uploading"]);

  sent[0]?.succeed();
  await settle();
  expect(sent).toHaveLength(2);
  // An ordinary failure concerns one file: the third is sent all the same.
  sent[1]?.fail();
  await settle();
  sent[2]?.succeed();
  await settle();
  expect(keys()).toEqual(["u0", "u2"]);
  expect(uploads()).toEqual(["Файл не загрузился"]);

  attachments.retry(attachments.get().uploads[0]?.id ?? "");
  await settle();
  sent[3]?.succeed();
  await settle();
  // The repeated file goes to the end and doesn't return to its old place between the others.
  expect(keys()).toEqual(["u0", "u2", "u3"]);
  expect(uploads()).toEqual([]);
});

test("nothing leaves while the phone is at work on what was chosen", async () => {
  const { attachments, uploads } = openRoom();
  let handOver = (_images: PickedImage[] | null) => {};
  mockPhone.images = () => new Promise((resolve) => (handOver = resolve));
  void attachments.pickFromGallery();
  const isBlocked = () => isUploading(attachments.get().uploads);
  // Checked without a `settle` before it: the block has to stand from the moment the picker opens.
  expect(isBlocked()).toBe(true);
  changeAppPhase("background");
  // Ten minutes in the background don't count, as the member may still be choosing. The minute
  // runs from the return to the app.
  await settle(600_000);
  changeAppPhase("active");
  expect(attachments.get().uploads).toMatchObject([{ isBack: true }]);
  await settle(59_999);
  expect(isBlocked()).toBe(true);
  // A photo that comes from a cloud keeps nobody from writing for ever.
  await settle(1);
  // Going out and coming back again must not bring the block back.
  changeAppPhase("background");
  changeAppPhase("active");
  expect(isBlocked()).toBe(false);
  // The answer comes after the block was lifted and is still taken.
  handOver(photos(2));
  await settle();
  expect(uploads()).toEqual(["uploading", "uploading"]);
  attachments.dispose();

  void attachments.pickFromGallery();
  handOver(null);
  await settle();
  expect(uploads()).toEqual([]);
});

test("a photo taken when the system ended the app comes back, in its own room only", async () => {
  // The picker never answers, as when the app has been ended. What the room noted in
  // `mockPhone.memory` is all that the next one has to go by.
  mockPhone.picture = () => new Promise(() => undefined);
  void openRoom().attachments.takePhoto();
  await settle();
  mockPhone.lost = photos(1);

  const other = openRoom("other");
  // The other room must not even ask for the lost pictures: asking empties the list, and the right
  // room would then find nothing.
  await other.attachments.restoreChoice();
  expect(other.uploads()).toEqual([]);
  // Has the id of the room that opened the camera, so the photo is uploaded here as if just taken.
  const { attachments, sent, keys } = openRoom();
  void attachments.restoreChoice();
  await settle();
  sent[0]?.succeed();
  await settle();
  expect(keys()).toEqual(["u0"]);
});

test("a chosen picture stays on the phone only while it stands in the room", async () => {
  const { attachments, sent } = openRoom();
  const left = () => [...mockPhone.sizes.keys()].map((uri) => uri.slice(8)).join(" ");
  mockPhone.images = async () => photos(4);
  void attachments.pickFromGallery();
  await settle();
  for (const index of [0, 1]) {
    sent[index]?.succeed();
    await settle();
  }
  // Links the key of an upload with the picture on the phone, so that it can be shown without
  // being fetched.
  expect([...attachments.get().pictures]).toEqual([
    ["u0", "file:///p0.jpg"],
    ["u1", "file:///p1.jpg"],
  ]);
  attachments.removeAt(0);
  // The written copies of the first two went after their uploads, and p0 with its removal. The
  // fourth has no copy yet, as its turn hasn't come.
  expect(left()).toBe("p1.jpg p2.jpg p3.jpg p2.jpg.written");
  sent[2]?.fail();
  await settle();
  attachments.dismiss(attachments.get().uploads[0]?.id ?? "");
  // Taking the files for a message frees p1, and dismissing the failed upload has freed p2. What
  // remains belongs to the upload on its way.
  attachments.take();
  expect(left()).toBe("p3.jpg p3.jpg.written");
  attachments.dispose();
  // The upload ends after the room was left, and its files have to go even then.
  sent[3]?.fail();
  await settle();
  expect(left()).toBe("");
});

test("on a silent line the room waits for one file only", async () => {
  const { attachments, sent, uploads } = openRoom();
  mockPhone.images = async () => photos(3);
  void attachments.pickFromGallery();
  await settle();
  // The name "TimeoutError" makes the difference: the files behind it fail at once, so the member
  // doesn't sit through the same wait three times.
  sent[0]?.fail(Object.assign(new Error("Request timed out"), { name: "TimeoutError" }));
  await settle();
  expect(uploads()).toEqual(Array(3).fill("Файл не загрузился"));
  expect(sent).toHaveLength(1);
});

test("the gallery offers the free slots only", async () => {
  const { attachments, sent, uploads } = openRoom();
  const limits: number[] = [];
  attachments.giveBack(inputs(8, "held"));
  mockPhone.images = async (limit) => {
    limits.push(limit);
    // Five are returned for two slots, as by a picker that ignores the limit; the surplus has to
    // be cut off here.
    return photos(5);
  };
  void attachments.pickFromGallery();
  await settle();
  expect(limits).toEqual([2]);
  expect(uploads()).toHaveLength(2);
  sent[0]?.succeed();
  await settle();
  expect(attachments.get().error).toBe(LIMIT_TEXT);

  // Nine are ready and one is on its way, which makes ten. With no slot left the picker isn't
  // opened at all.
  await attachments.pickFromGallery();
  expect(limits).toHaveLength(1);
});

// The size is what the phone holds for the file; null means that it is gone. The pictures carry no
// size of their own, so measuring is the only way to refuse them.
test.each<[string, PickedImage | PickedDocument, number | null, string]>([
  ["a type that can't be sent", { uri: "a", mimeType: "video/mp4" }, 1, "Такой файл нельзя отправить"],
  ["a size only the phone knows", { uri: "a.png" }, 10 * MIB + 1, "Файл слишком большой"],
  ["a file that has gone", { uri: "a.png" }, null, "Файл не загрузился"],
  ["an empty file", { uri: "a.png" }, 0, "Файл пустой"],
])("%s is never read into memory", async (_case, image, size, text) => {
  const { attachments, sent, uploads } = openRoom();
  mockPhone.sizes.set(image.uri, size);
  mockPhone.images = async () => [image];
  await attachments.pickFromGallery();
  expect(uploads()).toEqual([expect.stringContaining(text)]);
  // The file must be refused before it is read, since a large one could use up the memory.
  expect(mockPhone.read).not.toHaveBeenCalled();
  expect(sent).toEqual([]);
});

test("photos are written anew, one at a time, and pictures that move are left alone", async () => {
  const { attachments, sent } = openRoom();
  mockPhone.images = async () => [
    ...images("a.gif"),
    { ...images("b")[0], uri: "file:///b", mimeType: "image/heic" },
  ];
  void attachments.pickFromGallery();
  await settle();
  sent[0]?.succeed();
  await settle();
  // The GIF is read as it is, because writing it as a JPEG would leave one still frame. The HEIC
  // picture can't be sent in its own type, so its JPEG copy is read.
  expect(mockPhone.read.mock.calls).toEqual([["file:///a.gif"], ["file:///b.written"]]);
  sent[1]?.succeed();
  await settle();
  // The copy goes after its upload, while the original stays as long as the attachment does.
  expect([...mockPhone.sizes.keys()]).toEqual(["file:///a.gif", "file:///b"]);
});

test("the size on the phone counts, not the one that the picker tells", async () => {
  const { attachments, sent } = openRoom();
  // The picker claims 30 MiB, three times the limit, while the phone holds 1 MiB.
  mockPhone.images = async () => images("big.jpg").map((image) => ({ ...image, fileSize: 30 * MIB }));
  void attachments.pickFromGallery();
  await settle();
  expect(sent).toHaveLength(1);
});

test("a file that can't be read to the end frees the room", async () => {
  const { attachments, uploads } = openRoom();
  mockPhone.images = async () => photos(1);
  // Reading never ends, so only a time limit of the room's own can free it; it has to strike
  // within 31 seconds.
  mockPhone.read.mockReturnValueOnce(new Promise(() => undefined));
  void attachments.pickFromGallery();
  await settle(31_000);
  expect(uploads()).toEqual(["Файл не загрузился"]);
});

// The last size is one MiB over the limit for documents.
test.each([
  ["5", "uploading"],
  ["0", "Файл пустой"],
  [`${26 * MIB}`, "Файл слишком большой"],
])("another app's document of unknown size is measured first: %s bytes", async (size, text) => {
  const { attachments, sent, uploads } = openRoom();
  const uri = `content://cloud/${size}`;
  mockPhone.document = async () => ({ uri, name: "Смета.pdf", mimeType: "application/pdf" });
  void attachments.pickFile();
  await settle();
  expect(uploads()).toEqual([expect.stringContaining(text)]);
  // One reading for the document that is sent and none for the two refused.
  expect(mockPhone.read).toHaveBeenCalledTimes(sent.length);
  sent[0]?.fail();
  await settle();
  // The copy of another app's file goes in each case, whether the upload failed or never began.
  expect(mockPhone.sizes.has("file:///copy")).toBe(false);
});

test("a document keeps its name", async () => {
  const { attachments, sent } = openRoom();
  mockPhone.sizes.set("d", 5);
  mockPhone.document = async () => ({ uri: "d", name: "Смета.pdf", mimeType: "application/pdf" });
  void attachments.pickFile();
  await settle();
  // The reply carries no title, so the name has to come from what was picked.
  sent[0]?.succeed({ kind: "file" });
  await settle();
  expect(attachments.get().ready[0]?.title).toBe("Смета.pdf");
});

test("what a picker can't give is told", async () => {
  const { attachments } = openRoom();
  // The methods are passed on without their object, so they have to work without `this`.
  const errorAfter = async (pick: () => Promise<void>) => {
    await pick();
    return attachments.get().error;
  };
  mockPhone.picture = async () => {
    throw new Error("No camera app");
  };
  expect(await errorAfter(attachments.takePhoto)).toBe("Не удалось получить фото с камеры");
  mockPhone.allowsCamera = false;
  expect(await errorAfter(attachments.takePhoto)).toMatch(/^Нет доступа к камере/);
  // No type is given and ".heic" isn't a known extension, so the picture can't be told.
  mockPhone.images = async () => images("a.heic");
  expect(await errorAfter(attachments.pickFromGallery)).toBe("Не удалось определить тип фото");
  mockPhone.document = async () => ({ uri: "d", name: "d", mimeType: null });
  expect(await errorAfter(attachments.pickFile)).toBe("Не удалось определить тип файла");
  mockPhone.document = async () => null;
  // Closing the picker is no error, and the new attempt clears the message of the last one.
  expect(await errorAfter(attachments.pickFile)).toBeNull();
});

test("a failed message's files come back before those added since, and none is lost to the limit", async () => {
  const { attachments, sent, keys } = openRoom();
  attachments.giveBack(inputs(9, "old"));
  // Takes the files as sending does; they are given back below, as when the message has failed.
  const message = attachments.take();
  expect(keys()).toEqual([]);

  mockPhone.images = async () => photos(3);
  void attachments.pickFromGallery();
  await settle();
  sent[0]?.succeed();
  await settle();
  attachments.giveBack(message);
  // Nine returned files and "u0" make exactly ten, so there is nothing to complain of yet.
  expect(keys()).toEqual([...message.map(({ key }) => key), "u0"]);
  expect(attachments.get().error).toBeNull();

  sent[1]?.succeed();
  await settle();
  sent[2]?.succeed();
  await settle();
  // The two uploads were let in while there was room, and now twelve files are ready. They are
  // kept, and the member is told.
  expect(attachments.get().error).toBe(LIMIT_TEXT);
  // Takes the first ten, so the two over the limit stay for the next message, and the error goes
  // with the surplus.
  expect(attachments.take()).toHaveLength(10);
  expect(keys()).toEqual(["u1", "u2"]);
  expect(attachments.get().error).toBeNull();
});

test("a failed upload takes no slot, and waits for one", async () => {
  const { attachments, sent, keys, uploads } = openRoom();
  attachments.giveBack(inputs(9, "held"));
  mockPhone.images = async () => photos(1);
  void attachments.pickFromGallery();
  await settle();
  sent[0]?.fail();
  await settle();
  // Fits in because the failed upload no longer counts; now all ten slots are taken.
  attachments.giveBack([input("last")]);
  const id = attachments.get().uploads[0]?.id ?? "";
  attachments.retry(id);
  expect(attachments.get().error).toBe(LIMIT_TEXT);
  // The refused retry leaves the upload in the list, so it isn't lost and can be tried again.
  expect(uploads()).toEqual(["Файл не загрузился"]);

  attachments.removeAt(0);
  expect(attachments.get().error).toBeNull();
  expect(keys()).toHaveLength(9);
  // One slot is free again, and the status changes at once, without waiting for a promise.
  attachments.retry(id);
  expect(uploads()).toEqual(["uploading"]);
});

test("leaving the room ends the uploads, and a picker's late answer is dropped", async () => {
  const { attachments, sent, keys, uploads } = openRoom();
  mockPhone.images = async () => photos(2);
  void attachments.pickFromGallery();
  await settle();
  let choose = (_chosen: PickedImage[]) => {};
  mockPhone.images = () => new Promise((resolve) => (choose = resolve));
  void attachments.pickFromGallery();
  // At this point one upload is on its way, another waits its turn and a picker is open; all three
  // have to come to nothing.
  attachments.dispose();
  choose(photos(1, "late"));
  sent[0]?.succeed();
  await settle();
  // The first upload succeeds after the end, yet the waiting one must not follow it.
  expect(sent).toHaveLength(1);
  expect(sent[0]?.signal?.aborted).toBe(true);
  expect([...keys(), ...uploads()]).toEqual([]);
});
