/*
 * Checks which step an opened invitation leads to and how its seats and call are worded. The
 * invitations are cut down to the two fields that the decision reads.
 */
import { conferenceCallLine, conferenceScreenStep, conferenceSeatsLine } from "./conference-rules";

const open = { denial: "", alreadyMember: false };
const full = { ...open, denial: "Мест нет" };

// Rows where two conditions meet show which one wins: an error goes before a denial, and a denial
// before the sign-in. The last row has an empty error, which counts as none.
test.each([
  [{ signedIn: true, invite: full, error: "Нет связи" }, "Конференция не открылась", "Нет связи"],
  [{ signedIn: true, invite: null, error: null }, "loading", undefined],
  [{ signedIn: true, invite: full, error: null }, "Войти не получится", "Мест нет"],
  [{ signedIn: false, invite: full, error: null }, "Войти не получится", "Мест нет"],
  [{ signedIn: true, invite: open, error: null }, "enter", "Входим в конференцию…"],
  [
    { signedIn: true, invite: { ...open, alreadyMember: true }, error: null },
    "enter",
    "Возвращаем вас в конференцию…",
  ],
  [{ signedIn: false, invite: open, error: "" }, "sign-in", "Войти и присоединиться"],
])("%j opens as %s: %s", (opening, kindOrTitle, text) => {
  const step = conferenceScreenStep(opening);
  // Relies on the step's wording being its last field, be it `text`, `note` or `action`. A loading
  // step has only its kind, so its row leaves the text undefined and skips that check.
  const [shownText] = Object.values(step).slice(-1);
  expect(step.kind === "denied" ? step.title : step.kind).toBe(kindOrTitle);
  if (text !== undefined) expect(shownText).toBe(text);
});

// The last row has more seats taken than there are, and must read as full and not as a negative
// number.
test.each([
  [1, 4, "Занято 1 из 4 — свободно ещё 3 места"],
  [3, 4, "Занято 3 из 4 — свободно ещё 1 место"],
  [1, 12, "Занято 1 из 12 — свободно ещё 11 мест"],
  [1, 22, "Занято 1 из 22 — свободно ещё 21 место"],
  [4, 4, "Мест нет: заняты все 4"],
  [5, 4, "Мест нет: заняты все 4"],
])("%i of %i: %s", (seatsTaken, maxParticipants, line) => {
  expect(conferenceSeatsLine({ seatsTaken, maxParticipants })).toBe(line);
});

test("whoever comes first starts the call", () => {
  expect([true, false].map((callLive) => conferenceCallLine({ callLive }))).toEqual([
    "Разговор уже идёт",
    "Разговор ещё не начался — начнёте вы",
  ]);
});
