/*
 * Makes the demo music library: a list of tracks and four audiobooks, in the stored shape the two
 * types give. Tracks are filled in from numbers drawn for their index, and the first five are then
 * partly overwritten by hand-written cases such as a missing artist, a very long title or a
 * withdrawn recording. Books are written out by hand, with their chapters counted up by a small
 * helper. Both functions build new objects at each call and keep nothing between calls.
 */
import { numbersFrom, pick } from "../../media/pictures";

export type StoredTrack = {
  id: string;
  title: string;
  artist: string | null;
  album: string | null;
  durationSeconds: number;
  /** Slugs of its section and its style. */
  root: string;
  style: string | null;
  addedAt: number;
  plays: number;
  /** Still listed, but its sound is gone. */
  withdrawn?: boolean;
};

export type StoredBook = {
  id: string;
  slug: string;
  title: string;
  author: string | null;
  reader: string | null;
  description: string | null;
  chapters: { id: string; title: string; durationSeconds: number }[];
};

/**
 * Slug first, then the name. Tracks draw only from the first three, so "children" stays a section
 * with no seeded tracks; a new row put before it would change that.
 */
export const ROOTS = [
  ["kirtan", "Киртаны и бхаджаны"],
  ["lectures", "Лекции"],
  ["instrumental", "Без слов"],
  ["children", "Детям"],
] as const;

/**
 * Only the first four are given to tracks, which leaves "archive" empty.
 */
export const STYLES = [
  ["morning", "Утро"],
  ["evening", "Вечер"],
  ["festival", "Праздники"],
  ["folk", "Народное"],
  ["archive", "Из архива 1970-х"],
] as const;

const FIRST = ["Утренний", "Тихий", "Большой", "Речной", "Летний", "Ночной", "Праздничный", "Старинный"];
const SECOND = ["киртан", "бхаджан", "напев", "гимн", "вальс", "разговор", "марш", "отголосок"];
const ARTISTS = ["Ансамбль «Лотос»", "Иван Петров", "Хор Казанской общины", "Анна Мадхави"];

/** Short ones, so that a piece can be heard to its end. */
export function seedTracks(extra: number): StoredTrack[] {
  // Laid over the drawn tracks by position. A field left out keeps its drawn value, while an
  // explicit null or 0 replaces it: the third track really has no artist and lasts 0 seconds.
  const odd: Partial<StoredTrack>[] = [
    { title: "Арати на закате", artist: "Ансамбль «Лотос»", album: "Вечера у реки", plays: 1000 },
    {
      title:
        "Полная запись вечерней программы летнего фестиваля в парке с вступительным словом и двумя песнями на бис",
      artist: "Сводный хор общин Москвы, Казани, Санкт-Петербурга и Петропавловска-Камчатского",
    },
    { title: "Без подписи", artist: null, album: null, durationSeconds: 0 },
    { title: "Запись, которую сняли", withdrawn: true },
    { title: "Яблоневый сад", artist: "Мария Орлова", album: null },
  ];
  const count = 75 + extra;
  return Array.from({ length: count }, (_, index) => {
    // Fields take their numbers in the order they stand, so moving one shifts the draws after it.
    // A style uses one number when null and two otherwise. With numbers from 0 up to 1, lengths
    // run from 20 to 59 seconds and plays stop at 499, below the 1000 of the first track.
    const next = numbersFrom(`track ${index}`);
    return {
      id: `track-${index + 1}`,
      title: `${pick(FIRST, next())} ${pick(SECOND, next())} ${index + 1}`,
      artist: pick(ARTISTS, next()),
      album: next() < 0.5 ? "Вечера у реки" : null,
      durationSeconds: 20 + Math.floor(next() * 40),
      root: pick(ROOTS.slice(0, 3), next())[0],
      style: next() < 0.2 ? null : pick(STYLES.slice(0, 4), next())[0],
      addedAt: Date.now() - index * 60 * 60 * 1000,
      plays: Math.floor(next() * 500),
      ...odd[index],
    };
  });
}

export function seedBooks(): StoredBook[] {
  // Ids count from 1 and titles match them, but secondsOf gets the index from 0.
  const chapters = (book: string, count: number, secondsOf: (index: number) => number) =>
    Array.from({ length: count }, (_, index) => ({
      id: `${book}-${index + 1}`,
      title: `Глава ${index + 1}`,
      durationSeconds: secondsOf(index),
    }));
  // Lengths grow by 7 seconds, from 1200 to 1613. The first chapter is split off to get a long
  // title while keeping its id, road-1; the preface goes before it as road-0, making 61 chapters.
  const [first, ...rest] = chapters("road", 60, (index) => 20 * 60 + index * 7);
  return [
    {
      id: "book-road",
      slug: "road-home",
      title: "Дорога домой",
      author: "Николай Ветров",
      reader: "Надежда Белова",
      description:
        "Двадцать часов пути от северного моря до южных храмов: люди, привалы и разговоры, которые меняют жизнь.",
      chapters: [
        { id: "road-0", title: "Предисловие, которое длится полтора часа", durationSeconds: 90 * 60 },
        ...(first ? [{ ...first, title: "О том, как всё началось, и почему никто не поверил" }] : []),
        ...rest,
      ],
    },
    {
      id: "book-tales",
      slug: "сказки у очага",
      title: "Сказки у очага",
      author: null,
      reader: "Анна Мадхави",
      description: null,
      chapters: chapters("tales", 3, (index) => 25 + index * 5),
    },
    {
      id: "book-names",
      slug: "names",
      title: "Подробное толкование тысячи имён с примечаниями составителя и указателем мест",
      author: "Собрание учёных трудов под общей редакцией Александры Преображенской",
      reader: null,
      description: null,
      chapters: chapters("names", 1, () => 40),
    },
    {
      id: "book-soon",
      slug: "soon",
      title: "Ещё не прочитана",
      author: "Иван Петров",
      reader: null,
      description: null,
      chapters: [],
    },
  ];
}
