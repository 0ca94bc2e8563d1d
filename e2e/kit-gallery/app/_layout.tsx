import { Slot } from "expo-router";
import { SafeAreaProvider } from "react-native-safe-area-context";

import { useFontFaces } from "@/platform/fonts";
import { FONT_FACES } from "@/root/font-faces";
import { AlertHost } from "@/shell/ui/alert-host";
import { ThemeProvider } from "@/shell/ui/theme-provider";

export default function GalleryLayout() {
  useFontFaces(FONT_FACES);
  return (
    <SafeAreaProvider>
      <ThemeProvider>
        <Slot />
        <AlertHost />
      </ThemeProvider>
    </SafeAreaProvider>
  );
}
