/*
 * Checks that a readable token replaces the one held before, that other input leaves it alone, and
 * that taking it empties the store.
 */
import { createPendingConference } from "./pending-conference";

import { tripMemory } from "@/platform/trip-memory";

const A = "a".repeat(32);
/**
 * Eight times four characters make the 32 a token needs, with its hyphen and underscore.
 */
const B = "B_-4".repeat(8);

test.each<[unknown, string | null]>([
  [` ${B} `, B],
  [`/j/${B}`, B],
  [`https://talinkora.ru/j/${B}/?from=chat#top`, B],
  [`/x/${B}`, A],
  [`/j/${B}x`, A],
  ["", A],
  [undefined, A],
])("%j after another invitation", (input, held) => {
  const pending = createPendingConference(tripMemory);
  pending.remember(A);
  pending.remember(input);
  expect(pending.peek()).toBe(held);
  expect(pending.take()).toBe(held);
  expect(pending.take()).toBeNull();
});

test("an invitation survives the page that was left for the sign-in", () => {
  createPendingConference(tripMemory).remember(A);
  expect(createPendingConference(tripMemory).take()).toBe(A);
});
