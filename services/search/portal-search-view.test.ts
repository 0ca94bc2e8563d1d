/*
 * Checks how a typed query is cleaned up and how the answers of the searches become a view: its
 * groups, rows, labels, targets and the note on what didn't answer. `found` starts from successful
 * but empty answers and replaces those a test names, so each test shows just what matters to it.
 * The last cases cover product links and shortened texts on their own.
 */
import { normalizeSearchQuery } from "./portal-search";
import type { SearchAnswers } from "./portal-search-api";
import {
  buildSearchView,
  portalCardTarget,
  snippet,
  unavailableNote,
  type SearchView,
} from "./portal-search-view";

const failed = { status: "failed" } as const;
const skipped = { status: "skipped" } as const;
const ok = <Data>(data: Data) => ({ status: "ok", data }) as const;

const person = (userId: string, more = {}) => ({
  ...{ userId, name: "Анна", avatarUrl: null, headline: null, statusLine: null, city: null, country: null },
  ...{ isVerifiedDevotee: false, isPhotoVerified: false },
  ...more,
});
const community = (more = {}) => ({
  ...({
    id: "lotus",
    name: "Лотос",
    kind: "yatra",
    city: "Москва",
    isVerified: true,
    membersCount: 4,
  } as const),
  ...more,
});
const hit = (id: string, body: string) => ({
  conversation: { id, title: `Беседа ${id}` },
  message: { body, author: { name: "Иван" } },
});
/**
 * The title repeats the href unless told otherwise, so a row can be recognised by its link.
 */
const material = (href: string, more = {}) => ({ href, title: href, subtitle: null, body: null, ...more });

const nothing: SearchAnswers = {
  people: ok({ items: [], page: 1, hasMore: false }),
  communities: ok({ items: [] }),
  chats: ok({ hits: [] }),
  portal: ok({ groups: [], unavailable: [] }),
};
const found = (answers: Partial<SearchAnswers>) => buildSearchView({ ...nothing, ...answers });
const people = (...items: ReturnType<typeof person>[]) => ok({ items, page: 1, hasMore: false });
/**
 * A view without results gives its kind instead of rows, so a failed comparison shows what came
 * back.
 */
const rowsOf = (view: SearchView) =>
  view.kind === "results" ? view.groups.flatMap(({ items }) => items) : view.kind;

// One letter is too short to search for. The text is cut at 120 UTF-16 units and trimmed again, so
// 119 letters and a space end up as 119 letters. The flower takes units 120 and 121, and the half
// left by the cut must go too: encodeURIComponent throws on a lone surrogate.
test.each([
  ["  а ", null],
  ["\u00a0а\n\n б ", "а б"],
  ["а".repeat(130), "а".repeat(120)],
  [`${"а".repeat(119)} бв`, "а".repeat(119)],
  // The cut goes through a flower.
  [`${"а".repeat(119)}🌸`, "а".repeat(119)],
])("%j is searched for as %j", (text, query) => {
  expect(normalizeSearchQuery(text)).toBe(query);
});

test("each row says what it is and leads to its place, in groups of a fixed order", () => {
  // The answers are given in another order than the groups are expected in.
  const view = found({
    portal: ok({
      groups: [{ service: "pothika", items: [material("/pothika/1", { title: "Сад", body: " Стих " })] }],
      unavailable: ["music", "garden"],
    }),
    chats: ok({ hits: [hit("one", "  "), hit("two", "Привет"), hit("one", "Позже")] }),
    communities: ok({ items: [community(), community({ id: "tulasi", city: null, isVerified: false })] }),
    people: people(
      person("anna", { headline: "Повар", city: " Казань " }),
      person("ivan", { statusLine: " ", headline: "Не видно" }),
    ),
  });
  // A service with a known title is named by it; "garden" has none and keeps its id.
  expect(view).toMatchObject({
    kind: "results",
    groups: [
      { id: "people", title: "Люди" },
      { id: "communities", title: "Общины" },
      { id: "chats", title: "Переписка" },
      { id: "service:pothika", title: "Библиотека" },
    ],
    unavailable: ["Музыка", "garden"],
  });
  const route = (pathname: string, params: object) => ({ kind: "route", pathname, params });
  // Route parameters are strings, so a missing city and a missing verification are both passed as
  // empty ones.
  const place = { name: "Лотос", kind: "yatra" };
  // A blank status line still hides the headline, so Ivan's row has no subtitle. Conversation
  // "one" has two hits but one row, made from the first; its text is blank, which leaves the
  // author's name alone.
  expect(rowsOf(view)).toMatchObject([
    {
      accessibilityLabel: "Анна. Повар · Казань. Профиль",
      target: route("/people/[id]", { id: "anna" }),
    },
    { accessibilityLabel: "Анна. Профиль", subtitle: null },
    {
      accessibilityLabel: "Лотос. Москва · участников: 4. Община",
      target: route("/communities/[id]", { ...place, id: "lotus", city: "Москва", isVerified: "1" }),
    },
    {
      subtitle: "участников: 4",
      target: route("/communities/[id]", { ...place, id: "tulasi", city: "", isVerified: "" }),
    },
    { subtitle: "Иван", target: route("/chat/[id]", { id: "one" }) },
    { accessibilityLabel: "Беседа two. Иван: Привет. Переписка" },
    {
      accessibilityLabel: "Сад. Стих. Библиотека, откроется на сайте",
      target: { kind: "site", path: "/pothika/1" },
    },
  ]);
});

test("a group shows five rows: conversations are counted once, materials before the unusable ones go", () => {
  // Seven hits in six conversations: "a" is counted once, so "a" to "e" fill the five rows and "f"
  // is left out. Cutting the hits first would leave four rows.
  const hits = ["a", "a", "b", "c", "d", "e", "f"].map((id) => hit(id, "Привет"));
  expect(rowsOf(found({ chats: ok({ hits }) }))).toHaveLength(5);
  // Links to another site can't be shown as rows, but they do use up places.
  const away = Array.from({ length: 4 }, () => material("https://garden.example.com"));
  const groupOf = (items: ReturnType<typeof material>[]) =>
    found({ portal: ok({ groups: [{ service: "notices", items }], unavailable: [] }) });
  // Six materials are cut to five before the four unusable ones go, which leaves "/a" and loses
  // "/b".
  expect(rowsOf(groupOf([...away, material("/a"), material("/b")]))).toMatchObject([{ title: "/a" }]);
  // Here the fifth is unusable as well, since "//" leads to another host, so no row is left.
  expect(groupOf([...away, material("//garden.example.com"), material("/b")]).kind).toBe("empty");
});

test("what didn't answer is named, unless nothing did", () => {
  const partly = found({ people: failed, communities: failed, chats: ok({ hits: [hit("one", "Привет")] }) });
  expect(partly).toMatchObject({ kind: "results", unavailable: ["Люди", "Общины"] });
  // The communities did answer, if with nothing, so the view is empty and not an error.
  expect(found({ people: failed, chats: failed, portal: failed })).toEqual({
    kind: "empty",
    unavailable: ["Люди", "Переписка", "материалы сервисов"],
  });
  // A skipped search is no answer: with all the others failed, this is an error. Skipped on its
  // own, as in the next check, it isn't named either.
  expect(found({ people: failed, communities: failed, portal: failed, chats: skipped }).kind).toBe("error");
  expect(found({ chats: skipped })).toEqual({ kind: "empty", unavailable: [] });
  expect(unavailableNote([])).toBeNull();
  expect(unavailableNote(["Люди", "Общины"])).toMatch(/^Не успели ответить: Люди, Общины\. /);
});

// Codes of 8 and 13 digits are taken, those of 7 and 15 are not. Outer space, a closing slash, a
// query and a fragment do no harm, but a further step in the path makes it an ordinary page of the
// site.
test.each([
  [" /wellness/products/4600000000015/?from=a\nb ", "4600000000015"],
  ["/wellness/products/46000019#top", "46000019"],
  ["/wellness/products/4600000", null],
  ["/wellness/products/460000000001512", null],
  ["/wellness/products/4600000000015/photo", null],
])("%j is the product %s", (href, barcode) => {
  expect(portalCardTarget(href)).toEqual(
    barcode === null
      ? { kind: "site", path: href.trim() }
      : { kind: "route", pathname: "/wellness/result/[barcode]", params: { barcode, kind: "manual" } },
  );
});

// Up to 90 characters stay whole, and the ellipsis comes on top of them. A longer text is cut at
// 90 and goes back to the last space if that is far enough along: a space after 50 letters is
// used, while one after 40 would lose too much, so the word is cut at 40 + 1 + 49.
test.each([
  [null, null],
  [" \n ", null],
  [`${"а".repeat(90)} `, "а".repeat(90)],
  ["а".repeat(100), `${"а".repeat(90)}…`],
  [`${"а".repeat(40)} ${"б".repeat(60)}`, `${"а".repeat(40)} ${"б".repeat(49)}…`],
  [`${"а".repeat(50)} ${"б".repeat(60)}`, `${"а".repeat(50)}…`],
])("%j is shortened to %j", (text, short) => {
  expect(snippet(text)).toBe(short);
});
