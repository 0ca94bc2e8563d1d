/*
 * Checks the pure functions on pins first, then the store on top of a fake storage. Single letters
 * stand for slugs, so "abc" is three pins in that order and a move reads as "bac". The store's
 * tests start from openStore, which hands out the write mock and a listener, so that silence can
 * be checked as well as results.
 */
import type { Service } from "./portal-services";
import {
  movePin,
  parseQuickPins,
  reconcilePins,
  serializeQuickPins,
  togglePin,
  type QuickPin,
} from "./quick-pins";
import { createQuickPinsStore } from "./quick-pins-store";

const pin = (slug: string, name = slug): QuickPin => ({ slug, name, url: `/${slug}` });
const pins = (slugs: string) => [...slugs].map((slug) => pin(slug));
const service = (slug: string, fields: Partial<Service> = {}): Service => ({
  ...pin(slug),
  id: slug,
  status: "active",
  description: "",
  category: "",
  ...fields,
});

// An entry that is dropped doesn't claim its slug: the "a" with a blank name goes, and the good
// "a" after it is kept. Outer spaces matter to the check for blanks alone and are stored as they
// came.
test.each<[string, unknown, readonly QuickPin[]]>([
  ["an object", {}, []],
  ["more than fit", pins("abcdefg"), pins("abcde")],
  ["a repeated slug", [pin("a", "first"), pin("a", "second")], [pin("a", "first")]],
  ["a blank name before a good one", [pin("a", " "), pin("a", "good")], [pin("a", "good")]],
  ["no address", [{ slug: "a", name: "a" }, null, pin("b")], pins("b")],
  ["outer spaces", [pin(" a ")], [pin(" a ")]],
])("stored pins are read back: %s", (_case, stored, expected) => {
  expect(parseQuickPins(JSON.stringify(stored))).toEqual(expected);
});

// The service passed in also has an id, a status and more, none of which may reach the storage.
test("text that is no JSON gives no pins; pins are stored with their three fields alone", () => {
  expect(parseQuickPins("[{")).toEqual([]);
  expect(serializeQuickPins([service("a", { name: "Музыка" })])).toBe(
    '[{"slug":"a","name":"Музыка","url":"/a"}]',
  );
});

// The sixth service is refused and the five pins stay as they were.
test("a pin is added last, taken out of its place, and refused when the bar is full", () => {
  expect(togglePin(pins("ab"), service("c"))).toEqual({ pins: pins("abc"), outcome: "pinned" });
  expect(togglePin(pins("abc"), service("b"))).toEqual({ pins: pins("ac"), outcome: "unpinned" });
  expect(togglePin(pins("abcde"), service("f"))).toEqual({ pins: pins("abcde"), outcome: "full" });
});

// A pin at either end doesn't wrap round to the other, and a slug that isn't pinned moves nothing.
test.each<[string, -1 | 1, string]>([
  ["a", 1, "bac"],
  ["c", -1, "acb"],
  ["a", -1, "abc"],
  ["c", 1, "abc"],
  ["x", 1, "abc"],
])("moving %s by %i gives %s", (slug, step, expected) => {
  expect(movePin(pins("abc"), slug, step)).toEqual(pins(expected));
});

// The pins keep their own order although the list has "c" before "a". "b" goes for its status, "d"
// because the list lacks it, and "x" isn't added.
test("the server's list renames pins and drops those that can't be pinned any more", () => {
  const list = [
    service("c", { name: "new" }),
    service("b", { status: "coming_soon" }),
    service("a"),
    service("x"),
  ];
  expect(reconcilePins(pins("abcd"), list)).toEqual([pin("a"), pin("c", "new")]);
});

describe("the store", () => {
  function openStore(stored: readonly QuickPin[]) {
    const setItem = jest.fn(async (_key: string, _text: string) => undefined);
    // The stored pins arrive asynchronously and as text, so they aren't in the store yet when
    // openStore returns.
    const store = createQuickPinsStore({ getItem: async () => serializeQuickPins(stored), setItem });
    const listener = jest.fn();
    store.subscribe(listener);
    return { store, setItem, listener };
  }

  // Nothing is loaded beforehand. The first toggle makes "ab" into "abc", the second works on that
  // result and leaves "bc", and both states are written in turn.
  test("two toggles made before the stored pins arrived both apply to them", async () => {
    const { store, setItem } = openStore(pins("ab"));
    const outcomes = await Promise.all([store.toggle(service("c")), store.toggle(service("a"))]);
    expect(outcomes).toEqual(["pinned", "unpinned"]);
    expect(store.get()).toEqual(pins("bc"));
    expect(setItem.mock.calls.map(([, text]) => parseQuickPins(text))).toEqual([pins("abc"), pins("bc")]);
  });

  test("what changes nothing neither tells anyone nor writes", async () => {
    const { store, setItem, listener } = openStore(pins("abcde"));
    await store.load();
    // Kept to be compared by identity below: an equal copy would fail the test too.
    const held = store.get();
    // Calls made while loading must not count against the silence expected below.
    listener.mockClear();
    await expect(store.toggle(service("f"))).resolves.toBe("full");
    await store.move("a", -1);
    await store.reconcile([...held].map(({ slug }) => service(slug)));
    expect(store.get()).toBe(held);
    expect(listener).not.toHaveBeenCalled();
    expect(setItem).not.toHaveBeenCalled();
  });

  // An empty list from the server drops the one pin. The write then rejects, yet the operation
  // resolves and the store stays empty.
  test("a change whose write fails holds in memory", async () => {
    const { store, setItem } = openStore(pins("a"));
    setItem.mockRejectedValueOnce(new Error("disk full"));
    await store.reconcile([]);
    expect(store.get()).toEqual([]);
  });
});
