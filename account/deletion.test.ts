/*
 * Checks the sentence about a coming deletion, and that an unreadable answer still counts as asked
 * for.
 */
import { deletionSentence, isDeletionScheduled } from "./deletion";
import { createAccountDeletionApi } from "./deletion-api";

import { apiAnswering } from "@/shell/api/fake-api";

const read = (answer: object) => createAccountDeletionApi(apiAnswering(answer)).status();

test("the day is that of the phone's own time zone", () => {
  // Half past midnight: east of Greenwich this string still names 7 January.
  const deletionEligibleAt = new Date(2027, 0, 8, 0, 30).toISOString();
  expect(deletionSentence({ deletionEligibleAt })).toBe("Аккаунт будет удалён 8 января 2027 г.");
});

test.each([
  [{ pendingDeletionAt: null, deletionEligibleAt: null }, false],
  [{}, false],
  [{ pendingDeletionAt: "2027-01-01T00:00:00.000Z", deletionEligibleAt: null }, true],
  [{ pendingDeletionAt: "soon", deletionEligibleAt: "later" }, true],
])("%p: deletion asked for: %p", async (answer, scheduled) => {
  const status = await read(answer);
  expect(isDeletionScheduled(status)).toBe(scheduled);
  // Even for "later": an unreadable day has to be gone before the sentence sees it, or it would be
  // formatted.
  expect(deletionSentence(status)).toBe("Аккаунт будет удалён.");
});
