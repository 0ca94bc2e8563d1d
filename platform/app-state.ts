import { AppState } from "react-native";

/** A permission prompt or a picker over the app reports "background" on Android too. */
export type AppPhase = "active" | "background" | "other";

const phaseOf = (state: string | null): AppPhase =>
  state === "active" || state === "background" ? state : "other";

export function currentAppPhase(): AppPhase {
  return phaseOf(AppState.currentState);
}

export function onAppPhaseChange(listener: (phase: AppPhase) => void): () => void {
  const subscription = AppState.addEventListener("change", (state) => listener(phaseOf(state)));
  return () => subscription.remove();
}
