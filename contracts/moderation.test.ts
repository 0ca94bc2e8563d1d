/*
 * Checks the review address of each service and the submissions that get none.
 */
import { submissionReviewUrl } from "./moderation";

// "constructor" is a property that plain objects inherit, so the service has to be checked against
// the list before the lookup in the table.
test.each([
  ["blog", "a/b", "/blog/review?post=a%2Fb&revision=2"],
  ["library", "a/b", "/admin/library/submissions/a%2Fb?revision=2"],
  ["notices", "a b", "/admin/notices/submissions/a%20b?revision=2"],
  ["music", "a&b", "/admin/music?review=a%26b&revision=2"],
  ["motivation", "ab", "/admin/motivation/queue?review=ab&revision=2"],
  ["pothika", "\uD800", "/admin/pothika/submissions/%EF%BF%BD?revision=2"],
  ["pothika", "..", undefined],
  ["market", "ab", undefined],
  ["constructor", "ab", undefined],
])("the submission %s %j is reviewed at %s", (service, materialId, path) => {
  expect(submissionReviewUrl({ service, materialId, revision: 2 })).toBe(path);
});
