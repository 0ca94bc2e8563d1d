import type { ThemeColors } from "./theme";

const LETTER_COLORS = ["magenta", "cyan", "gold", "violet", "blue"] as const;

/** One id keeps one colour everywhere: its 32-bit FNV-1a hash picks it. */
export function avatarLetterColor(id: string): keyof ThemeColors {
  let hash = 2166136261;
  for (let index = 0; index < id.length; index++) {
    // A plain product would lose the low bits, which decide the colour.
    hash = Math.imul(hash ^ id.charCodeAt(index), 16777619);
  }
  return LETTER_COLORS[(hash >>> 0) % LETTER_COLORS.length] ?? LETTER_COLORS[0];
}
