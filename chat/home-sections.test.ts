/*
 * Checks that missing or damaged text falls back to the defaults, that the shown sections follow
 * the table's order, and that the store keeps stored switches and skips needless writes.
 */
import {
  createHomeSectionsStore,
  HOME_SECTIONS_DEFAULT,
  parseHomeSections,
  serializeHomeSections,
  shownHomeSections,
} from "./home-sections";

/**
 * Also what a stored blog alone gives, as the other two are on by default.
 */
const ALL_ON = { blog: true, statuses: true, quickConference: true };

test.each([
  ["nothing stored", null, HOME_SECTIONS_DEFAULT],
  ["one key", '{"blog":true}', ALL_ON],
  [
    "a text for a switch",
    '{"statuses":"false","quickConference":false}',
    { ...HOME_SECTIONS_DEFAULT, quickConference: false },
  ],
  ["a list", "[false]", HOME_SECTIONS_DEFAULT],
  ["null", "null", HOME_SECTIONS_DEFAULT],
  ["no JSON", "{blog", HOME_SECTIONS_DEFAULT],
])("stored switches are read back: %s", (_case, text, expected) => {
  expect(parseHomeSections(text)).toEqual(expected);
});

test("statuses need a member record; the order is the table's", () => {
  expect(shownHomeSections(ALL_ON, { hasUser: true })).toEqual(["quickConference", "statuses", "blog"]);
  expect(shownHomeSections(ALL_ON, { hasUser: false })).toEqual(["quickConference", "blog"]);
  expect(serializeHomeSections(ALL_ON)).toBe('{"quickConference":true,"statuses":true,"blog":true}');
});

test("a switch turned before the stored ones arrived is applied on top of them; turning it again writes nothing", async () => {
  const setItem = jest.fn(async () => undefined);
  const store = createHomeSectionsStore({ getItem: async () => '{"statuses":false}', setItem });
  // Called right after creation, with the stored text not yet awaited: the one write must still
  // carry statuses as false, and the second call must add none.
  await store.set("blog", true);
  await store.set("blog", true);
  expect(setItem.mock.calls).toEqual([
    ["tk.homeSections", '{"quickConference":true,"statuses":false,"blog":true}'],
  ]);
});
