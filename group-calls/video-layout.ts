import type { VideoTile } from "./group-call-view";

export type GridShape = { columns: number; rows: number };

/** How many pictures stand side by side; `wide` when the window is wider than high. */
export function videoGridLayout(count: number, wide: boolean): GridShape {
  const tiles = Number.isFinite(count) ? Math.max(0, Math.floor(count)) : 0;
  // One row or column up to three, two from four on.
  const across = tiles < 4 ? Math.min(tiles, 1) : 2;
  const along = across && Math.ceil(tiles / across);
  return wide ? { columns: along, rows: across } : { columns: across, rows: along };
}

/** The screen that somebody else shows stands apart from the other pictures. The member's own never does. */
export function splitStage(tiles: readonly VideoTile[]): { stage: VideoTile | null; strip: VideoTile[] } {
  const stage = tiles.find(({ screen, isSelf }) => screen && !isSelf) ?? null;
  return { stage, strip: tiles.filter((tile) => tile !== stage) };
}

export type StripPlace = "side" | "bottom" | "none";

/** Where the others stand beside a shared screen. */
export function stageStrip(count: number, wide: boolean): StripPlace {
  if (!Number.isFinite(count) || count <= 0) return "none";
  return wide ? "side" : "bottom";
}
