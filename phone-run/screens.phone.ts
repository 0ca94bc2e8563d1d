import assert from "node:assert/strict";
import { after, before, test } from "node:test";

import { PhoneRun } from "./phone-test";
import { addressOf, everyRoute } from "./routes";

/**
 * Those that lead on at once: to a page of the site, to where the member has been, or to the room of a link. Those of
 * calls stay where there is one, as in `calls.phone.ts`.
 */
const LEADING_ON = new Set([
  ...["auth", "login", "onboarding", "call/[id]", "group-call/[id]", "j/[token]", "union/index"],
  ...["portal/index", "work/boards/[id]", "work/spaces/[id]", "work/tasks/[id]"],
]);

let run: PhoneRun;
before(async () => {
  run = await PhoneRun.start("anna");
});
after(() => run.end());

test("the app opens", () => run.try(() => run.phone.open()));

for (const name of everyRoute()) {
  test(`the screen ${name} opens`, () =>
    run.try(async () => {
      await run.phone.follow(addressOf(name));
      assert.notEqual(run.phone.texts.length, 0, "it shows nothing");
      const expected = name.startsWith("(tabs)/") ? "(tabs)" : name;
      if (!LEADING_ON.has(name)) assert.equal(run.phone.route, expected);
    }));
}
