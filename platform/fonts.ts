import { useFonts } from "expo-font";

export type FontLoad = { loaded: boolean; error: Error | null };

export function useFontFaces(faces: Record<string, number>): FontLoad {
  const [loaded, error] = useFonts(faces);
  return { loaded, error };
}
