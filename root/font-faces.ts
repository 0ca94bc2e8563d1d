import type { fonts } from "@/shell/ui/theme";

/** Every face that a font role of the theme names. `scripts/fonts.ts` makes the files. */
export const FONT_FACES = {
  Unbounded_500Medium: require("@/assets/fonts/Unbounded_500Medium.ttf"),
  Unbounded_700Bold: require("@/assets/fonts/Unbounded_700Bold.ttf"),
  Manrope_400Regular: require("@/assets/fonts/Manrope_400Regular.ttf"),
  Manrope_500Medium: require("@/assets/fonts/Manrope_500Medium.ttf"),
  Manrope_600SemiBold: require("@/assets/fonts/Manrope_600SemiBold.ttf"),
  Manrope_700Bold: require("@/assets/fonts/Manrope_700Bold.ttf"),
  IBMPlexMono_400Regular: require("@/assets/fonts/IBMPlexMono_400Regular.ttf"),
  IBMPlexMono_600SemiBold: require("@/assets/fonts/IBMPlexMono_600SemiBold.ttf"),
} satisfies Record<(typeof fonts)[keyof typeof fonts], number>;
