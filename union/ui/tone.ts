import { dark, type ThemeColors } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** "overlay" for what lies over a photo and is dark in either theme, "plain" for what lies on a page. */
export type Tone = "overlay" | "plain";

export function useToneColors(tone: Tone): ThemeColors {
  const { colors } = useTheme();
  return tone === "overlay" ? dark : colors;
}
