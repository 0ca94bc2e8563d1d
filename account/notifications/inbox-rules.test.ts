/*
 * Fixes the rules of the notification list: its sections, ages, joined pages, read marks, counts
 * and request path. Every time is derived from one fixed local noon, so the results depend on
 * neither the real clock nor the time zone.
 */
import { inboxPath } from "./inbox-api";
import {
  badgeLabel,
  buildInboxSections,
  formatWhen,
  markAllItemsRead,
  markItemRead,
  mergeInboxPages,
  reloadSize,
  unreadSectionCount,
  type InboxItem,
} from "./inbox-rules";

const now = new Date(2024, 0, 2, 12, 0);
/**
 * A negative number gives a time still to come.
 */
const ago = (minutes: number) => new Date(now.getTime() - minutes * 60_000).toISOString();
/**
 * Takes months from 1, unlike Date itself.
 */
const day = (...date: [number, number, number]) => new Date(date[0], date[1] - 1, date[2], 9).toISOString();

/**
 * Read unless null is passed for readAt.
 */
const item = (id: string, createdAt: string, readAt: string | null = ago(0)): InboxItem => ({
  id,
  title: id,
  category: "chat",
  createdAt,
  readAt,
});

test("unread ones first, then a section for each run of a day", () => {
  const items = [
    item("a", day(2024, 1, 2)),
    item("b", day(2024, 1, 2), null),
    item("c", day(2024, 1, 2)),
    item("d", day(2024, 1, 1)),
    item("e", day(2023, 12, 31)),
    item("f", day(2024, 1, 2)),
    item("g", "скоро"),
    item("h", ""),
    item("i", day(2024, 1, 5)),
  ];
  const sections = buildInboxSections(items, now).map(({ key, title, unread, data }) =>
    [key, title, unread, data.map(({ id }) => id).join("")].join(" | "),
  );
  // The unread b is skipped without breaking the run, so a and c share a section. An item is
  // compared with the last section only, hence f opens a second one for 2 January. Neither g nor h
  // has a readable date, and they meet under "unknown".
  expect(sections).toEqual([
    "unread | Новое | true | b",
    "read-2024-01-02 | Сегодня | false | ac",
    "read-2024-01-01 | Вчера | false | d",
    "read-2023-12-31 | 31 декабря 2023 | false | e",
    "read-2024-01-02 | Сегодня | false | f",
    "read-unknown | Ранее | false | gh",
    "read-2024-01-05 | 5 января | false | i",
  ]);
  expect(buildInboxSections([], now)).toEqual([]);
});

// Minutes are rounded before the limits apply: 0.4 becomes 0 and 0.5 becomes 1. Hours round again,
// so 90 minutes read as 2 and 1439 as 24; from 1440 on the day is shown.
test.each([
  [ago(-60), "только что"],
  [ago(0.4), "только что"],
  [ago(0.5), "1 мин назад"],
  [ago(59.4), "59 мин назад"],
  [ago(60), "1 ч назад"],
  [ago(90), "2 ч назад"],
  [ago(1439), "24 ч назад"],
  [ago(1440), "1 января"],
  ["вчера", ""],
])("%s reads as %p", (createdAt, text) => expect(formatWhen(createdAt, now)).toBe(text));

test("pages join without repeats, and marks change unread items alone", () => {
  const read = item("read", ago(9));
  const [one, two] = [item("one", ago(2), null), item("two", ago(1), null)];
  // The repeated "one" keeps its old title; only "two" is added.
  expect(mergeInboxPages([one, read], [{ ...one, title: "newer" }, two])).toEqual([one, read, two]);

  // One second after the read item's own mark, so stamping that item again would show.
  const later = new Date(now.getTime() + 1000);
  const readAt = later.toISOString();
  expect(markItemRead([one, read, two], "one", later)).toEqual([{ ...one, readAt }, read, two]);
  expect(markItemRead([read], "read", later)).toEqual([read]);
  expect(markAllItemsRead([one, read, two], later)).toEqual([{ ...one, readAt }, read, { ...two, readAt }]);

  const list = { items: [one, read, two], total: 40 };
  // A search counts the two unread items at hand; without one the server's 40 holds.
  expect(unreadSectionCount({ ...list, searchActive: true })).toBe(2);
  expect(unreadSectionCount({ ...list, searchActive: false })).toBe(40);
});

test("sizes and badges keep their bounds", () => {
  expect([-1, 0, 1, 99, 100].map(badgeLabel)).toEqual([null, null, "1", "99", "99+"]);
  // The fraction is cut, then the bounds apply: 37.9 gives 37, 19.9 rises to 20 and 250 falls to
  // 100. NaN counts as 0.
  expect([0, 19.9, NaN, 37.9, 250].map(reloadSize)).toEqual([20, 20, 20, 37, 100]);
});

// A limit of 0 is kept, as the default replaces only undefined. The empty cursor and the query of
// mere spaces leave no parameter behind.
test.each([
  [undefined, "limit=20"],
  [{ limit: 0, cursor: "", query: " \u00a0 " }, "limit=0"],
  [
    { cursor: "a+b/=", query: " чай & сахар " },
    "limit=20&cursor=a%2Bb%2F%3D&q=%D1%87%D0%B0%D0%B9+%26+%D1%81%D0%B0%D1%85%D0%B0%D1%80",
  ],
])("the path for %j", (options, query) => {
  expect(inboxPath(options)).toBe(`/notifications/inbox?${query}`);
});
