import { LineIcon } from "./line-icon";

/** The magnifier of the search fields. */
export function SearchGlyph({ color, size = 18 }: { color: string; size?: number }) {
  return <LineIcon path="M19 11a8 8 0 1 1-16 0 8 8 0 0 1 16 0ZM16.7 16.7 21 21" color={color} size={size} />;
}

/** The cross that clears a search field. */
export function ClearGlyph({ color }: { color: string }) {
  return <LineIcon path="M6 6l12 12M18 6 6 18" color={color} size={16} />;
}
