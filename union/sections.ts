export const UNION_SECTIONS = [
  { key: "recommendations", title: "Анкеты", route: "/union/recommendations" },
  { key: "likes", title: "Лайки", route: "/union/likes" },
  { key: "connections", title: "Связи", route: "/union/connections" },
  { key: "collections", title: "Подборки", route: "/union/collections" },
  { key: "hidden", title: "Скрытые", route: "/union/hidden" },
  { key: "profile", title: "Моя анкета", route: "/union/profile" },
] as const;

export type UnionSection = (typeof UNION_SECTIONS)[number]["key"];

/** Null for a count that needs no badge. */
export function badgeText(count: number): string | null {
  if (!Number.isFinite(count) || count < 1) return null;
  return count > 99 ? "99+" : String(Math.floor(count));
}
