import { router, useNavigation } from "expo-router";

/** Whether a screen was opened from outside the section, with nothing but the tabs beneath it. */
function isFirstScreen(names: readonly string[], at: number): boolean {
  return at === 0 || names[at - 1] === "(tabs)";
}

/** The way back from a screen of this section: where only the tabs lie beneath, to the section's first screen. */
export function useBackInSection(): () => void {
  const navigation = useNavigation();
  return () => {
    const state = navigation.getState();
    const names = state?.routes.map(({ name }) => name) ?? [];
    const at = state?.index ?? 0;
    if (names[at] !== "wellness/index" && isFirstScreen(names, at)) router.replace("/wellness");
    else if (router.canGoBack()) router.back();
    else router.replace("/services");
  };
}
