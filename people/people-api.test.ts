import { buildPeopleSearchQuery } from "./people-api";

test.each([
  [{}, ""],
  [{ q: "  ", page: 1, pageSize: 20 }, "?pageSize=20"],
  [{ q: " Anna & Co ", page: 2, pageSize: 20 }, "?q=Anna+%26+Co&page=2&pageSize=20"],
])("the search %p asks %p", (search, query) => {
  expect(buildPeopleSearchQuery(search)).toBe(query);
});
