import { INTENTION_LABELS } from "../labels";
import type { IntentionType } from "../records";
import type { RecommendationFilters } from "../union-api";

/** A quick way to look at the profiles for one purpose. The portal hears only of its filter. */
export type UnionCollection = {
  /** What the feed's route parameter `collection` names. */
  key: string;
  title: string;
  description: string;
  filters: RecommendationFilters;
};

const forIntention = (intention: IntentionType, description: string): UnionCollection => ({
  key: intention,
  title: INTENTION_LABELS[intention],
  description,
  filters: { intentions: [intention] },
});

export const UNION_COLLECTIONS: readonly UnionCollection[] = [
  {
    key: "near",
    title: "Рядом",
    description: "Те, кто живёт не дальше 50 км от вас",
    filters: { radiusKm: 50 },
  },
  {
    key: "new",
    title: "Новые",
    description: "Анкеты, появившиеся недавно",
    filters: { sort: "new" },
  },
  {
    key: "match",
    title: "Высокая совместимость",
    description: "Совпадение по целям и ценностям от 70%",
    filters: { minScore: 70 },
  },
  {
    key: "verified",
    title: "Подтверждённые вайшнавы",
    description: "Статус проверен администрацией",
    filters: { verifiedOnly: true },
  },
  {
    key: "photo",
    title: "С проверенными фото",
    description: "Фото сверены с живым человеком",
    filters: { photoVerifiedOnly: true },
  },
  forIntention("family", "Главный приоритет анкеты — семья"),
  forIntention("service", "Ищут единомышленников в служении"),
  forIntention("friendship", "Общение и общие увлечения"),
  forIntention("business", "Партнёрство и совместные дела"),
];

/** The collection that a route names. Null when it names none that the app knows. */
export function collectionByKey(param: string | readonly string[] | undefined): UnionCollection | null {
  const key = typeof param === "string" ? param : param?.[0];
  return UNION_COLLECTIONS.find((collection) => collection.key === key) ?? null;
}
