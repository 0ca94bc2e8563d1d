import type { AppPhase } from "../app-state";

let current: AppPhase = "active";
const listeners = new Set<(phase: AppPhase) => void>();

export function currentAppPhase(): AppPhase {
  return current;
}

export function onAppPhaseChange(listener: (phase: AppPhase) => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** What the phone does: a test gets it by `jest.requireMock("@/platform/app-state")`. */
export function changeAppPhase(phase: AppPhase): void {
  current = phase;
  for (const listener of [...listeners]) listener(phase);
}
