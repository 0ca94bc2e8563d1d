import type { MediaCategory } from "../media-api";
import { filterBooks, mediaSections, rootSlugOf, styleChips } from "./library-sections";

const category = (title: string, kind: "root" | "style", trackCount = 1): MediaCategory => ({
  ...{ id: title, slug: title.trim(), title, kind, position: 0, trackCount },
});
const book = (title: string, author: string | null, reader: string | null) => ({
  ...{ id: title, slug: title, title, author, reader, coverUrl: null, chapterCount: 1 },
});

test("the sections: everything, those of the catalogue, and the books if there are any", () => {
  expect(mediaSections([], false)).toEqual([{ key: "all", label: "Всё", count: null }]);
  const sections = mediaSections([category("Лекции", "root", 0), category("Утро", "style")], true);
  expect(sections.slice(1)).toEqual([
    { key: "root:Лекции", label: "Лекции", count: null },
    { key: "audiobooks", label: "Аудиокниги", count: null },
  ]);
  expect(sections.map(({ key }) => rootSlugOf(key))).toEqual([null, "Лекции", null]);
});

test("a style is offered if it has pieces and isn't called like a section", () => {
  const categories = [
    category("Утро", "style"),
    category(" ЛЕКЦИИ ", "style"),
    category("Пусто", "style", 0),
    category("Лекции", "root"),
  ];
  expect(styleChips(categories).map(({ title }) => title)).toEqual(["Утро"]);
});

test.each([
  [" ", ["Дорога домой", "Сказки"]],
  ["дорога  ДОМОЙ ", ["Дорога домой"]],
  ["ветров", ["Дорога домой"]],
  ["белова", ["Сказки"]],
  ["null", []],
])("%j finds the books %j", (query, titles) => {
  const books = [book("Дорога домой", "Ветров", null), book("Сказки", null, "Надежда Белова")];
  expect(filterBooks(books, query).map(({ title }) => title)).toEqual(titles);
});
