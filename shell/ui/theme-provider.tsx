import type { PropsWithChildren } from "react";
import { useColorScheme } from "react-native";

import { darkTheme, light, type ThemeValue } from "./theme";
import { ThemeContext } from "./use-theme";

const LIGHT: ThemeValue = { scheme: "light", colors: light };

/** Follows the phone's colour scheme; the app has no setting of its own for it. */
export function ThemeProvider({ children }: PropsWithChildren) {
  return <ThemeContext value={useColorScheme() === "dark" ? darkTheme : LIGHT}>{children}</ThemeContext>;
}
