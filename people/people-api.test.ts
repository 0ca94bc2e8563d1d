import { showRemainingToday } from "./contact-requests";
import { buildPeopleSearchQuery, createPeopleApi } from "./people-api";

import { apiAnswering } from "@/shell/api/fake-api";

test.each([
  [{}, ""],
  [{ q: "  ", page: 1, pageSize: 20 }, "?pageSize=20"],
  [{ q: " Anna & Co ", page: 2, pageSize: 20 }, "?q=Anna+%26+Co&page=2&pageSize=20"],
])("the search %p asks %p", (search, query) => {
  expect(buildPeopleSearchQuery(search)).toBe(query);
});

test("an answer that doesn't tell the day's limit closes no form", async () => {
  const { remainingToday } = await createPeopleApi(apiAnswering({ incoming: [], outgoing: [] })).requests();
  expect(remainingToday).toBeGreaterThan(0);
  expect(showRemainingToday(remainingToday)).toBe(false);
});
