import { authorOf, statusOf } from "./fake-statuses";
import { openStatusDraft } from "./status-draft";

import type { PickedMedia } from "@/platform/media-picker";
import { showAlert } from "@/shell/alert";

const MIB = 1024 * 1024;

/** What the member does in the system's pickers, and what lies on the phone. */
const mockPhone = {
  pick: async (): Promise<PickedMedia | null> => null,
  allowsCamera: true,
  sizes: new Map<string, number>(),
  read: jest.fn(async (_uri: string) => new Uint8Array(1)),
  lost: [] as PickedMedia[],
  memory: new Map<string, string | null>(),
};

jest.mock("@/platform/media-picker", () => ({
  pickPictureOrVideo: () => mockPhone.pick(),
  takePicture: () => mockPhone.pick(),
  takeVideo: () => mockPhone.pick(),
  requestCamera: async () => mockPhone.allowsCamera,
  takeLostPictures: async () => mockPhone.lost.splice(0),
}));
jest.mock("@/platform/files", () => ({
  fileSize: async (uri: string) => mockPhone.sizes.get(uri) ?? null,
  readForUpload: (uri: string) => mockPhone.read(uri),
  ownFile: async (uri: string) => uri,
  async deleteFile(uri: string) {
    mockPhone.sizes.delete(uri);
  },
}));
jest.mock("@/platform/picture-encoder", () => ({
  async writeAsJpeg(uri: string) {
    mockPhone.sizes.set(`${uri}.written`, MIB);
    return `${uri}.written`;
  },
}));
jest.mock("@/platform/app-state");
jest.mock("@/shell/alert", () => ({ showAlert: jest.fn() }));
jest.mock("@/shell/ui/haptics", () => ({ confirmTap: jest.fn() }));
jest.mock("@/platform/trip-memory", () => ({
  tripMemory: {
    get: (key: string) => mockPhone.memory.get(key) ?? null,
    set: (key: string, value: string | null) => mockPhone.memory.set(key, value),
  },
}));

type Sent = { form: FormData; succeed: () => void; fail: (error: Error) => void };

function openComposer() {
  const sent: Sent[] = [];
  const published = [statusOf("1", { text: "Море" })];
  const api = {
    create: (form: FormData) =>
      new Promise<void>((resolve, reject) => sent.push({ form, succeed: resolve, fail: reject })),
    feed: async () => ({ mine: authorOf("я", ...published), others: [] }),
  };
  // Whoever signs in again does so with other clients.
  const openNext = () => openStatusDraft({ ...api }, "я");
  const draft = openNext();
  return { draft, sent, published, close: draft.open(), openNext };
}

const onPhone = (uri: string, size: number, asset: Partial<PickedMedia> = {}): PickedMedia => {
  mockPhone.sizes.set(uri, size);
  return { uri, ...asset };
};
const clip = (size = MIB) => onPhone("file:///clip.mp4", size, { type: "video", duration: 5000 });
const settle = () => new Promise((resolve) => setTimeout(resolve, 0));

beforeEach(() => {
  jest.clearAllMocks();
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
  mockPhone.sizes.clear();
  mockPhone.allowsCamera = true;
});

test("a clip whose size the picker doesn't tell is measured, refused and never read", async () => {
  const { draft, sent } = openComposer();
  mockPhone.pick = async () => clip(51 * MIB);
  await draft.pickGallery();
  expect(draft.get()).toMatchObject({ message: "Видео больше 50 МБ", media: { sizeBytes: 51 * MIB } });
  expect(await draft.publish()).toBe(false);
  expect(mockPhone.read).not.toHaveBeenCalled();
  expect(sent).toEqual([]);

  // Going back from the picker leaves the file, and takes the words away.
  mockPhone.pick = async () => null;
  await draft.pickGallery();
  expect(draft.get()).toMatchObject({ message: null, media: { type: "video/mp4" } });
  draft.removeMedia();
  expect(mockPhone.sizes.size).toBe(0);
});

test("a photo of a camera's own kind is written anew, so that everybody can see it", async () => {
  const { draft, sent } = openComposer();
  mockPhone.pick = async () =>
    onPhone("file:///a.heic", 14 * MIB, { mimeType: "image/heic", fileName: "a.heic", fileSize: 14 * MIB });
  await draft.pickCamera("photo");
  expect(draft.get()).toMatchObject({ message: null, media: { name: "a.jpg", sizeBytes: MIB } });
  draft.write("  ");
  void draft.publish();
  void draft.publish();
  await settle();
  expect(sent).toHaveLength(1);
  expect(sent[0]?.form.getAll("text")).toEqual([]);
  expect(sent[0]?.form.getAll("file")).toHaveLength(1);
});

test("without the camera the member hears where to allow it", async () => {
  const { draft } = openComposer();
  mockPhone.allowsCamera = false;
  await draft.pickCamera("video");
  expect(draft.get()).toMatchObject({
    media: null,
    choosing: false,
    message: "Нет доступа к камере. Разрешите доступ в настройках телефона.",
  });
});

test("a failure keeps text and file for another attempt", async () => {
  const { draft, sent } = openComposer();
  mockPhone.pick = async () => clip();
  await draft.pickGallery();
  draft.write(" Море ");
  const first = draft.publish();
  await settle();
  sent[0]?.fail(new TypeError("Network request failed"));
  expect(await first).toBe(false);
  expect(draft.get()).toMatchObject({
    text: " Море ",
    pending: false,
    message: "Нет соединения с сервером. Проверьте интернет.",
  });

  const second = draft.publish();
  await settle();
  expect(sent[1]?.form.getAll("text")).toEqual(["Море"]);
  sent[1]?.succeed();
  expect(await second).toBe(true);
  expect(mockPhone.sizes.size).toBe(0);
});

test("a status whose answer was lost isn't published twice", async () => {
  const { draft, sent, published } = openComposer();
  draft.write("Море,\nветер");
  const publishing = draft.publish();
  await settle();
  // As a browser has sent it.
  published.push(statusOf("2", { text: "Море,\r\nветер" }));
  sent[0]?.fail(new TypeError("Network request failed"));
  expect(await publishing).toBe(true);
  expect(sent).toHaveLength(1);
});

test("a sheet that closes stops nothing; a late failure is told, and waits in the next one", async () => {
  const { draft, sent, close, openNext } = openComposer();
  mockPhone.pick = async () => clip();
  await draft.pickGallery();
  const publishing = draft.publish();
  await settle();
  close();
  expect(draft.isOpen()).toBe(false);
  expect(mockPhone.sizes.size).toBe(1);
  sent[0]?.fail(new TypeError("Network request failed"));
  expect(await publishing).toBe(false);
  expect(showAlert).toHaveBeenCalledWith({
    title: "Не удалось опубликовать статус",
    message: "Нет соединения с сервером. Проверьте интернет.",
  });
  expect(openNext()).toBe(draft);
  expect(draft.get().media).toMatchObject({ kind: "video" });
  draft.open()();
  expect(mockPhone.sizes.size).toBe(0);
});

test("what a call interrupts waits for the next sheet, until the member leaves or publishes it", async () => {
  const { draft, sent, close, openNext } = openComposer();
  mockPhone.pick = async () => clip();
  await draft.pickGallery();
  draft.write("Море");
  draft.keep();
  close();
  expect(openNext()).toBe(draft);
  expect(draft.get()).toMatchObject({ text: "Море", media: { kind: "video" } });
  expect(mockPhone.sizes.size).toBe(1);

  const closeNext = draft.open();
  const publishing = draft.publish();
  await settle();
  draft.keep();
  closeNext();
  sent[0]?.succeed();
  await publishing;
  const next = openNext();
  expect(next.get().text).toBe("");
  next.open()();
  expect(openNext()).not.toBe(next);
});

test("nothing leaves while a file is still being handed over, and none is left behind", async () => {
  const { draft, close } = openComposer();
  let handOver = (_asset: PickedMedia) => {};
  mockPhone.pick = () => new Promise((resolve) => (handOver = resolve));
  draft.write("Смотрите");
  const choosing = draft.pickGallery();
  expect(await draft.publish()).toBe(false);
  close();
  handOver(clip());
  await choosing;
  expect(draft.get().media).toBeNull();
  expect(mockPhone.sizes.size).toBe(0);
});

test("a clip filmed while the system ended the app waits in the next sheet", async () => {
  mockPhone.memory.set("tk.choosingFor", "status");
  mockPhone.lost = [clip()];
  const { draft } = openComposer();
  await settle();
  await settle();
  expect(draft.get()).toMatchObject({ choosing: false, media: { kind: "video", durationSec: 5 } });
});
