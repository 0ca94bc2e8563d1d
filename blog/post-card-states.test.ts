/*
 * Follows one card through a repost, a second press and a copy that fails, and checks that another
 * card stays fresh.
 */
import { createPostCardStates, runCardAction } from "./post-card-states";

const describe = (error: unknown) => String(error);

test("a finished repost is told until another action begins, and outlives its card", async () => {
  const cards = createPostCardStates();
  let reposts = 0;
  // Replaced by the promise's own `resolve`, so the test decides when the repost ends.
  let end = () => undefined as void;
  const repost = () => {
    reposts += 1;
    return new Promise<void>((resolve) => (end = resolve));
  };
  const done = runCardAction(cards.of("bread"), "repost", repost, describe);
  // Returns at once: `running` was set before the first call had anything to wait for.
  await runCardAction(cards.of("bread"), "repost", repost, describe);
  expect(reposts).toBe(1);
  end();
  await done;
  // Asking `of` again gives the same store, which is how the state outlives a card.
  expect(cards.of("bread").get()).toMatchObject({ running: null, finished: "repost" });
  expect(cards.of("walk").get()).toMatchObject({ finished: null });

  const copy = runCardAction(
    cards.of("bread"),
    "copy",
    () => Promise.reject("Буфер обмена недоступен."),
    describe,
  );
  expect(cards.of("bread").get()).toMatchObject({ running: "copy", finished: null });
  await copy;
  expect(cards.of("bread").get()).toMatchObject({ finished: null, error: "Буфер обмена недоступен." });
});
