/** What a paid plan includes, a line a feature. */
export const PLAN_FEATURES = [
  "Знакомства без ограничений",
  "Музыка и аудиокниги без перерывов",
  "Все книги и писания библиотеки",
  "Личный гороскоп и расчёты совместимости",
  "Помощник, который отвечает на вопросы",
  "Сканер состава продуктов",
  "Поддержка в первую очередь",
] as const;

export const DONATION_REQUISITE_KINDS = ["sbp", "card", "crypto", "link", "other"] as const;
