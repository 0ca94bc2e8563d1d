/*
 * Drives the gallery store through picking, uploading, hiding, moving and deleting photos, with
 * both the phone and the portal faked. mockPhone answers for the pickers, the files and the
 * memory, and the jest.fn methods in openGallery answer for the portal. Where order matters, a
 * test holds an answer back with slow(), acts meanwhile, then lets it go and compares what the
 * store and the photo list show. mockPhone is shared and is reset just in part between tests, so a
 * test that picks sets its own pick first.
 */
import type { GalleryPhoto, GalleryState, PhotoUploadResult } from "../records";
import { createGallery, type Gallery } from "./gallery";

import type { PickedImage } from "@/platform/media-picker";
import { showAlert } from "@/shell/alert";
import { ApiError } from "@/shell/api/api-client";

const MIB = 1024 * 1024;

/** What the member does in the system's pickers, and what lies on the phone. */
const mockPhone = {
  pick: async (): Promise<PickedImage[] | null> => null,
  allowsCamera: true,
  sizes: new Map<string, number>(),
  read: jest.fn(async (_uri: string) => new Uint8Array(1)),
  lost: [] as PickedImage[],
  memory: new Map<string, string | null>(),
};

// Jest lifts these calls above the imports and lets a factory name outer variables if they begin
// with mock. The fakes read mockPhone when they are called, so a test can swap pick or the camera
// permission at any time.
jest.mock("@/platform/media-picker", () => ({
  pickImages: () => mockPhone.pick(),
  takePicture: async () => (await mockPhone.pick())?.[0] ?? null,
  requestCamera: async () => mockPhone.allowsCamera,
  takeLostPictures: async () => mockPhone.lost.splice(0),
}));
jest.mock("@/platform/files", () => ({
  fileSize: async (uri: string) => mockPhone.sizes.get(uri) ?? null,
  readForUpload: (uri: string) => mockPhone.read(uri),
  ownFile: async (uri: string) => uri,
  // Dropping the entry makes sizes a list of the files that still lie on the phone, which the
  // first test uses to prove that nothing is left behind.
  async deleteFile(uri: string) {
    mockPhone.sizes.delete(uri);
  },
}));
jest.mock("@/platform/picture-encoder", () => ({
  // The written copy has 1 MiB whatever the original had, so a JPEG of 25 MiB fits under the limit
  // of 20 MiB afterwards.
  async writeAsJpeg(uri: string) {
    mockPhone.sizes.set(`${uri}.written`, MIB);
    return `${uri}.written`;
  },
}));
jest.mock("@/platform/form-part", () => ({
  appendFilePart: (form: FormData, field: string, { name }: { name: string }) => form.append(field, name),
}));
jest.mock("@/platform/app-state");
jest.mock("@/shell/alert", () => ({ showAlert: jest.fn() }));
jest.mock("@/platform/trip-memory", () => ({
  tripMemory: {
    get: (key: string) => mockPhone.memory.get(key) ?? null,
    set: (key: string, value: string | null) => mockPhone.memory.set(key, value),
  },
}));

const photoOf = (id: string): GalleryPhoto => ({
  id,
  url: `/${id}.jpg`,
  thumbUrl: null,
  isPublic: true,
  sizeBytes: 3 * MIB,
});
/**
 * Usage is 2 MiB whatever the photos weigh, less than the 3 MiB of a single one, so deleting one
 * has to stop at 0 instead of giving -1 MiB.
 */
const galleryOf = (ids: string): GalleryState => ({
  photos: [...ids].map(photoOf),
  usedBytes: 2 * MIB,
  quotaBytes: 0,
});

/** An answer that the test gives when it likes. */
function slow<T>() {
  const waiting: { resolve: (value: T) => void; reject: (error: Error) => void }[] = [];
  // The promise's executor runs at once, so a call is in the queue as soon as it is made. next()
  // takes the oldest and gives undefined while nothing waits, hence the ?. after it.
  const answer = () => new Promise<T>((resolve, reject) => waiting.push({ resolve, reject }));
  return { answer, next: () => waiting.shift() };
}

async function openGallery() {
  const phone = { signIn: 1 };
  const api = {
    gallery: jest.fn(async () => galleryOf("abc")),
    uploadPhotos: jest.fn(async (_form: FormData): Promise<PhotoUploadResult> => ({
      uploaded: [{ photo: photoOf("d") }],
      failed: [],
    })),
    setPhotoPublic: jest.fn(async (id: string, isPublic: boolean) => ({ ...photoOf(id), isPublic })),
    reorderPhotos: jest.fn(async (ids: readonly string[]) => galleryOf(ids.join(""))),
    deletePhoto: jest.fn(async (_id: string) => undefined),
  };
  const onChanged = jest.fn();
  const gallery = createGallery(api, () => phone.signIn);
  const close = gallery.open(onChanged);
  await gallery.photos.load();
  return { gallery, api, onChanged, close, phone };
}

const shown = (gallery: Gallery) =>
  gallery.photos
    .get()
    .data?.photos.map(({ id }) => id)
    .join("");
const photoAt = (gallery: Gallery, index: number) => {
  const photo = gallery.photos.get().data?.photos[index];
  if (!photo) throw new Error(`No photo ${index}`);
  return photo;
};
const onPhone = (uri: string, mimeType: string, size = MIB): PickedImage => {
  mockPhone.sizes.set(uri, size);
  return { uri, mimeType };
};
/**
 * A timer fires after the promise callbacks that are queued, and those that they queue in turn, so
 * a chain of fakes without timers comes to rest first.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 0));
const VISIBLE = /Фото загружено и уже видно/;

beforeEach(() => {
  jest.clearAllMocks();
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
  mockPhone.sizes.clear();
  mockPhone.memory.clear();
  mockPhone.allowsCamera = true;
});

test("of five photos the fitting ones go out under their own numbers, measured as they are sent", async () => {
  const { gallery, api, onChanged } = await openGallery();
  mockPhone.pick = async () => [
    onPhone("file:///1.heic", "image/heic"),
    onPhone("file:///2.gif", "image/gif"),
    onPhone("file:///3.png", "image/png", 25 * MIB),
    // A high-resolution photo is written anew.
    onPhone("file:///4.jpg", "image/jpeg", 25 * MIB),
    onPhone("file:///5.webp", "image/webp"),
  ];
  await gallery.pickGallery();
  const form = api.uploadPhotos.mock.calls[0]?.[0];
  // The gallery holds 3 photos, so the picked ones are numbered 4 to 8. The GIF and the PNG of 25
  // MiB use up 5 and 6 though they stay behind.
  expect(form?.getAll("files")).toEqual(["photo-4.jpg", "photo-7.jpg", "photo-8.webp"]);
  expect(mockPhone.read).not.toHaveBeenCalledWith(expect.stringContaining("3.png"));
  expect(gallery.get()).toMatchObject({
    choosing: false,
    running: null,
    notice: {
      message: "Фото загружено и уже видно в Знакомствах. Фото не подошло: нужен JPEG, PNG или WebP.",
      complete: false,
    },
  });
  expect(api.gallery).toHaveBeenCalledTimes(2);
  expect(onChanged).toHaveBeenCalledTimes(1);
  expect([...mockPhone.sizes.keys()]).toEqual([]);
});

test("nothing goes out when no photo fits, none was chosen, or the camera is forbidden", async () => {
  const { gallery, api, onChanged } = await openGallery();
  // Null becomes an empty list in pickGallery, so upload never starts and the notice stays null.
  mockPhone.pick = async () => null;
  await gallery.pickGallery();
  expect(gallery.get().notice).toBeNull();
  mockPhone.pick = async () => [onPhone("file:///1.gif", "image/gif")];
  await gallery.pickGallery();
  expect(gallery.get().notice?.message).toBe("Фото не подошло: нужен JPEG, PNG или WebP.");
  // pickCamera puts the refusal in the notice itself and returns an empty list; going on to upload
  // would overwrite that notice.
  mockPhone.allowsCamera = false;
  await gallery.pickCamera();
  expect(gallery.get().notice?.message).toBe("Нет доступа к камере. Разрешите доступ в настройках телефона.");
  expect(api.uploadPhotos).not.toHaveBeenCalled();
  expect(onChanged).not.toHaveBeenCalled();
});

test("photos that come late from a cloud wait for what runs, and show even if the load after them fails", async () => {
  const { gallery, api } = await openGallery();
  const cloud = slow<PickedImage[]>();
  mockPhone.pick = cloud.answer;
  const adding = gallery.pickGallery();
  const hiding = slow<GalleryPhoto>();
  api.setPhotoPublic.mockImplementationOnce(hiding.answer);
  // An open picker doesn't block other changes, so this one starts; the upload then waits in its
  // loop until running is null again.
  void gallery.setPublic(photoAt(gallery, 0), false);
  cloud.next()?.resolve([onPhone("file:///1.png", "image/png")]);
  await settle();
  expect(api.uploadPhotos).not.toHaveBeenCalled();

  // A successful change of visibility loads nothing, so this failure hits the load at the end of
  // send, when d has already been added to the list.
  api.gallery.mockRejectedValueOnce(new TypeError("Network request failed"));
  hiding.next()?.resolve({ ...photoOf("a"), isPublic: false });
  await adding;
  expect(photoAt(gallery, 0).isPublic).toBe(false);
  expect(shown(gallery)).toBe("abcd");
  expect(gallery.photos.get().error).toBe("Нет соединения с сервером.");
});

test("photos chosen by one member never go out for the next", async () => {
  const { gallery, api, close, phone } = await openGallery();
  mockPhone.pick = async () => {
    // The next member signs in and the screen closes before the choice is handed over. send
    // compares the marks and throws before it calls the portal, and perform raises no alert for a
    // FormerMemberError.
    phone.signIn += 1;
    close();
    return [onPhone("file:///1.png", "image/png")];
  };
  await gallery.pickGallery();
  expect(api.uploadPhotos).not.toHaveBeenCalled();
  expect(showAlert).not.toHaveBeenCalled();
});

test("a photo that the editor, opened again, has loaded before the upload is answered shows once", async () => {
  const { gallery, api } = await openGallery();
  const portal = slow<PhotoUploadResult>();
  api.uploadPhotos.mockImplementationOnce(portal.answer);
  mockPhone.pick = async () => [onPhone("file:///1.png", "image/png")];
  const adding = gallery.pickGallery();
  await settle();
  api.gallery.mockResolvedValueOnce(galleryOf("abcd"));
  await gallery.photos.load();
  api.gallery.mockRejectedValueOnce(new TypeError("Network request failed"));
  portal.next()?.resolve({ uploaded: [{ photo: photoOf("d") }], failed: [] });
  await adding;
  expect(shown(gallery)).toBe("abcd");
  // Were d added a second time, the list would read abcdd and the usage would be 5 MiB: 2 from the
  // load and 3 for the photo.
  expect(gallery.photos.get().data?.usedBytes).toBe(2 * MIB);
});

test("photos that arrived show, though the answer to them was lost", async () => {
  const { gallery, api } = await openGallery();
  mockPhone.pick = async () => [onPhone("file:///1.png", "image/png")];
  api.uploadPhotos.mockRejectedValueOnce(new TypeError("Network request failed"));
  api.gallery.mockResolvedValueOnce(galleryOf("abcd"));
  await gallery.pickGallery();
  expect(shown(gallery)).toBe("abcd");
  expect(gallery.get().failure?.message).toBe("Нет соединения с сервером.");
});

test("an upload that fails after the screen has closed is told all the same", async () => {
  const { gallery, api, close } = await openGallery();
  const portal = slow<PhotoUploadResult>();
  api.uploadPhotos.mockImplementationOnce(portal.answer);
  mockPhone.pick = async () => [onPhone("file:///1.png", "image/png")];
  const adding = gallery.pickGallery();
  await settle();
  close();
  // close() has removed the listener, so no screen is there to show the failure; perform takes
  // that as the sign to raise an alert.
  portal.next()?.reject(new ApiError(503, "", undefined));
  await adding;
  expect(showAlert).toHaveBeenCalledWith({
    title: "Ваши фото не изменились",
    message: "Сервер временно недоступен. Попробуйте позже.",
  });
});

test("a move shows at once, is the only one, and goes back when the portal refuses it", async () => {
  const { gallery, api, onChanged } = await openGallery();
  const portal = slow<GalleryState>();
  api.reorderPhotos.mockImplementation(portal.answer);
  const moving = gallery.move(photoAt(gallery, 1), -1);
  void gallery.move(photoAt(gallery, 0), 1);
  void gallery.setPublic(photoAt(gallery, 0), false);
  // The work takes the new order before its first await, so it shows without waiting. The other
  // two calls return at once because running is set.
  expect(shown(gallery)).toBe("bac");
  expect(api.reorderPhotos.mock.calls).toEqual([[["b", "a", "c"]]]);
  expect(api.setPhotoPublic).not.toHaveBeenCalled();

  portal.next()?.reject(new TypeError("Network request failed"));
  await moving;
  expect(shown(gallery)).toBe("abc");
  expect(gallery.get().failure).toEqual({ message: "Нет соединения с сервером.", photoId: "b" });

  // The gallery was changed on the site: what it holds now is loaded for the next try.
  api.gallery.mockResolvedValueOnce(galleryOf("ab"));
  const again = gallery.move(photoAt(gallery, 1), -1);
  portal.next()?.reject(new ApiError(409, "Changed", undefined));
  await again;
  expect(shown(gallery)).toBe("ab");
  expect(gallery.get()).toMatchObject({ running: null, failure: { message: "Не удалось изменить фото." } });
  expect(onChanged).not.toHaveBeenCalled();
});

test("a failed deletion keeps asking; one whose answer was lost counts as done", async () => {
  const { gallery, api } = await openGallery();
  const photo = photoAt(gallery, 0);
  gallery.askToDelete(photo);
  api.deletePhoto.mockRejectedValueOnce(new ApiError(500, "", undefined));
  // leaving is cleared after the portal has answered, so a 500 keeps the question open and
  // deleteAsked can run again without another askToDelete.
  await gallery.deleteAsked();
  expect(gallery.get()).toMatchObject({ leaving: photo, failure: { photoId: "a" } });

  // A 404 is swallowed inside the work, since the photo is gone either way, and the steps of a
  // success follow.
  api.deletePhoto.mockRejectedValueOnce(new ApiError(404, "Этого фото уже нет", undefined));
  await gallery.deleteAsked();
  expect(gallery.get()).toMatchObject({ leaving: null, failure: null });
  expect(shown(gallery)).toBe("bc");
  expect(gallery.photos.get().data?.usedBytes).toBe(0);
});

test("a photo taken while the system ended the app is added when the editor opens again", async () => {
  // open() finds this mark through wasChoosingFor and adds the lost pictures by itself, without a
  // picker.
  mockPhone.memory.set("tk.choosingFor", "union-gallery");
  mockPhone.lost = [onPhone("file:///lost.png", "image/png")];
  const { gallery, api } = await openGallery();
  // open() gives back nothing to wait for, so the test polls. No photo is refused here, so the
  // notice stays null until the upload has been answered.
  while (gallery.get().notice === null) await settle();
  expect(api.uploadPhotos).toHaveBeenCalledTimes(1);
  expect(gallery.get().notice?.message).toMatch(VISIBLE);
});
