/*
 * Builds the posts that a full seed puts into the blog, together with their pictures and one video
 * clip. Each post is a call of a small helper that lays the given fields over a set of defaults
 * and turns an age in hours into a creation time. The blog area takes the finished list as its
 * starting state and uses the same defaults for posts that members write.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";

import type { BlogImage, BlogPost } from "@/blog/blog-api";

import { landscape } from "../media/pictures";
import type { Files } from "../server/files";

/**
 * Holds what is true for every reader. The author's details, the repost count, the right to manage
 * and the reposted original are worked out anew for each viewer when the post is shown.
 */
export type StoredPost = Pick<
  BlogPost,
  "id" | "title" | "text" | "createdAt" | "editedAt" | "pinned" | "inFeed" | "images" | "media" | "link"
> & {
  authorId: string;
  /** The first post, for a repost. */
  sourceId: string | null;
};

const HOUR_MS = 60 * 60 * 1000;

/**
 * Contains both single line breaks, from the join, and a blank line inside the third part.
 */
const LONG_TEXT = [
  "Встали до рассвета, чтобы успеть к первой электричке. В рюкзаке хлеб, яблоки и термос с травяным чаем.",
  "К полудню дошли до старого сада. Его посадили ещё наши бабушки, и он до сих пор цветёт.",
  "Мы подвязали ветки, собрали сухую листву и посадили три новых саженца.\n\nА вечером пели у костра. Так тихо, что слышно было, как течёт река за лесом — и как трещат дрова, и как кто-то далеко зовёт домой корову.",
  "Спасибо всем, кто пришёл. Следующая встреча — через две недели, приходите с детьми!",
].join("\n");

/** The newest first, behind the pinned ones. */
export function seedPosts(files: Files, more: number): StoredPost[] {
  // The name serves as the image's id and also forms its file key, so one name should stand for
  // one size and one picture.
  const image = (name: string, width: number, height: number): BlogImage => {
    const key = files.seed(`blog-${name}.png`, "image/png", () => landscape(name, width, height));
    return { id: name, url: files.url(key), width, height };
  };
  const clip = files.seed("blog-sea.mp4", "video/mp4", () =>
    readFileSync(join(__dirname, "../media/filmed/sea.mp4")),
  );
  // Ten pictures in three shapes by turns: index 0 gives 900 by 600, index 1 gives 600 by 600, and
  // index 2 gives 900 by 900.
  const garden = Array.from({ length: 10 }, (_, index) =>
    image(`garden-${index + 1}`, index % 3 === 1 ? 600 : 900, index % 3 === 2 ? 900 : 600),
  );
  const posts = [
    post("rules", "nadezhda", 900, {
      title: "О чём пишем в блоге",
      text: "О добром, о своём и по-доброму.",
      pinned: true,
    }),
    post("feast", "maria", 400, {
      title: "Праздник урожая в Казани",
      text: "Ждём всех в субботу у старой мельницы. Приносите то, что выросло у вас: яблоки, тыквы, песни.",
      images: [image("feast", 1200, 600)],
      pinned: true,
    }),
    post("bread", "anna", 3, {
      title: "Хлеб на закваске",
      text: "Наконец получился таким, как у бабушки. Рецепт: мука, вода, соль и терпение.",
      images: [image("bread", 800, 1000)],
    }),
    post("walk", "ivan", 5, { title: "Как мы ездили в старый сад", text: LONG_TEXT, images: garden }),
    post("walk-repost", "member-4", 6, { sourceId: "walk", text: "Я тоже там была!" }),
    post("sunset", "maria", 8, { images: [image("sunset", 900, 1500)] }),
    post("question", "member-7", 11, {
      text: "Подскажите, где в Петербурге купить хорошую гречку?",
      editedAt: new Date(Date.now() - 10 * HOUR_MS).toISOString(),
    }),
    post("sea", "nadezhda", 14, {
      title: "Вечер на море",
      text: "Слушаю волны и вспоминаю вас.",
      media: [
        { kind: "video", url: files.url(clip), posterUrl: null, durationSec: 4, width: 640, height: 1136 },
      ],
    }),
    post("article", "alexandra", 20, {
      title:
        "Почему я больше не спорю в очередях, а улыбаюсь, и что из этого вышло за один очень длинный год",
      text: "Прочитала статью и решила попробовать. Теперь со мной здороваются.",
      link: { imageUrl: image("article", 1000, 500).url },
    }),
    post("two", "ivan", 26, {
      title: "Река весной и осенью",
      images: [image("spring", 1000, 700), image("autumn", 700, 1000)],
    }),
    post("hebrew", "yosef", 30, { title: "שלום לכולם", text: "Учу русский. Простите за ошибки!" }),
    post("markup", "olga", 34, {
      title: "<b>Важно</b> 🌸",
      text: "Здесь нет <i>разметки</i> — только слова & цветы.",
    }),
    post("private", "anna", 40, {
      title: "Для своих",
      text: "Этот пост стоит только на моей странице.",
      inFeed: false,
    }),
    post("bread-repost", "nadezhda", 44, { sourceId: "bread" }),
    ...Array.from({ length: 20 + more }, (_, index) => {
      // The first of these is day-1 by member-1, 51 hours old; authors repeat after member-9.
      // Pictures go to indexes 0, 3, 6, 9, 12 and so on. Index 12 takes the name day-0 again with
      // the same height of 600, because 12 is a multiple of 4, so a reused name never changes its
      // size.
      const number = index + 1;
      return post(`day-${number}`, `member-${1 + (index % 9)}`, 48 + 3 * number, {
        title: index % 2 === 0 ? `День ${number}` : null,
        text: index % 5 === 0 ? LONG_TEXT : "Сегодня было солнечно. Вышли гулять и встретили друзей.",
        images: index % 3 === 0 ? [image(`day-${index % 12}`, 900, 600 + 100 * (index % 4))] : [],
      });
    }),
  ];
  return posts;
}

/**
 * Leaves out the id, author and creation time, which each maker of a post must supply. Posts
 * without pictures share this one images array, so replace it in a post and never push to it.
 */
export const EMPTY_POST = {
  title: null,
  text: "",
  editedAt: null,
  pinned: false,
  inFeed: true,
  images: [],
  media: null,
  link: null,
  sourceId: null,
} satisfies Partial<StoredPost>;

/**
 * The given fields come last and so win over the defaults. Ages count back from the moment of
 * seeding, so a post made 3 hours old is that old after every new seed.
 */
function post(id: string, authorId: string, hoursAgo: number, fields: Partial<StoredPost>): StoredPost {
  return {
    id,
    authorId,
    createdAt: new Date(Date.now() - hoursAgo * HOUR_MS).toISOString(),
    ...EMPTY_POST,
    ...fields,
  };
}
