import type { PressableAndroidRippleConfig, ViewStyle } from "react-native";

export const light = {
  bg0: "#FBF9FF",
  bg1: "#F3EEFC",
  bg2: "#EAE2F8",
  glass: "rgba(255, 255, 255, 0.72)",
  glassBorder: "rgba(74, 44, 122, 0.14)",
  sheet: "rgba(255, 255, 255, 0.86)",
  sheetBorder: "rgba(74, 44, 122, 0.16)",
  text0: "#180F2C",
  text1: "#4B3B6C",
  text2: "#766591",
  magenta: "#D71A80",
  cyan: "#0B826F",
  gold: "#B0770E",
  violet: "#7A3FBF",
  blue: "#1F5FBF",
  onAccent: "#FFFFFF",
  success: "#0A6E38",
  warning: "#8F5F00",
  danger: "#B81D1D",
  mint: "#33CCCC",
  onMint: "#14212C",
  scrim: "rgba(0, 0, 0, 0.6)",
};

export type ThemeColors = typeof light;

export const dark: ThemeColors = {
  bg0: "#0A0614",
  bg1: "#150C24",
  bg2: "#1B0F2E",
  glass: "rgba(255, 255, 255, 0.06)",
  glassBorder: "rgba(255, 255, 255, 0.12)",
  sheet: "rgba(26, 16, 44, 0.84)",
  sheetBorder: "rgba(255, 255, 255, 0.16)",
  text0: "#F6F1FF",
  text1: "#B8A9D9",
  text2: "#7F719E",
  magenta: "#FF3E9E",
  cyan: "#23F0C7",
  gold: "#FFC85C",
  violet: "#C68BFF",
  blue: "#7FB4FF",
  onAccent: "#180F2C",
  success: "#4BE08C",
  warning: "#FFC85C",
  danger: "#FF7A7A",
  mint: "#33CCCC",
  onMint: "#14212C",
  scrim: "rgba(0, 0, 0, 0.6)",
};

export type ThemeValue = { scheme: "light" | "dark"; colors: ThemeColors };

/** Also for what lies over pictures and stays dark in either scheme. */
export const darkTheme: ThemeValue = { scheme: "dark", colors: dark };

/** Each role names the face under which the root layout loads it. */
export const fonts = {
  displayMedium: "Unbounded_500Medium",
  displayBold: "Unbounded_700Bold",
  body: "Manrope_400Regular",
  bodyMedium: "Manrope_500Medium",
  bodySemiBold: "Manrope_600SemiBold",
  bodyBold: "Manrope_700Bold",
  mono: "IBMPlexMono_400Regular",
  monoSemiBold: "IBMPlexMono_600SemiBold",
} as const;

export const radius = { sm: 12, md: 16 } as const;

/** The least height of anything that is pressed. */
export const hitTarget = 44;

/**
 * A fill that nobody sees. On the phone a view without one, or one that is disabled, lets a touch through to the
 * gestures of what lies beneath it.
 */
export const touchStop = "#00000001";

/** The press feedback of a control: `glassBorder` on neutral ones, `onAccent` or `onMint` on filled ones. */
export function ripple(color: string, borderless = false): PressableAndroidRippleConfig {
  return { color, borderless, foreground: true };
}

/** The ripple alone marks a press, so a pressed control looks like a resting one. */
export function pressedStyle(_pressed: boolean): ViewStyle {
  return {};
}
