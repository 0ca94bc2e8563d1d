import { personFacts, personLine, personStep, type PersonStep } from "./person-card";

type Known = Parameters<typeof personFacts>[0];

const nothing: Known = {
  ashram: null,
  format: "any",
  spiritualStage: null,
  isVerifiedDevotee: false,
  languages: [],
};

test("only what is known makes a row", () => {
  const rows = (part: Partial<Known>) =>
    personFacts({ ...nothing, ...part }).map(({ label, value }) => `${label}: ${value}`);
  expect(rows({})).toEqual([]);
  expect(rows({ isVerifiedDevotee: true, spiritualStage: "devotee" })).toEqual([]);
  expect(rows({ spiritualStage: "devotee" })).toEqual(["Этап: Вайшнав"]);
  expect(
    rows({
      ashram: "grihastha",
      format: "online",
      isVerifiedDevotee: true,
      spiritualStage: "yogi",
      languages: ["Русский", "Хинди"],
    }),
  ).toEqual(["Ашрам: Грихастха", "Формат: Онлайн", "Этап: В традиции", "Языки: Русский, Хинди"]);
});

test("an empty headline hides the status line, a missing one lets it show", () => {
  expect(personLine({ headline: "", statusLine: "В пути" })).toBe("");
  expect(personLine({ headline: null, statusLine: "В пути" })).toBe("В пути");
});

const contacts = { messengers: { telegram: "@ivan" } };
const known = { own: false, checking: false, contacts: null, request: null };

test.each<[string, Partial<Parameters<typeof personStep>[0]>, PersonStep]>([
  ["one's own card", { own: true, checking: true, contacts }, { kind: "own" }],
  ["requests on their way", { checking: true, contacts }, { kind: "checking" }],
  ["open contacts", { contacts }, { kind: "write", contacts }],
  ["an accepted request", { request: { status: "accepted", contacts } }, { kind: "write", contacts }],
  ["an accepted one without contacts", { request: { status: "accepted", contacts: null } }, { kind: "ask" }],
  ["a pending one", { request: { status: "pending", contacts: null } }, { kind: "waiting" }],
  ["a declined one", { request: { status: "declined", contacts: null } }, { kind: "ask" }],
  ["none", {}, { kind: "ask" }],
])("%s", (_name, part, step) => {
  expect(personStep({ ...known, ...part })).toEqual(step);
});
