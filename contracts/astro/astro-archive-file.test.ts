/*
 * Pins how archives are read, written and compared for duplicates. The table cases hand a text to
 * answerTo, which turns the outcome into one string: "accepted" or the message of the error. The
 * messages are typed out again here and not imported, so a changed wording fails, and so does a
 * changed order of checks where two of them would object.
 */
import {
  astroArchiveRecordSignature,
  createAstroArchiveTransfer,
  markAstroArchiveDuplicates,
  parseAstroArchiveTransfer,
  serializeAstroArchiveTransfer,
} from "./astro-archive-file";

const INVALID = "Некорректный файл архива карт";
const TOO_MANY = "В одном файле поддерживается до 200 записей";

/**
 * Lacks timeAccuracy, gender and notes, so the defaults apply unless a case sets them. Reading
 * trims the outer spaces of the name but keeps the two inner ones; only the signature makes them
 * one.
 */
const record = {
  name: " Иван  Петров ",
  birthDate: "2024-02-29",
  birthTime: "09:30",
  place: { label: " Москва ", latitude: 55.7, longitude: 37.6 },
};
const file = (members: object) =>
  JSON.stringify({
    format: "talinkora-astro-archive",
    schemaVersion: 1,
    exportedAt: "2024-01-01",
    records: [],
    ...members,
  });

function answerTo(text: string): string {
  try {
    parseAstroArchiveTransfer(text);
    return "accepted";
  } catch (error) {
    return error instanceof Error ? error.message : "";
  }
}

test("records come back trimmed, filled in, and without what is unknown here", () => {
  const place = { ...record.place, planet: "Земля" };
  const { records } = parseAstroArchiveTransfer(
    file({ stranger: 1, records: [{ notes: " ", ...record, place, id: 7 }] }),
  );
  // Compared as text because that also pins the order of the members, which toEqual would ignore.
  expect(JSON.stringify(records)).toBe(
    '[{"name":"Иван  Петров","birthDate":"2024-02-29","birthTime":"09:30","timeAccuracy":"exact","gender":null,' +
      '"place":{"label":"Москва","latitude":55.7,"longitude":37.6},"notes":null}]',
  );
});

test("a written archive is the same, byte for byte, when it is read and written again", () => {
  const text = serializeAstroArchiveTransfer(createAstroArchiveTransfer([record, record]));
  expect(serializeAstroArchiveTransfer(parseAstroArchiveTransfer(text))).toBe(text);
});

// Several cases are wrong twice to show which check comes first: format before version, version
// before exportedAt, the count before the records themselves. The long fraction makes a text of 41
// characters, one more than isDateText takes.
test.each([
  ["{", "Не удалось прочитать JSON-файл архива"],
  [" ".repeat(2 * 1024 * 1024 + 1), "Файл архива превышает 2 МБ"],
  [file({ format: "x", schemaVersion: 2 }), INVALID],
  [file({ schemaVersion: 2, exportedAt: 5 }), "Версия файла архива не поддерживается"],
  [file({ records: {} }), INVALID],
  [file({ records: Array.from({ length: 200 }, () => record) }), "accepted"],
  [file({ records: Array.from({ length: 201 }, () => null) }), TOO_MANY],
  [file({ exportedAt: "2024-01-01T10:00:00+03:00" }), "accepted"],
  [file({ exportedAt: `2024-01-01T10:00:00.${"0".repeat(20)}Z` }), INVALID],
  [file({ exportedAt: "2024-13-01" }), INVALID],
])("file %#", (text, answer) => {
  expect(answerTo(text)).toBe(answer);
});

// A missing timeAccuracy counts as "exact", so a null birthTime alone is refused and needs
// "unknown" beside it. The padded name has 121 characters and is refused although trimming would
// leave 119.
test.each([
  [{ birthTime: "9:30" }, false],
  [{ birthTime: "24:00" }, false],
  [{ birthTime: null }, false],
  [{ timeAccuracy: "unknown" }, false],
  [{ timeAccuracy: "unknown", birthTime: null }, true],
  [{ birthDate: "2023-02-29" }, false],
  [{ birthDate: "2024-13-01" }, false],
  [{ name: `  ${"x".repeat(119)}` }, false],
  [{ name: "\u00a0" }, false],
  [{ gender: "other" }, false],
  [{ notes: "x".repeat(4001) }, false],
  [{ place: { label: "x", latitude: 90, longitude: -180 } }, true],
  [{ place: { label: "x", latitude: 90.0001, longitude: 0 } }, false],
])("record with %j: %s", (members, isAccepted) => {
  expect(answerTo(file({ records: [{ ...record, ...members }] }))).toBe(isAccepted ? "accepted" : INVALID);
});

// Empty names are invalid too, so the other message would appear if the records were read before
// they were counted.
test("too many records are named before anything else is looked at", () => {
  expect(() =>
    createAstroArchiveTransfer(Array.from({ length: 201 }, () => ({ ...record, name: "" }))),
  ).toThrow(TOO_MANY);
});

test("the same person is known again, however the name and the notes were typed", () => {
  expect(astroArchiveRecordSignature({ ...record, notes: "a\r\nb" })).toBe(
    '["иван петров","2024-02-29","09:30","exact",null,55.7,37.6,"a\\nb"]',
  );
  const other = { ...record, name: "Ёлкин" };
  // The second "Ёлкин" repeats an incoming record, not an existing one. "Елкин" stays a different
  // person, as the signature does not fold ё into е.
  expect(
    markAstroArchiveDuplicates(
      [{ ...record, name: "иван петров", gender: null }, other, other, { ...other, name: "Елкин" }],
      [record],
    ),
  ).toEqual([true, false, true, false]);
});
