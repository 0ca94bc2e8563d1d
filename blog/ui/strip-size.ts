import { hitTarget } from "@/shell/ui/theme";

export const TILE_WIDTH = 136;
/** With room for two lines of a title, whether there are any or not: nothing moves when the posts arrive. */
export const TILE_HEIGHT = TILE_WIDTH + 56;
export const STRIP_GAP = 8;
/** A head, the tiles, and the way to all posts. */
export const STRIP_HEIGHT = hitTarget + STRIP_GAP + TILE_HEIGHT + STRIP_GAP + hitTarget;
