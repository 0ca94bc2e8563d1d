/*
 * Pins the query that each collection sends, in the order in which they are listed, and the way a
 * route parameter finds its collection.
 */
import { recommendationsQuery } from "../union-api";
import { collectionByKey, UNION_COLLECTIONS } from "./collections";

test("each collection asks the portal for its one filter", () => {
  expect(UNION_COLLECTIONS.map(({ key, filters }) => `${key} ${recommendationsQuery(filters)}`)).toEqual([
    "near ?radiusKm=50",
    "new ?sort=new",
    "match ?minScore=70",
    "verified ?verifiedOnly=true",
    "photo ?photoVerifiedOnly=true",
    "family ?intentions=family",
    "service ?intentions=service",
    "friendship ?intentions=friendship",
    "business ?intentions=business",
  ]);
});

// Of an array the first entry counts, and case matters. The null for an unknown key turns into
// undefined through `?.`.
test.each([
  ["match", "Высокая совместимость"],
  [["family", "near"], "Создание семьи"],
  ["Near", undefined],
  ["", undefined],
  [[], undefined],
  [undefined, undefined],
])("the route's %j names %s", (param, title) => expect(collectionByKey(param)?.title).toBe(title));
