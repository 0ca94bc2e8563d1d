/*
 * Fills the demo inboxes of three members from short tuples. Anna gets her own varied list
 * followed by thirty routine items, while Ivan and Maria get the routine ones alone. One helper
 * turns a tuple and its place in the list into an inbox item, and the place decides both its id
 * and its age. Since lists are written newest first, their order is what keeps the dates falling.
 */
import type { InboxItem } from "@/account/notifications/inbox-rules";

/**
 * The last two may be left out, but a mark needs a url before it, as the places are fixed.
 */
type Seed = [category: string, title: string, body: string | null, url?: string, mark?: string];

const HOUR_MS = 60 * 60 * 1000;

/** Newest first; the first ones are unread. */
const ANNAS: Seed[] = [
  ["chat", "Иван Петров", "Принёс книги, о которых говорили. Где встретимся?", "/chat/anna-ivan"],
  ["connections", "Новый запрос на переписку", "Незнакомый человек хочет вам написать", "/chat/requests"],
  ["work", "Афиша фестиваля", "Задача взята в работу", "/work?task=festival-poster", "in_progress"],
  ["work", "Сбор оборудования", "Колонки проверяют в зале", "/work?task=sound", "testing"],
  ["work", "Меню на воскресенье", "Посмотрите, всё ли учтено", "/work?task=menu", "review"],
  ["work", "Список волонтёров", "Готово — спасибо!", "/work?task=volunteers", "done"],
  ["work", "Смета", "Нужно поправить суммы за аренду", "/work?task=budget", "rework"],
  ["work", "Маршрут шествия", "Мария Орлова оставила комментарий", "/work?task=route", "comment"],
  ["work", "Транспорт из Казани", "Задачу изменили на чужой доске", "/work?task=transport", "foreign"],
  ["announcements", "Портал обновился", "Появились групповые звонки до четырёх человек", "/updates/news"],
  ["calls", "Пропущенный звонок", "Мария Орлова звонила вам вечером", "/chat/anna-maria"],
  ["transits", "Луна входит в Рохини", "Хорошее время для творчества и покоя", "/astro/chart"],
  ["notices", "Новый отклик на объявление", "«Отдам швейную машинку» — двое откликнулись", "/notices"],
  ["market", "Заказ собран", "Топлёное масло, 2 банки. Забрать можно до 20:00", "/market/orders"],
  ["motivation", "Мысль дня", "Терпение — это спокойствие в ожидании лучшего", "/motivation"],
  ["music", "Новый альбом киртанов", "Запись с летнего фестиваля, 12 дорожек", "/music"],
  ["support", "Поддержка ответила", "Обращение № 104: попробуйте войти ещё раз", "/support/ticket-104"],
  ["travel", "Попутчики до Вриндавана", "Нашлись двое на ваши даты", "/travel"],
  ["garden", "Пора поливать рассаду", "Томаты не любят сухую землю"],
  ["announcements", "Без подробностей", null],
  ["work", "Вас зовут в рабочую среду", "«Переводы книг», от Ивана Петрова", "/work/join/books-invitation"],
  ["connections", "Олег Новиков теперь на портале", "Поздоровайтесь первыми", "/people/oleg"],
  ["chat", "Вас добавили в беседу", "«Киртан по субботам»", "/chat/kirtan"],
];

/**
 * Repeated to lengthen Anna's inbox: thirty items go through these six rows five times, and the
 * index in the id keeps the copies apart.
 */
const ROUTINE: Seed[] = [
  ["motivation", "Мысль дня", "Доброе слово согревает три зимы", "/motivation"],
  ["notices", "Новое объявление рядом", "Сдаётся комната у метро «Сокол»", "/notices"],
  ["chat", "Надежда Белова", "Спасибо за рецепт, всё получилось!", "/chat/anna-nadezhda"],
  ["transits", "Экадаши завтра", "Пост до восхода послезавтра", "/astro/chart"],
  ["music", "Вам может понравиться", "Утренние бхаджаны, подборка на неделю", "/music"],
  ["market", "Цена снизилась", "Медный кувшин из вашего избранного", "/market"],
];

export function seedInbox(): Map<string, InboxItem[]> {
  // The remainder is in range while ROUTINE has a row; the fallback and the filter below are there
  // to satisfy the type of an indexed read.
  const older = Array.from({ length: 30 }, (_, index) => ROUTINE[index % ROUTINE.length] ?? ROUTINE[0]);
  const annas = [...ANNAS, ...older.filter((seed) => seed !== undefined)];
  // Anna's nine unread are the chat, the request and the seven work items with a mark, so a row
  // added above them pushes the last one into the read part. Maria has nothing unread.
  return new Map([
    ["anna", annas.map((seed, index) => item("anna", seed, index, index < 9))],
    ["ivan", ROUTINE.map((seed, index) => item("ivan", seed, index, index < 2))],
    ["maria", ROUTINE.map((seed, index) => item("maria", seed, index, false))],
  ]);
}

/** A few an hour at first, then a few a day. */
function item(userId: string, seed: Seed, index: number, unread: boolean): InboxItem {
  const [category, title, body, url, mark = null] = seed;
  // In hours: 0.3, 1.1 and so on to 4.3 for the sixth, then 5, 10, 15. Anna's 53rd and last is 235
  // hours old.
  const age = (index < 6 ? 0.3 + index * 0.8 : 5 + (index - 6) * 5) * HOUR_MS;
  const createdAt = new Date(Date.now() - age);
  // Read halfway between creation and now. For Anna's oldest that is about 4.9 days ago, within
  // the seven days for which the inbox still shows read items.
  const readAt = unread ? null : new Date(Date.now() - age / 2).toISOString();
  return {
    id: `inbox-${userId}-${index + 1}`,
    title,
    body,
    category,
    mark,
    ...(url === undefined ? {} : { url }),
    createdAt: createdAt.toISOString(),
    readAt,
  };
}
