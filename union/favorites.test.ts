/*
 * Drives the stars through failed, late and overlapping answers. setUp plays the portal with
 * promises that stay open until a test settles them by index, counted in the order in which they
 * were asked. A test thus chooses which request ends first and looks at the shown stars in
 * between.
 */
import { createFavorites } from "./favorites";

type Call = { what: string; resolve: (answer?: unknown) => void; reject: () => void };

/** The stars over a portal whose answers the test gives, by what was asked. */
function setUp() {
  const calls: Call[] = [];
  const ask = (what: string) =>
    new Promise<never>((resolve, reject) =>
      calls.push({
        what,
        resolve: (answer) => resolve(answer as never),
        reject: () => reject(new Error("offline")),
      }),
    );
  const favorites = createFavorites({
    favorites: () => ask("load"),
    setFavorite: (userId, on) => ask(`${userId} ${on ? "on" : "off"}`),
  });
  // One turn of the event loop lets the promise chains inside the favorites run on before a test
  // looks at them.
  const settle = () => new Promise<void>((resolve) => setImmediate(resolve));
  return {
    favorites,
    asked: () => calls.map(({ what }) => what),
    async answer(index: number, userIds?: string[]) {
      // Without ids it resolves with undefined, as for a saved star.
      calls[index]?.resolve(userIds && { userIds });
      await settle();
    },
    async fail(index: number) {
      calls[index]?.reject();
      await settle();
    },
    toggle(userId: string) {
      const ended = favorites.toggle(userId).then(
        () => "saved",
        () => "failed",
      );
      // Wrapped in an object, because a bare promise returned from `then` would be waited for
      // until the portal has answered.
      return settle().then(() => ({ ended }));
    },
  };
}

test("a failed load keeps the stars, and an overtaken one changes nothing", async () => {
  const { favorites, answer, fail } = setUp();
  void favorites.load();
  await answer(0, ["vera"]);
  void favorites.load();
  await fail(1);
  expect(favorites.get()).toEqual(["vera"]);

  void favorites.load();
  void favorites.load();
  // Call 3, the newer load, answers first, so the empty list of call 2 comes too late to count.
  await answer(3, ["vera", "yan"]);
  await answer(2, []);
  expect(favorites.get()).toEqual(["vera", "yan"]);
});

test("a star that failed goes back to what it was, whatever was loaded meanwhile", async () => {
  const { favorites, answer, fail, toggle } = setUp();
  const { ended } = await toggle("vera");
  expect(favorites.get()).toEqual(["vera"]);
  void favorites.load();
  // Another phone of the member's has starred her.
  await answer(1, ["vera", "yan"]);
  await fail(0);
  expect(await ended).toBe("failed");
  expect(favorites.get()).toEqual(["vera", "yan"]);
});

test.each([
  { first: "answer", second: "answer", stars: [] },
  { first: "answer", second: "fail", stars: ["vera"] },
  { first: "fail", second: "answer", stars: [] },
  { first: "fail", second: "fail", stars: [] },
] as const)(
  "of two quick taps the second arrives last: $first, then $second",
  async ({ first, second, stars }) => {
    const portal = setUp();
    await portal.toggle("vera");
    await portal.toggle("vera");
    expect(portal.favorites.get()).toEqual([]);
    // The second tap shows at once, but is sent when the first has ended, saved or failed.
    expect(portal.asked()).toEqual(["vera on"]);
    await portal[first](0);
    expect(portal.asked()).toEqual(["vera on", "vera off"]);
    expect(portal.favorites.get()).toEqual([]);
    await portal[second](1);
    expect(portal.favorites.get()).toEqual(stars);
  },
);

test("a list asked for before the star was saved doesn't take it away", async () => {
  const { favorites, answer, toggle } = setUp();
  void favorites.load();
  await toggle("vera");
  // Call 1 saves the star. The list of call 0 was asked for earlier and lacks her, yet she stays,
  // behind yan.
  await answer(1);
  await answer(0, ["yan"]);
  expect(favorites.get()).toEqual(["yan", "vera"]);
});
