/*
 * Turns address parameters into the one level of the work service they name, loads it and gives
 * its title. workPlace picks the place, loadWorkLevel makes the one WorkApi call that fits it, and
 * the `kind` carried over into WorkLevel tells workLevelTitle which value it holds.
 */
import type { WorkApi, WorkBoard, WorkSpace, WorkSpaceSummary, WorkTask } from "./work-api";

/** One level of the work service: all spaces, or the one thing that an id names. */
export type WorkPlace = { kind: "spaces" } | { kind: "space" | "board" | "task"; id: string };

export type WorkLevel =
  | { kind: "spaces"; value: WorkSpaceSummary[] }
  | { kind: "space"; value: WorkSpace }
  | { kind: "board"; value: WorkBoard }
  | { kind: "task"; value: WorkTask };

type PlaceName = "space" | "board" | "task";

/** The deepest level that an address names. */
export function workPlace(params: { [name in PlaceName]?: string | string[] }): WorkPlace {
  // Deepest first, so the first usable id wins: with both a space and a board given, the board is
  // returned. An array or an empty string is passed over, and the next level up is tried.
  for (const kind of ["task", "board", "space"] as const) {
    const id = params[kind];
    if (typeof id === "string" && id !== "") return { kind, id };
  }
  return { kind: "spaces" };
}

export async function loadWorkLevel(
  work: WorkApi,
  place: WorkPlace,
  signal?: AbortSignal,
): Promise<WorkLevel> {
  switch (place.kind) {
    case "spaces":
      return { kind: "spaces", value: await work.spaces(signal) };
    case "space":
      return { kind: "space", value: await work.space(place.id, signal) };
    case "board":
      return { kind: "board", value: await work.board(place.id, signal) };
    case "task":
      return { kind: "task", value: await work.task(place.id, signal) };
  }
}

/**
 * A null level falls to the default and gets the same title as the list of spaces.
 */
export function workLevelTitle(level: WorkLevel | null): string {
  switch (level?.kind) {
    case "space":
    case "board":
      return level.value.name;
    case "task":
      return level.value.key;
    default:
      return "Работа";
  }
}
