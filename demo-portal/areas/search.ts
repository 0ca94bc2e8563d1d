import type { Portal } from "../portal";
import { PortalError } from "../server/portal-error";

import type { PortalSearchReply } from "@/services/search/portal-search-api";

type Material = PortalSearchReply["groups"][number]["items"][number];

const MOST = 8;

export function searchArea(portal: Portal): void {
  let materials: Record<string, Material[]> = {};
  portal.onSeed(({ kind }) => {
    materials = kind === "full" ? MATERIALS : {};
  });

  portal.routes.member("GET /assistant/search", ({ query }): PortalSearchReply => {
    const words = (query.get("q") ?? "").trim().toLowerCase();
    if (words === "") throw new PortalError(400, "Что искать?");
    // With two letters the market has too much to look through in time.
    const late = words.length < 3 ? ["market"] : [];
    const groups = Object.entries(materials).map(([service, items]) => ({
      service,
      items: items
        .filter(({ title, subtitle, body }) =>
          [title, subtitle, body].join("\n").toLowerCase().includes(words),
        )
        .slice(0, MOST),
    }));
    return {
      groups: groups.filter(({ service, items }) => items.length > 0 && !late.includes(service)),
      unavailable: late,
    };
  });
}

const MATERIALS: Record<string, Material[]> = {
  library: [
    material("/library/courses/garden", "Сад круглый год", "Курс, 12 занятий", "От рассады до варенья"),
    material(
      "/library/lectures/kazan",
      "Лекция в Казани",
      "Иван Петров",
      "Запись встречи о семье и служении",
    ),
    ...Array.from({ length: 6 }, (_, index) =>
      material(`/library/courses/bread?lesson=${index + 1}`, `Домашний хлеб, занятие ${index + 1}`, "Курс"),
    ),
  ],
  pothika: [
    material(
      "/pothika/garden-of-names#verse-7",
      "Сад имён",
      null,
      "Кто утром выходит в сад и срывает цветок для другого, тот сам становится садом, в котором поют птицы и не кончается весна",
    ),
  ],
  music: [
    material("/music?q=Яблоневый%20сад", "Яблоневый сад", "Мария Орлова"),
    material("/music/audiobooks/road-home", "Дорога домой", "Николай Ветров", "Аудиокнига, 61 глава"),
  ],
  motivation: [
    material("/motivation/small-steps", "Маленькие шаги", null, "Сад растёт не за день, и вы тоже"),
  ],
  notices: [
    // Adverts may lead anywhere.
    material("https://garden.example.com/", "Саженцы почтой", "Казань"),
    material(
      "/notices/seedlings",
      "Отдам рассаду томатов",
      "Казань",
      "Осталось восемь кустов, сад переезжает",
    ),
  ],
  market: [
    material(
      "/market/items/honey",
      "Мёд гречишный с собственной пасеки, в стеклянной банке с деревянной крышкой и ложкой в подарок",
      "450 ₽",
      "Казань, возможна доставка в Москву, Санкт-Петербург и Петропавловск-Камчатский",
    ),
    material("/market/items/gloves", "Перчатки для сада", "200 ₽"),
  ],
  wellness: [
    material("/wellness/products/4600000000015", "Хлеб ржаной «Сад и поле»", "Состав чистый"),
    material("/wellness/products/4600000000039", "Мармелад «Казанский»", "Не подходит", "Желатин, кармин"),
  ],
};

function material(
  href: string,
  title: string,
  subtitle: string | null = null,
  body: string | null = null,
): Material {
  return { href, title, subtitle, body };
}
