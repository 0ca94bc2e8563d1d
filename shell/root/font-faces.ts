import { IBMPlexMono_400Regular } from "@expo-google-fonts/ibm-plex-mono/400Regular";
import { IBMPlexMono_600SemiBold } from "@expo-google-fonts/ibm-plex-mono/600SemiBold";
import { Manrope_400Regular } from "@expo-google-fonts/manrope/400Regular";
import { Manrope_500Medium } from "@expo-google-fonts/manrope/500Medium";
import { Manrope_600SemiBold } from "@expo-google-fonts/manrope/600SemiBold";
import { Manrope_700Bold } from "@expo-google-fonts/manrope/700Bold";
import { Unbounded_500Medium } from "@expo-google-fonts/unbounded/500Medium";
import { Unbounded_700Bold } from "@expo-google-fonts/unbounded/700Bold";

import { fonts } from "@/shell/ui/theme";

/** Every face that a font role of the theme names. */
export const FONT_FACES = {
  Unbounded_500Medium,
  Unbounded_700Bold,
  Manrope_400Regular,
  Manrope_500Medium,
  Manrope_600SemiBold,
  Manrope_700Bold,
  IBMPlexMono_400Regular,
  IBMPlexMono_600SemiBold,
} satisfies Record<(typeof fonts)[keyof typeof fonts], unknown>;
