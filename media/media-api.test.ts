/*
 * Checks how the media client reads spoilt answers, which requests it sends and which words it
 * finds for errors. Most tests put a canned answer behind the client and look at what its methods
 * return, so the schemas are tested through them. The test of requests uses a hand-written
 * ApiClient that records the calls.
 */
import { createMediaApi, describeMusicError } from "./media-api";

import { ApiError, type ApiClient } from "@/shell/api/api-client";
import { apiAnswering } from "@/shell/api/fake-api";

const track = { id: "t1", title: "Напев" };
const book = { id: "b1", slug: "road", title: "Дорога", chapterCount: 2 };
/**
 * Takes unknown, so that tests can pass answers of a wrong shape.
 */
const media = (answer: unknown) => createMediaApi(apiAnswering(answer));
/**
 * The piece is the only item of its page, so undefined means that it was dropped. FILTER is
 * declared below, which works because this runs only inside tests, when the constant is already
 * set.
 */
const firstTrack = async (item: object) => (await media({ items: [item] }).tracks(FILTER, null)).items[0];
const FILTER = { root: null, category: null, query: "", sort: "title" } as const;

// Each case lays its fields over the good track. Only a bad id or title costs the whole piece,
// shown by undefined; a bad artist, cover or length falls back to null or 0.
test.each<[string, object, object | undefined]>([
  ["blanks around a name", { id: " t1 ", title: "\u00a0Напев\n" }, { id: "t1", title: "Напев" }],
  ["a name of blanks", { title: "  " }, undefined],
  ["no id", { id: 7 }, undefined],
  ["an artist given as plain text", { artist: "Хор" }, { artist: null }],
  [
    "an artist and an album",
    { artist: { name: "Хор " }, album: { title: "Вечер" } },
    { artist: "Хор", album: "Вечер" },
  ],
  ["a cover in capitals", { coverUrl: " HTTPS://a.test/1.jpg " }, { coverUrl: "HTTPS://a.test/1.jpg" }],
  ["a cover over an open line", { coverUrl: "http://a.test/1.jpg" }, { coverUrl: null }],
  ["a cover with a blank inside", { coverUrl: "https://a.test/1 2.jpg" }, { coverUrl: null }],
  ["a part of a second", { durationSeconds: 12.7 }, { durationSeconds: 12 }],
  ["less than no time", { durationSeconds: -3 }, { durationSeconds: 0 }],
  ["a length as text", { durationSeconds: "12" }, { durationSeconds: 0 }],
])("a piece with %s", async (_name, spoilt, expected) => {
  const read = await firstTrack({ ...track, ...spoilt });
  if (expected) expect(read).toMatchObject(expected);
  else expect(read).toBeUndefined();
});

test("a page lists each piece once, and a blank cursor ends the list", async () => {
  // The second entry repeats t1 and null is no track, so two of the four remain. Of the repeated
  // pair the first one wins.
  const items = [track, { ...track, title: "Снова" }, null, { id: "t2", title: "Гимн" }];
  const page = await media({ items, nextCursor: " " }).tracks(FILTER, null);
  expect(page.items.map(({ title }) => title)).toEqual(["Напев", "Гимн"]);
  expect(page.nextCursor).toBeNull();
});

test("the catalogue comes in its order, then in that of the alphabet", async () => {
  const named = (title: string, position?: unknown, kind?: string) => ({
    id: title,
    slug: title,
    title,
    position,
    kind,
  });
  const { categories, totalTracks } = await media({
    categories: [
      named("Ясно", 1.5),
      named("Ёлка", "3"),
      named("Жар"),
      named("Дом"),
      named("Утро", -1, "root"),
      named("Эхо", 9, "ROOT"),
    ],
    totalTracks: 5.9,
  }).catalog();
  // Positions as read: Утро -1, Дом, Ёлка and Жар 0, Ясно 1.5, Эхо 9. Ёлка has 0 because "3" is
  // text and not a number. The three zeros are settled by the Russian alphabet, where Ё stands
  // before Ж.
  expect(categories.map(({ title }) => title)).toEqual(["Утро", "Дом", "Ёлка", "Жар", "Ясно", "Эхо"]);
  // "ROOT" in capitals is not a known kind and falls back to "style", as does a missing one, so a
  // single root is left.
  expect(categories.map(({ kind }) => kind).filter((kind) => kind === "root")).toHaveLength(1);
  expect(totalTracks).toBe(5);
});

test("a book without chapters isn't listed, but opens", async () => {
  // A book's author has to be plain text, so an object gives null, while the reader is taken from
  // an object with a name.
  const empty = { ...book, chapterCount: 0, author: {}, reader: { name: "Анна" }, description: " " };
  // Only the list looks at chapterCount; opening by slug ignores it, and missing chapters are read
  // as none.
  expect(await media({ books: [book, empty] }).audiobooks()).toHaveLength(1);
  const page = await media({ book: empty }).audiobook("road");
  expect(page).toMatchObject({ chapters: [], book: { author: null, reader: "Анна", description: null } });
});

test("a chapter takes the name and the cover of its book where it has none", async () => {
  const coverUrl = "https://a.test/book.jpg";
  const own = { ...track, id: "t2", album: { title: "Своё" }, coverUrl: "https://a.test/own.jpg" };
  // The first cover goes over http and counts as not given, so the book's takes its place. The
  // second chapter keeps both its album and its cover.
  const chapters = [{ ...track, coverUrl: "http://a.test/own.jpg" }, own];
  const page = await media({ book: { ...book, coverUrl }, chapters }).audiobook("road");
  expect(page?.chapters).toMatchObject([
    { album: "Дорога", coverUrl },
    { album: "Своё", coverUrl: own.coverUrl },
  ]);
});

test("an answer that makes no sense is an empty one", async () => {
  // The last answer has the right keys with values of the wrong type, so the fallbacks of the
  // inner fields are reached as well as the outer ones.
  for (const answer of [null, "нет", 7, [], {}, { items: {}, books: {}, book: [], categories: {} }]) {
    expect(await media(answer).tracks(FILTER, null)).toEqual({ items: [], nextCursor: null });
    expect(await media(answer).catalog()).toEqual({ categories: [], totalTracks: 0 });
    expect(await media(answer).audiobooks()).toEqual([]);
    expect(await media(answer).audiobook("road")).toBeNull();
    // Of these five calls only this one rejects, since there is no empty form of an address that
    // could be played.
    await expect(media(answer).streamUrl("t1")).rejects.toThrow("stream_url_missing");
  }
});

// Unlike a cover, a sound may come over http. A missing lifetime is read as 0, and 60.5 is rounded
// down to 60. Null marks a call that was rejected.
test.each([
  [{ url: " HTTP://a.test/1 " }, { url: "HTTP://a.test/1", expiresInSeconds: 0 }],
  [
    { url: "https://a.test/1", expiresInSeconds: 60.5 },
    { url: "https://a.test/1", expiresInSeconds: 60 },
  ],
  [{ url: "file:///etc/hosts" }, null],
])("the address of a sound: %p", async (answer, expected) => {
  expect(
    await media(answer)
      .streamUrl("t1")
      .catch(() => null),
  ).toEqual(expected);
});

test("what the portal is asked and told", async () => {
  const sent: unknown[] = [];
  // Notes a request as one text, or as a pair with its body if it has one. It ignores the reply
  // schema and gives the same object to every call, so this test looks at what was sent and not at
  // the results.
  const api: ApiClient = {
    async request(path: string, { method = "GET", body }: { method?: string; body?: unknown } = {}) {
      sent.push(body === undefined ? `${method} ${path}` : [`${method} ${path}`, body]);
      return { url: "https://a.test/1" } as never;
    },
  };
  const client = createMediaApi(api);
  await client.catalog();
  // An empty root asks for the whole catalogue, just like none, hence the two equal entries below.
  await client.catalog("");
  await client.catalog("утро и вечер");
  await client.tracks(FILTER, "c 1");
  await client.streamUrl("a/b");
  await client.heartbeat({ trackId: "t1", positionSeconds: 40, listenedSeconds: 30 });
  await client.stopListening();
  // This slug is refused before a request goes out: the list below has no entry for it.
  await expect(client.audiobook("..")).rejects.toThrow();
  // Compared whole, so the order of the calls counts too. The slash in "a/b" becomes %2F and the
  // id stays one segment of the path. The client itself adds isPrivateSession to the heartbeat.
  expect(sent).toEqual([
    "GET /music/catalog",
    "GET /music/catalog",
    `GET /music/catalog?root=${encodeURIComponent("утро и вечер")}`,
    "GET /music/tracks?sort=title&cursor=c+1&limit=30",
    "GET /music/tracks/a%2Fb/stream-url",
    [
      "POST /music/playback/heartbeat",
      { trackId: "t1", positionSeconds: 40, listenedSeconds: 30, isPrivateSession: false },
    ],
    "POST /music/playback/stop",
  ]);
});

const OFFLINE = "Нет связи с сервером. Проверьте интернет и повторите.";

// An Error is searched for telling words in either case of letters, but the bare string "network"
// has no message and gets the fallback. An ApiError is judged by its status alone, so with status
// 0 even "network" gives the fallback.
test.each<[unknown, string]>([
  [new TypeError("Failed to fetch"), OFFLINE],
  [new Error("Request TIMEOUT"), OFFLINE],
  [new Error("stream_url_missing"), "Не вышло"],
  ["network", "Не вышло"],
  [new ApiError(404, "", null), "Запись недоступна — возможно, её сняли с публикации."],
  [new ApiError(503, "", null), "Хранилище записей сейчас недоступно. Попробуйте чуть позже."],
  [new ApiError(429, "", null), "Слишком много запросов. Подождите минуту и повторите."],
  [new ApiError(500, "", null), "Сервер Медиатеки не отвечает. Попробуйте чуть позже."],
  [new ApiError(401, "", null), "Не вышло"],
  [new ApiError(0, "network", null), "Не вышло"],
])("%p is told as %p", (error, text) => {
  expect(describeMusicError(error, "Не вышло")).toBe(text);
});
