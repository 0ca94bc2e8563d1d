/*
 * Defines how spaces, boards, columns and tasks are stored, and builds the set to start with. They
 * are nested arrays with no link back to the parent, so code that needs the space of a board or
 * task has to come down from the space. Membership is nothing but an entry in the `roles` of a
 * space. Seeding again creates new objects, so changes made to an earlier set are not carried
 * over.
 */
import type { WorkBoardSummary, WorkTask } from "@/services/work/work-api";

/**
 * The description is declared again so that it has to be present, with null standing for no text.
 */
export type StoredTask = Omit<WorkTask, "description"> & { id: string; description: string | null };
/**
 * `isDone` marks a column whose tasks no longer count as open; leaving it out means the same as
 * false.
 */
export type StoredColumn = { id: string; name: string; tasks: StoredTask[]; isDone?: boolean };
export type StoredBoard = Pick<WorkBoardSummary, "id" | "name"> & { columns: StoredColumn[] };
/**
 * `roles` maps a member's id to the title shown for them, and having a key there is what grants
 * access. Without an `invitation` a space cannot be joined by link.
 */
export type StoredSpace = {
  id: string;
  name: string;
  description: string | null;
  /** What each member is here. */
  roles: Map<string, string>;
  boards: StoredBoard[];
  /** The token of the link that lets others in. */
  invitation?: string;
};

/**
 * Board and task ids must be unique across all spaces, not just within their own: the routes
 * search everything a member can reach by id alone and take the first match.
 */
export function seedSpaces(): StoredSpace[] {
  // The spaces differ on purpose of access: «Сад Туласи» has neither boards nor an invitation, and
  // «Переводы книг» does not list "anna", who can enter it only with its token.
  return [
    {
      id: "festival",
      name: "Летний фестиваль",
      description: "Готовимся к 12 июля. Вопросы — Анне, по технике — Ивану.",
      roles: new Map([
        ["anna", "Ведущая"],
        ["ivan", "Участник"],
      ]),
      invitation: "festival-invitation",
      boards: [
        { id: "festival-board", name: "Подготовка", columns: festivalColumns() },
        { id: "festival-kitchen", name: "Кухня", columns: kitchenColumns() },
        { id: "festival-results", name: "Итоги", columns: [] },
      ],
    },
    {
      id: "ganga-work",
      name: "Культурный центр ведического наследия и традиционной музыки «Берега священной Ганги»",
      description: null,
      roles: new Map([["anna", "Наблюдатель"]]),
      invitation: "ganga-invitation",
      boards: [
        {
          id: "ganga-board",
          name: "Перевозка инструментов, костюмов и декораций из Казани и Петропавловска-Камчатского",
          columns: [
            column("ganga-now", "Сейчас", [
              task("transport", "ГАНГА-1204", "Транспорт из Казани", {
                description: "Автобус на 48 мест, выезд в пятницу вечером.",
              }),
            ]),
          ],
        },
      ],
    },
    {
      id: "garden-work",
      name: "Сад Туласи",
      description: "Здесь будем планировать посадки.",
      roles: new Map([["anna", "Участница"]]),
      boards: [],
    },
    {
      id: "books",
      name: "Переводы книг",
      description: "Переводим, сверяем и вычитываем.",
      roles: new Map([["ivan", "Редактор"]]),
      invitation: "books-invitation",
      boards: [
        {
          id: "books-board",
          name: "Первый том",
          columns: [column("books-new", "Ждут переводчика", [task("book-1", "КН-1", "Глава первая")])],
        },
      ],
    },
  ];
}

/**
 * Holds six tasks, five of them open, because «Список волонтёров» sits in the finished column.
 * That column is spread into a new object since `column` has no parameter for `isDone`.
 */
function festivalColumns(): StoredColumn[] {
  return [
    column("festival-new", "Новые", []),
    column("festival-doing", "В работе", [
      task("festival-poster", "ФЕСТ-12", "Афиша фестиваля", {
        description:
          "Нужна афиша для печати и для портала: дата, место, расписание киртанов.\n\nТекст согласован, фотографии — в беседе «Киртан по субботам».",
        checklist: [
          { id: "poster-1", text: "Согласовать текст", done: true },
          { id: "poster-2", text: "Выбрать фотографию", done: true },
          {
            id: "poster-3",
            text: "Подготовить два размера: для печати на больших листах и для страницы на портале",
            done: false,
          },
        ],
        comments: [
          { id: "poster-c1", body: "Беру в работу, покажу в среду.", author: { name: "Иван Петров" } },
          { id: "poster-c2", body: "Место проведения подтвердили.", author: null },
          {
            id: "poster-c3",
            body: "Спасибо! Проверьте, пожалуйста, чтобы адрес читался издалека: в прошлом году многие прошли мимо ворот и искали нас по телефону.",
            author: { name: "Анна Соколова" },
          },
        ],
      }),
      task("budget", "ФЕСТ-9", "Смета", { description: "Поправить суммы за аренду." }),
      task("route", "ФЕСТ-15", "Маршрут шествия"),
    ]),
    column("festival-review", "На проверке", [
      task("sound", "ФЕСТ-7", "Сбор оборудования"),
      task(
        "menu",
        "ФЕСТ-10",
        "Меню на воскресенье: завтрак для тех, кто приехал накануне, обед на двести человек и угощение в дорогу",
      ),
    ]),
    {
      ...column("festival-done", "Готово", [task("volunteers", "ФЕСТ-3", "Список волонтёров")]),
      isDone: true,
    },
  ];
}

/**
 * Makes one very long column beside an empty one.
 */
function kitchenColumns(): StoredColumn[] {
  const dishes = ["Кичари", "Самосы", "Халава", "Сабджи", "Ласси", "Чапати", "Дал", "Пакоры", "Рис", "Чатни"];
  // The ten dishes repeat by remainder, and the running number keeps the titles apart: index 0 is
  // «Кичари, вариант 1» and index 10 is «Кичари, вариант 11». Ids and keys count from 1, so the
  // last task is "dish-100".
  const ideas = Array.from({ length: 100 }, (_, index) =>
    task(`dish-${index + 1}`, `КУХ-${index + 1}`, `${dishes[index % dishes.length]}, вариант ${index + 1}`),
  );
  return [column("kitchen-ideas", "Идеи блюд", ideas), column("kitchen-chosen", "Выбрали", [])];
}

/**
 * Sets no `isDone`, so the column counts as open unless the caller adds the flag.
 */
function column(id: string, name: string, tasks: StoredTask[]): StoredColumn {
  return { id, name, tasks };
}

/**
 * `more` is spread last and so overrides the defaults, and would override the id, key or title too
 * if it held them. The empty lists are created per call, so tasks do not share an array.
 */
function task(id: string, key: string, title: string, more: Partial<StoredTask> = {}): StoredTask {
  return { id, key, title, description: null, checklist: [], comments: [], ...more };
}
