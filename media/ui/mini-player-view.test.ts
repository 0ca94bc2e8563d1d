/*
 * Checks the texts and flags that the mini player shows for each state of the player, in and out
 * of a call. A helper lays changes over one state that plays a single track, and the view is
 * computed from it directly, without rendering.
 */
import type { MediaTrack } from "../media-api";
import { INITIAL_PLAYER_STATE, type PlayerState } from "../player-state";
import { miniPlayerView } from "./mini-player-view";

const track: MediaTrack = {
  id: "track",
  title: "Арати на закате",
  artist: "Ансамбль «Лотос»",
  album: "Вечера у реки",
  coverUrl: null,
  durationSeconds: 60,
};
const playerWith = (change: Partial<PlayerState>): PlayerState => ({
  ...INITIAL_PLAYER_STATE,
  queue: [track],
  index: 0,
  status: "playing",
  positionSec: 15,
  durationSec: 60,
  ...change,
});

// The initial state has an empty queue and so no current track.
it("shows no bar without a piece", () => {
  expect(miniPlayerView(INITIAL_PLAYER_STATE, false)).toBeNull();
});

// A call changes the subtitle only of a player at rest: loading keeps its own text, and a failure
// outranks the call.
it.each([
  ["playing", false, "Ансамбль «Лотос»", "Пауза", false],
  ["buffering", false, "Ансамбль «Лотос»", "Пауза", true],
  ["loading", false, "Загружаем…", "Пауза", true],
  ["loading", true, "Загружаем…", "Пауза", true],
  ["paused", false, "Ансамбль «Лотос»", "Играть", false],
  ["paused", true, "Пауза на время звонка", "Играть", false],
  ["ended", false, "Дослушано", "Играть", false],
  ["error", true, "Не удалось воспроизвести", "Повторить", false],
] as const)("%s, in a call: %s", (status, callBusy, subtitle, primaryLabel, waiting) => {
  // The place is the same in all rows: 15 of 60 s gives 0.25.
  expect(miniPlayerView(playerWith({ status }), callBusy)).toMatchObject({
    title: "Арати на закате",
    subtitle,
    primaryLabel,
    waiting,
    progress: 0.25,
  });
});

// The fallback goes from artist to album to the library's name, one step for each missing field.
it("names the album or the library when nobody is named", () => {
  const unsigned = { ...track, artist: null };
  expect(miniPlayerView(playerWith({ queue: [unsigned] }), false)?.subtitle).toBe("Вечера у реки");
  const bare = { ...unsigned, album: null };
  expect(miniPlayerView(playerWith({ queue: [bare] }), false)?.subtitle).toBe("Медиатека");
});
