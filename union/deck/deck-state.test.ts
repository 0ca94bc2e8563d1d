/*
 * Plays lists of actions through the deck reducer and compares a short text of what the deck then
 * shows. The same state is also read against other candidate lists, since the deck keeps ids and a
 * place rather than the cards themselves. The last tests cover the result messages and the
 * geometry of the burst.
 */
import { candidates } from "../fake-candidates";
import {
  burstRays,
  deckReducer,
  deckView,
  initialDeckState,
  swipeResultMessage,
  type DeckAction,
  type DeckState,
} from "./deck-state";

const FIVE = candidates("a", "b", "c", "d", "e");
const decide = (userId: string): DeckAction => ({ type: "decide", userId });
const browse = (delta: number): DeckAction => ({ type: "browse", delta });
const undo = (userId: string): DeckAction => ({ type: "undo", userId });

/**
 * Each action gets the state the one before it returned, while the candidates stay the same
 * throughout.
 */
const play = (state: DeckState, actions: DeckAction[], items = FIVE) =>
  actions.reduce((latest, action) => deckReducer(items, latest, action), state);
/**
 * Sums a view up as "c 2/4": the shown id, its place counted from one, and how many are left.
 */
const shown = (state: DeckState, items = FIVE) => {
  const { current, position, visible } = deckView(items, state);
  return `${current?.user.id ?? "none"} ${position}/${visible.length}`;
};

// An index outside the list is clamped to its nearest end, so 7 gives the fifth card and -3 the
// first.
test.each([
  [7, "e 5/5"],
  [-3, "a 1/5"],
  [3, "d 4/5"],
])("a deck opened at %i starts with a card that exists", (index, expected) => {
  expect(shown(initialDeckState(FIVE, index))).toBe(expected);
});

// In the undo row, deciding "b" shows "c" at cursor 1, browsing by 2 reaches "e", and undo goes
// back to "b" at its old second place. In the row where another card stays, "c" is at cursor 2
// when "b" before it leaves, so the cursor drops to 1 and still points at "c".
test.each<[string, number, DeckAction[], string]>([
  ["the next card takes the place of a decided one", 1, [decide("b")], "c 2/4"],
  ["the one before it follows the last card", 4, [decide("e")], "d 4/4"],
  ["another card shown by then stays", 1, [browse(1), decide("b")], "c 2/4"],
  ["so it does when a later one is decided", 1, [browse(-1), decide("b")], "a 1/4"],
  ["an undone card comes back to its place", 1, [decide("b"), browse(2), undo("b")], "b 2/5"],
  ["only the one named comes back", 0, [decide("a"), decide("b"), undo("a")], "a 1/4"],
  ["there is nothing before the first card", 0, [browse(-1)], "a 1/5"],
  ["nor after the last one", 4, [browse(1)], "e 5/5"],
  ["nobody decided, nobody comes back", 2, [undo("a")], "c 3/5"],
  ["a card decides once", 0, [decide("a"), decide("a")], "b 1/4"],
  ["a new round brings back all", 3, [decide("d"), decide("e"), { type: "reset" }], "a 1/5"],
])("%s", (_name, start, actions, expected) => {
  expect(shown(play(initialDeckState(FIVE, start), actions))).toBe(expected);
});

test("an empty deck shows the first card of the page that comes", () => {
  const one = candidates("a");
  const state = play(initialDeckState(one), [decide("a")], one);
  expect(deckView(one, state)).toMatchObject({
    current: null,
    next: null,
    position: 0,
    canBrowseBack: false,
    canBrowseForward: false,
  });
  // With no card left, the state holds cursor 0 and no shown id. Read against the longer list, "a"
  // is still decided, so place 0 now belongs to "b".
  expect(shown(state, FIVE)).toBe("b 1/4");
});

test("whoever was blocked leaves without moving the shown card", () => {
  const state = initialDeckState(FIVE, 2);
  expect(shown(state, candidates("b", "c", "d", "e"))).toBe("c 2/4");
  // The shown "c" itself is gone here, so the kept cursor 2 decides and lands on "d". In the next
  // line that cursor is clamped to the only card left.
  expect(shown(state, candidates("a", "b", "d", "e"))).toBe("d 3/4");
  expect(shown(state, candidates("a"))).toBe("a 1/1");
});

test("a saved decision is told of, but for a pass", () => {
  expect(swipeResultMessage("pass", true)).toBeNull();
  expect(swipeResultMessage("like", false)).toBe("Запрос отправлен");
  expect(swipeResultMessage("superlike", false)).toBe("Суперлайк отправлен");
  expect(swipeResultMessage("superlike", true)).toBe("Взаимно! Чат открыт");
});

test("a burst spreads its rays all around", () => {
  expect(burstRays(0, 130)).toEqual([]);
  expect(burstRays(14, 0)).toEqual([]);
  const rays = burstRays(14, 130);
  // Lengths run from 0.6 to 0.96 of the radius and repeat after seven rays. Ray 1 has 5 % 7 = 5,
  // so 130 * (0.6 + 0.3) = 117.
  expect(rays.map(({ dx, dy }) => Math.round(Math.hypot(dx, dy) * 10) / 10).slice(0, 8)).toEqual([
    78, 117, 101.4, 85.8, 124.8, 109.2, 93.6, 78,
  ]);
  // Ray 7 of 14 points half a turn away from ray 0, straight to the left, at the shortest length
  // of 78.
  expect(rays[7]?.dx).toBeCloseTo(-78);
  expect(rays.map(({ delayMs }) => delayMs).slice(0, 5)).toEqual([0, 50, 100, 150, 0]);
});
