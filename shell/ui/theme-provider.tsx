import type { PropsWithChildren } from "react";
import { useColorScheme } from "react-native";

import { dark, light, type ThemeValue } from "./theme";
import { ThemeContext } from "./use-theme";

const LIGHT: ThemeValue = { scheme: "light", colors: light };
const DARK: ThemeValue = { scheme: "dark", colors: dark };

/** Follows the phone's colour scheme; the app has no setting of its own for it. */
export function ThemeProvider({ children }: PropsWithChildren) {
  return <ThemeContext value={useColorScheme() === "dark" ? DARK : LIGHT}>{children}</ThemeContext>;
}
