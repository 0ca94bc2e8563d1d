/*
 * Turns the player's state and the call flag into the texts, button and progress of the mini
 * player. It is a pure function, so the same input gives the same view.
 */
import { currentTrack, isActive, type PlayerState, progressRatio } from "../player-state";

export type MiniPlayerView = {
  title: string;
  subtitle: string;
  /** What the main button does. */
  primary: "pause" | "play" | "retry";
  primaryLabel: string;
  /** From 0 to 1. */
  progress: number;
  /** The player waits for the recording. */
  waiting: boolean;
};

const LABELS = { pause: "Пауза", play: "Играть", retry: "Повторить" };

/** Null when there is nothing to show. */
export function miniPlayerView(state: PlayerState, callBusy: boolean): MiniPlayerView | null {
  const { status, positionSec, durationSec } = state;
  const track = currentTrack(state);
  if (!track || status === "idle") return null;

  const active = isActive(state);
  // Loading and buffering are active too, so the button offers a pause before any sound is heard.
  const primary = status === "error" ? "retry" : active ? "pause" : "play";
  // The order decides: a failure hides the call, and the call hides the end of a track.
  const subtitle = () => {
    if (status === "error") return "Не удалось воспроизвести";
    if (callBusy && !active) return "Пауза на время звонка";
    if (status === "loading") return "Загружаем…";
    if (status === "ended") return "Дослушано";
    return track.artist ?? track.album ?? "Медиатека";
  };
  return {
    title: track.title,
    subtitle: subtitle(),
    primary,
    primaryLabel: LABELS[primary],
    progress: progressRatio(positionSec, durationSec),
    waiting: status === "loading" || status === "buffering",
  };
}
