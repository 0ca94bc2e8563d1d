/*
 * Drives the photo store through whole trips: pick, send, fail, remove, and resume after the app
 * was ended. The platform modules are replaced by one fake phone whose file map gains an entry for
 * each picked or encoded picture and loses it on deletion. An empty map at the end therefore
 * proves that no copy was left behind. Tests set the phone up first, then act through the store
 * and read its state.
 */
import { MAX_AVATAR_BYTES } from "./avatar-rules";
import type { ProfileRecord } from "./profile-api";
import { createProfilePhoto } from "./profile-photo";

import type { PickedImage } from "@/platform/media-picker";

/** What the member does in the system's pickers, and what lies on the phone. */
const mockPhone = {
  pick: async (): Promise<PickedImage | null> => null,
  allowsCamera: true,
  files: new Map<string, number>(),
  readable: true,
  lost: [] as PickedImage[],
  memory: new Map<string, string | null>(),
};

// Jest lifts these calls above the imports and lets a factory use an outer variable only if its
// name starts with "mock". The phone is read inside functions, at call time, so each test can
// still change it.
jest.mock("@/platform/media-picker", () => ({
  pickPortrait: () => mockPhone.pick(),
  takePortrait: () => mockPhone.pick(),
  requestCamera: async () => mockPhone.allowsCamera,
  // splice(0) empties the list as it returns it, so a lost picture is handed over once.
  takeLostPictures: async () => mockPhone.lost.splice(0),
}));
jest.mock("@/platform/files", () => ({
  fileSize: async (uri: string) => mockPhone.files.get(uri) ?? null,
  async readForUpload() {
    if (!mockPhone.readable) throw new Error("EACCES");
    return new Uint8Array(1);
  },
  ownFile: async (uri: string) => uri,
  async deleteFile(uri: string) {
    mockPhone.files.delete(uri);
  },
}));
jest.mock("@/platform/picture-encoder", () => ({
  // Encoding adds a second file beside the original, such as a.heic.jpg beside a.heic, and both
  // have to be gone in the end.
  async writeAsJpeg(uri: string) {
    mockPhone.files.set(`${uri}.jpg`, 1000);
    return `${uri}.jpg`;
  },
}));
jest.mock("@/platform/app-state");
jest.mock("@/shell/ui/haptics", () => ({ confirmTap: jest.fn() }));
jest.mock("@/platform/trip-memory", () => ({
  tripMemory: {
    get: (key: string) => mockPhone.memory.get(key) ?? null,
    set: (key: string, value: string | null) => mockPhone.memory.set(key, value),
  },
}));

const answer: ProfileRecord = {
  id: "anna",
  email: "anna@portal.test",
  name: "Анна",
  spiritualName: null,
  displayName: null,
  avatarUrl: "/new.jpg",
  gender: null,
  spiritualStage: null,
  lineage: null,
  statusLine: null,
  about: null,
};

function openPhoto() {
  const api = {
    me: jest.fn(),
    update: jest.fn(),
    uploadAvatar: jest.fn(async (_form: FormData) => answer),
    deleteAvatar: jest.fn(async () => answer),
  };
  const takePhoto = jest.fn();
  // The prefix tells apart a failure worded by this service from one the photo store words itself.
  const describeFailure = (_error: unknown, fallback = "") => `server: ${fallback}`;
  const photo = createProfilePhoto({ api, takePhoto, describeFailure });
  return { photo, api, takePhoto, close: photo.open() };
}

function onPhone(uri: string, mimeType: string | null, size = 1000): PickedImage {
  mockPhone.files.set(uri, size);
  return { uri, mimeType };
}

// Memory must be emptied too: a leftover choice would make the next open() start choosing by
// itself. The pick function is not reset, so a test that reaches the picker sets its own.
beforeEach(() => {
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
  mockPhone.files.clear();
  mockPhone.memory.clear();
  Object.assign(mockPhone, { allowsCamera: true, readable: true });
});

test("a phone's own kind of photo is sent as one that everybody can see, and its files go with the screen", async () => {
  const { photo, api, takePhoto, close } = openPhoto();
  mockPhone.pick = async () => onPhone("file:///a.heic", "image/heic");
  await photo.pickGallery();
  expect(api.uploadAvatar).toHaveBeenCalledTimes(1);
  expect(takePhoto).toHaveBeenCalledWith(answer);
  expect(photo.get()).toEqual({
    busy: false,
    picture: "file:///a.heic",
    notice: "Фотография обновлена.",
    error: null,
  });
  close();
  // No wait is needed after close(): the fake deleteFile removes its entry before its promise is
  // returned.
  expect([...mockPhone.files.keys()]).toEqual([]);
});

// The first two rows are turned down by the avatar rules, the third fails while the file is read,
// and the fourth has neither a type nor an extension to tell one from. None of the errors has the
// "server:" prefix, as no request was made.
test.each([
  ["image/gif", 1000, true, "Такое фото не подойдёт. Нужен JPEG, PNG или WebP."],
  ["image/png", MAX_AVATAR_BYTES + 1, true, "Фото слишком большое — до 5 МБ."],
  ["image/png", 1000, false, "Не удалось загрузить фотографию."],
  [null, 1000, true, "Не удалось определить тип фото."],
])("a photo of %s, %d bytes, readable: %s is not sent", async (type, size, readable, error) => {
  const { photo, api } = openPhoto();
  mockPhone.pick = async () => onPhone("content://media/1", type, size);
  mockPhone.readable = readable;
  await photo.pickGallery();
  expect(photo.get()).toEqual({ busy: false, picture: null, notice: null, error });
  expect(api.uploadAvatar).not.toHaveBeenCalled();
  expect(mockPhone.files.size).toBe(0);
});

test("without access to the camera it says what to do", async () => {
  const { photo } = openPhoto();
  // The refusal is set inside the pick function, which then returns null; choosing nothing leaves
  // that error in place.
  mockPhone.allowsCamera = false;
  await photo.pickCamera();
  expect(photo.get().error).toBe("Нет доступа к камере. Разрешите доступ в настройках телефона.");
});

test("a failed upload brings the former photo back", async () => {
  const { photo, api } = openPhoto();
  mockPhone.pick = async () => onPhone("file:///first.png", "image/png");
  await photo.pickGallery();
  mockPhone.pick = async () => onPhone("file:///second.png", "image/png");
  // Rejects just the second upload; the first has already succeeded, so its file is the one to
  // return to.
  api.uploadAvatar.mockRejectedValueOnce(new Error("offline"));
  await photo.pickGallery();
  expect(photo.get()).toMatchObject({
    picture: "file:///first.png",
    error: "server: Не удалось загрузить фотографию.",
  });
  await photo.remove();
  expect(photo.get()).toMatchObject({ picture: null, notice: "Фотография убрана.", error: null });
  // Zero covers both pictures: the second was discarded when its upload failed, the first when the
  // photo was removed.
  expect(mockPhone.files.size).toBe(0);
});

test("a photo taken while the system ended the app is sent when the editor opens again", async () => {
  // Has to be set before openPhoto(), because open() looks for an unfinished choice straight away.
  mockPhone.memory.set("tk.choosingFor", "profile-photo");
  mockPhone.lost = [onPhone("file:///lost.png", "image/png")];
  const { photo, api } = openPhoto();
  // open() doesn't hand out the promise of the resumed upload, so the test lets timers run until
  // the notice appears.
  while (photo.get().notice === null) await new Promise((resolve) => setTimeout(resolve, 0));
  expect(api.uploadAvatar).toHaveBeenCalledTimes(1);
});
