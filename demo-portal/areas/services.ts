import type { Portal } from "../portal";

import type { Service } from "@/services/portal-services";

const SERVICES: Omit<Service, "id">[] = [
  service("wellness", "Здоровье", "Проверить состав продуктов и собрать рацион", "life"),
  service("music", "Музыка", "Киртаны, бхаджаны и аудиокниги", "culture"),
  service("blog", "Блог", "Заметки участников", "culture"),
  service("union", "Знакомства", "Семья, дружба и общее дело", "people"),
  service("work", "Задачи", "Доски общин и проектов", "people"),
  service("chat", "Чаты", "Беседы", "people"),
  service("motivation", "Мотивация", "Мысль на каждый день", "culture"),
  service("pothika", "Потхика", "Читать писания с разбором стихов", "culture"),
  service("astro", "Астрология", "Карта рождения и транзиты", "life"),
  service("library", "Библиотека", "Книги и лекции", "culture"),
  service("contacts", "Контакты", "Справочник участников", "people"),
  service("market", "Рынок", "Товары от участников", "life"),
  service("notices", "Объявления", "Отдам, ищу, предлагаю", "life"),
  service("travel", "Путешествия", "Паломничества, попутчики и жильё", "life"),
  service("garden", "Огород", "Что сажать на этой неделе", "life"),
  service("school", "Воскресная школа", "Занятия для детей", "culture", { status: "coming_soon" }),
  service("lottery", "Лотерея", "Больше не работает", "life", { status: "disabled" }),
  service("calendar", "Вайшнавский календарь", "Экадаши и праздники, на отдельном сайте", "culture", {
    url: "https://calendar.example.com/ru",
  }),
];

export function servicesArea({ routes }: Portal): void {
  routes.member("GET /services", (): Service[] =>
    SERVICES.map((entry, index) => ({ id: index + 1, ...entry })),
  );
}

function service(
  slug: string,
  name: string,
  description: string,
  category: string,
  more: Partial<Service> = {},
): Omit<Service, "id"> {
  return { slug, name, url: `/${slug}`, status: "active", description, category, ...more };
}
