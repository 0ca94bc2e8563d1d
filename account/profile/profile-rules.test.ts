/*
 * Checks the editor's rules against one stored record: what an edit sends, which error comes
 * first, when the counter shows and which name is previewed. Each case lays a few edited fields
 * over the untouched form, so the other fields stay equal to the stored ones.
 */
import {
  buildProfileUpdate,
  displayNamePreview,
  findProfileError,
  hasProfileChanges,
  profileFormValues,
  shouldShowCounter,
  type StoredProfile,
} from "./profile-rules";

const record: StoredProfile = {
  name: "Анна Петрова",
  spiritualName: null,
  statusLine: "Читаю Гиту",
  about: null,
};
const form = profileFormValues(record);

test.each([
  [{}, {}],
  [{ name: " Анна Петрова ", spiritualName: "  ", statusLine: " Читаю \n\t Гиту ", about: "\n" }, {}],
  [{ about: " О себе " }, { about: "О себе" }],
  [{ statusLine: "" }, { statusLine: null }],
  [
    { name: "Аня", spiritualName: " Ананда ", statusLine: "В  пути" },
    { name: "Аня", spiritualName: "Ананда", statusLine: "В пути" },
  ],
])("editing %j sends %j", (edit, update) => {
  // Differences in outer spaces alone send nothing, while a stored text that was emptied is sent
  // as null.
  expect(buildProfileUpdate({ ...form, ...edit }, record)).toEqual(update);
  expect(hasProfileChanges({ ...form, ...edit }, record)).toBe(Object.keys(update).length > 0);
});

test("emptying a stored spiritual name clears it", () => {
  expect(buildProfileUpdate(form, { ...record, spiritualName: "Ананда" })).toEqual({ spiritualName: null });
});

// The 70 and 69 letters pass because the whitespace between them shrinks to one space: 70 + 1 + 69
// = 140. With both the name and the story wrong, only the name is reported.
test.each([
  [{}, null],
  [{ name: " " }, { field: "name", message: "Имя не может быть пустым" }],
  [
    { name: "", about: "я".repeat(2001) },
    { field: "name", message: "Имя не может быть пустым" },
  ],
  [{ spiritualName: "Ы" }, { field: "spiritualName", message: "Духовное имя не короче 2 букв" }],
  [{ statusLine: `${"я".repeat(70)}  \n ${"я".repeat(69)}` }, null],
  [{ statusLine: "я".repeat(141) }, { field: "statusLine", message: "Статус не длиннее 140 символов" }],
  [{ about: ` ${"я".repeat(2000)} ` }, null],
  [{ about: "я".repeat(2001) }, { field: "about", message: "Рассказ о себе не длиннее 2000 символов" }],
])("checks %#", (edit, error) => {
  expect(findProfileError({ ...form, ...edit })).toEqual(error);
});

test("the counter shows from the last quarter on", () => {
  // A quarter of 140 is 35. At 104 letters 36 are left and the counter hides; at 105 it shows, and
  // at 200 it still does with -60 left.
  expect([104, 105, 200].map((length) => shouldShowCounter("я".repeat(length), 140))).toEqual([
    false,
    true,
    true,
  ]);
});

test("the preview prefers the spiritual name", () => {
  expect(displayNamePreview({ ...form, spiritualName: " Ананда " })).toBe("Ананда");
  expect(displayNamePreview({ ...form, name: " Анна ", spiritualName: " " })).toBe("Анна");
});
