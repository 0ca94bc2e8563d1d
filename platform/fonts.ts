import { useFonts, type FontSource } from "expo-font";

export type FontLoad = { loaded: boolean; error: Error | null };

export function useFontFaces(faces: Record<string, FontSource>): FontLoad {
  const [loaded, error] = useFonts(faces);
  return { loaded, error };
}
