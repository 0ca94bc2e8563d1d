import type { DeviceNetworkState } from "@/platform/network-state";
import type { SessionStatus } from "@/shell/session/session-context";

export type Connectivity = "online" | "offline" | "unknown";
/** "stalled" is the no-connection screen of a start that takes too long. */
export type StartupView = "app" | "splash" | "stalled";

export const NETWORK_PROBE_TIMEOUT_MS = 1500;
export const PROFILE_RESTORE_TIMEOUT_MS = 8000;
export const STARTUP_STALL_MS = 12_000;
export const FIRST_PROFILE_RETRY_MS = 2000;
export const PROFILE_RETRY_MS = 10_000;
export const OFFLINE_BANNER_TEXT = "Нет соединения. Обновим, когда появится сеть.";

type Change = { previous: Connectivity; current: Connectivity };

export function connectivityFromState(state: DeviceNetworkState | null | undefined): Connectivity {
  if (state?.isConnected === false || state?.isInternetReachable === false) return "offline";
  return state?.isConnected ? "online" : "unknown";
}

export function profileRestorePlan(connectivity: Connectivity): "enter-now" | "wait" {
  return connectivity === "offline" ? "enter-now" : "wait";
}

export function decideStartupView({
  status,
  loadingForMs,
}: {
  status: SessionStatus;
  loadingForMs: number;
}): StartupView {
  if (status !== "loading") return "app";
  return loadingForMs >= STARTUP_STALL_MS ? "stalled" : "splash";
}

export function shouldShowOfflineBanner(now: { status: SessionStatus; connectivity: Connectivity }): boolean {
  return now.status === "signed" && now.connectivity === "offline";
}

export function cameOnline(previous: Connectivity, current: Connectivity): boolean {
  return current === "online" && previous !== "online";
}

export function shouldReloadProfile(now: Change & { status: SessionStatus; hasUser: boolean }): boolean {
  return now.status === "signed" && !now.hasUser && cameOnline(now.previous, now.current);
}

export function shouldReloadOnReconnect({
  failed,
  previous,
  current,
}: Change & { failed: boolean }): boolean {
  return failed && cameOnline(previous, current);
}

export function shouldAutoRetryRestore({ view, previous, current }: Change & { view: StartupView }): boolean {
  return view === "stalled" && cameOnline(previous, current);
}

export function stalledCopy(connectivity: Connectivity): { title: string; body: string } {
  return {
    title: "Нет соединения",
    body:
      connectivity === "offline"
        ? "Включите интернет — приложение продолжит само. Из аккаунта вы не вышли."
        : "Не получается связаться с сервером. Попробуйте ещё раз — из аккаунта вы не вышли.",
  };
}
