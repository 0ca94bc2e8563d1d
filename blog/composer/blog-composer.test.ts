import type { BlogApi, BlogCreateResult, BlogPost } from "../blog-api";
import { subscribeBlogChanges } from "../blog-changes";
import { fakePost } from "../fake-post";
import { blogComposerFor } from "./blog-composer";

import type { PickedImage } from "@/platform/media-picker";
import { showAlert } from "@/shell/alert";
import { ApiError } from "@/shell/api/api-client";

/** What the member does in the system's pickers, and what lies on the phone. */
const mockPhone = {
  pick: async (): Promise<PickedImage[] | null> => null,
  sizes: new Map<string, number>(),
};

jest.mock("@/platform/media-picker", () => ({
  pickImages: () => mockPhone.pick(),
  requestCamera: async () => false,
}));
jest.mock("@/platform/files", () => ({
  fileSize: async (uri: string) => mockPhone.sizes.get(uri) ?? null,
  async readForUpload(uri: string) {
    if (!mockPhone.sizes.has(uri)) throw new Error("Gone");
    return new Uint8Array(1);
  },
  ownFile: async (uri: string) => uri,
  async deleteFile(uri: string) {
    mockPhone.sizes.delete(uri);
  },
}));
jest.mock("@/platform/picture-encoder", () => ({
  async writeAsJpeg(uri: string) {
    mockPhone.sizes.set(`${uri}.written`, 1);
    return `${uri}.written`;
  },
}));
jest.mock("@/platform/form-part", () => ({
  appendFilePart: (form: FormData, field: string, { name }: { name: string }) => form.append(field, name),
}));
jest.mock("@/platform/app-state");
jest.mock("@/shell/alert", () => ({ showAlert: jest.fn() }));
jest.mock("@/shell/ui/haptics", () => ({ confirmTap: jest.fn() }));
jest.mock("@/platform/trip-memory", () => ({
  memoryOutlivesTrip: true,
  tripMemory: { get: () => null, set: () => undefined },
}));

type Sent = {
  body: Parameters<BlogApi["create"]>[0];
  succeed: (result: BlogCreateResult) => void;
  fail: (error: Error) => void;
};

const settle = () => new Promise((resolve) => setTimeout(resolve, 0));
const lostAnswer = () => new TypeError("Network request failed");

/** None finds what another test has left unpublished. */
let members = 0;

function openComposer() {
  const sent: Sent[] = [];
  const published: BlogPost[] = [fakePost({ id: "former", text: "Утро" })];
  const blog = {
    create: (body: Sent["body"]) =>
      new Promise<BlogCreateResult>((succeed, fail) => sent.push({ body, succeed, fail })),
    author: async () => ({
      author: { id: "me", name: "Анна", avatarUrl: null },
      total: published.length,
      posts: [...published],
      nextCursor: null,
    }),
  };
  let signIn = {};
  let token: string | null = "token";
  const session = { signInMark: () => signIn, getAccessToken: () => token };
  members += 1;
  const reopen = (authorId = `member ${members}`) => {
    const composer = blogComposerFor(blog, session);
    const close = composer.open();
    composer.start(authorId);
    return { composer, close };
  };
  return {
    ...reopen(),
    reopen,
    sent,
    published,
    loseSignIn: () => void (token = null),
    signInAgain() {
      token = "new";
      signIn = {};
    },
  };
}

function pick(...names: string[]): void {
  const picked = names.map((name) => ({ uri: `file:///${name}` }));
  for (const { uri } of picked) mockPhone.sizes.set(uri, 1);
  mockPhone.pick = async () => picked;
}

beforeEach(() => {
  jest.clearAllMocks();
  mockPhone.sizes.clear();
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
});

test("a post whose answer was lost isn't published twice", async () => {
  const { composer, sent, published } = openComposer();
  pick("a.png", "b.png");
  await composer.pickGallery();
  composer.write({ text: "Утро" });
  void composer.publish();
  await settle();
  sent[0]?.fail(lostAnswer());
  await settle();
  expect(composer.get().formError).toBe("Нет соединения с сервером.");
  const [first] = composer.get().draft.photos;
  expect(composer.get().draft.photos).toHaveLength(2);

  // It has only just arrived.
  published.unshift(
    fakePost({ id: "new", text: "Утро", images: [{ id: "1", url: "/1", width: 1, height: 1 }] }),
  );

  // Perhaps it was too much for the line.
  composer.removePhoto(first?.key ?? "");
  await composer.publish();
  expect(sent).toHaveLength(1);
  expect(composer.get().published).toEqual({
    id: "new",
    notice: "Пост опубликован, но 1 фотография не загрузилась: Не удалось загрузить.",
  });
});

test("a post that never arrived goes out again, and so does a changed one", async () => {
  const { composer, sent } = openComposer();
  composer.write({ text: "Утро" });
  for (const text of ["Утро", "Утро", "Вечер"]) {
    composer.write({ text });
    void composer.publish();
    await settle();
    sent.at(-1)?.fail(lostAnswer());
    await settle();
  }
  expect(sent.map(({ body }) => body)).toEqual([
    { title: null, text: "Утро" },
    { title: null, text: "Утро" },
    { title: null, text: "Вечер" },
  ]);
});

test("photos of a phone's own kind go out as JPEGs", async () => {
  const { composer, sent } = openComposer();
  pick("a.heic", "b.png", "c.gif");
  await composer.pickGallery();
  expect(composer.get().photoNotice).toBe("Фотография не подошла: нужен JPEG, PNG или WebP.");
  void composer.publish();
  await settle();
  const body = sent[0]?.body;
  const parts = ["title", "text", "files"].map((name) => body instanceof FormData && body.getAll(name));
  expect(parts).toEqual([[], [""], ["photo-1.jpg", "photo-2.png"]]);
});

test("a photo that has gone is named, and nothing is sent", async () => {
  const { composer, sent } = openComposer();
  pick("a.png", "b.png");
  await composer.pickGallery();
  mockPhone.sizes.delete("file:///b.png");
  await composer.publish();
  expect(composer.get().formError).toBe("Фотография 2 больше не открывается. Уберите её или добавьте снова.");
  expect(sent).toEqual([]);
});

test("a post goes on without its screen; what fails waits in the next one", async () => {
  const { composer, close, reopen, sent } = openComposer();
  pick("a.png");
  await composer.pickGallery();
  composer.write({ title: "Сад" });
  void composer.publish();
  await settle();
  close();
  sent[0]?.fail(new ApiError(429, "Too many", null));
  await settle();
  expect(showAlert).toHaveBeenCalledWith({
    title: "Пост не опубликован",
    message: "Слишком часто. Подождите немного и повторите. Он ждёт вас в форме нового поста.",
  });

  const next = reopen();
  expect(next.composer.get().draft).toMatchObject({ title: "Сад", photos: [{ name: "photo-1.png" }] });
  const changes = jest.fn();
  const stop = subscribeBlogChanges(changes);
  void next.composer.publish();
  await settle();
  next.close();
  const post = fakePost({ id: "new", title: "Сад" });
  sent[1]?.succeed({ post, failed: [{ reason: "processing_failed" }] });
  await settle();
  stop();
  expect(changes).toHaveBeenCalledWith({ kind: "created", post });
  expect(showAlert).toHaveBeenLastCalledWith({
    title: "Не все фотографии загрузились",
    message: "Пост опубликован, но 1 фотография не загрузилась: Не удалось обработать фотографию.",
  });
  expect(mockPhone.sizes.size).toBe(0);
  expect(reopen().composer.get().draft.title).toBe("");
});

test.each([
  ["the same member", undefined, "Сад", 1],
  ["somebody else", "somebody else", "", 0],
])("a post whose sign-in ran out waits for its author: %s", async (_case, authorId, title, photos) => {
  const { composer, close, reopen, sent, loseSignIn, signInAgain } = openComposer();
  pick("a.png");
  await composer.pickGallery();
  composer.write({ title: "Сад" });
  void composer.publish();
  await settle();
  loseSignIn();
  sent[0]?.fail(new ApiError(401, "", null));
  await settle();
  close();
  expect(showAlert).toHaveBeenCalledWith({
    title: "Пост не опубликован",
    message: "Сессия закончилась. Войдите снова. Он ждёт вас в форме нового поста.",
  });
  signInAgain();
  const next = reopen(authorId);
  expect(next.composer.get().draft.title).toBe(title);
  expect(next.composer.get().draft.photos).toHaveLength(photos);
  expect(mockPhone.sizes.size).toBe(photos);
});
