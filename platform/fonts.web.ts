import type { FontLoad } from "./fonts";

import { useFonts, type FontSource } from "expo-font";

/** A page is drawn at once in the browser's own face and changes over as the faces arrive. */
export function useFontFaces(faces: Record<string, FontSource>): FontLoad {
  useFonts(faces);
  return { loaded: true, error: null };
}
