/**
 * Lists what the section offers: tools with a route inside the app, and parts that exist on the
 * site alone, given by path.
 */
export type WellnessToolIcon = "scan" | "eye" | "history";

/**
 * `as const` keeps each `route` and `icon` as its literal type instead of `string`, so an entry's
 * icon still fits `WellnessToolIcon`.
 */
export const WELLNESS_TOOLS = [
  {
    key: "scan",
    title: "Сканер состава",
    text: "Наведите камеру на штрихкод — покажем, подходит ли продукт. Код можно набрать и руками.",
    route: "/wellness/scan",
    icon: "scan",
  },
  {
    key: "eye",
    title: "Третий глаз",
    text: "Для тех, кто плохо видит: камера смотрит, телефон говорит вслух — номер автобуса, товар и цену, что перед вами.",
    route: "/wellness/eye",
    icon: "eye",
  },
  {
    key: "history",
    title: "Последние проверки",
    text: "Что вы уже проверяли и что мы тогда ответили. Вердикт пересчитывается заново.",
    route: "/wellness/history",
    icon: "history",
  },
] as const;

/** Parts of the section that only the portal's site has. */
export const WELLNESS_SITE_SECTIONS = [
  { key: "diet", title: "Мои ограничения", path: "/wellness/diet" },
  { key: "basket", title: "Корзина", path: "/wellness/basket" },
  { key: "recipes", title: "Рецепты", path: "/wellness/recipes" },
] as const;
