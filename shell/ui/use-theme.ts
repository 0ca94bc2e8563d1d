import { createContext, use } from "react";

import { light, type ThemeValue } from "./theme";

export const ThemeContext = createContext<ThemeValue>({ scheme: "light", colors: light });

export function useTheme(): ThemeValue {
  return use(ThemeContext);
}
